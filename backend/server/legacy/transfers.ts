/*
 * Builds a Hono app for tokens, uploads and downloads, which do not use the JSON envelope of the
 * other endpoints. Both upload addresses share receive, which checks the form and keeps the file,
 * and differ only in how they report its key. A download needs a bearer token from the sessions.
 * Refusals thrown along the way reach the error handler, which turns them into status 400.
 */
import { Hono, type Context } from 'hono'
import type { Files } from '../files'
import { employeeOf, type Person } from '../people'
import { Refusal, refuse } from '../responses'
import { object, optional, text } from '../schema'
import { sendFile } from '../services/files'
import type { Sessions } from '../sessions'

const grant = object({
  grant_type: text,
  client_id: text,
  username: optional(text),
  password: optional(text),
  refresh_token: optional(text),
})

/** Where the photos of shipping requests lie, under /webapi. */
export const shippingFolder = '/Upload/SendGoods'

/** The non-JSON endpoints: tokens and files. Errors use HTTP status codes. */
export function transfers(files: Files, sessions: Sessions, people: Person[]): Hono {
  const app = new Hono()

  app.post('/WebAPI/token', async (context) => {
    const request = grant(await context.req.parseBody(), '授权请求')
    // Absent fields become empty texts, so a missing password is left for the sessions to judge.
    const { grant_type, username = '', password = '', refresh_token = '' } = request
    if (grant_type === 'password') return context.json(sessions.signIn(username, password, 'legacy'))
    if (grant_type === 'refresh_token') return context.json(sessions.renew(refresh_token, 'legacy'))
    return refuse(`不支持的授权方式“${grant_type}”`)
  })

  async function receive(context: Context) {
    const form = await context.req.formData().catch(() => refuse('上传应为 multipart 表单'))
    if (!form.get('client')) refuse('上传缺少 client')
    // Called for its refusal alone: an unknown uid stops the upload before the file is kept. A
    // missing uid is looked up as 0.
    employeeOf(people, Number(form.get('uid')))
    const content = form.get('uploadkey')
    // A plain text field arrives as a string and a missing one as null; both are refused.
    if (!(content instanceof File)) return refuse('uploadkey 应为文件')
    return files.keep(content, content.name)
  }
  app.post('/WebAPI/api/Common/UploadFile', async (context) => {
    const { file_id, file_realname } = await receive(context)
    // Here filename holds the key, such as "12", which AddFile later expects as File_Name.
    return context.json({ filename: String(file_id), realfileName: file_realname })
  })
  app.post('/WebAPI/api/SendGoods/uploadfile', async (context) => {
    const { file_id, file_realname } = await receive(context)
    // Here filename is the real name, and the key ends the path: file 12 gives
    // /Upload/SendGoods/12, which the last download route serves under /webapi.
    return context.json({ filename: file_realname, filePath: `${shippingFolder}/${file_id}` })
  })

  const downloads = ['/api/Common/MDownload', '/api/NetCall/DownloadAtth', `${shippingFolder}/:fileid`]
  // Only the shipping path has the key as a parameter; the other two take it from the query. Hono
  // matches case, so these lower-case paths are distinct from the /WebAPI ones above.
  app.on(
    'GET',
    downloads.map((path) => `/webapi${path}`),
    (context) =>
      sessions.bearer(context.req.header('Authorization'), 'legacy')
        ? sendFile(context, files, context.req.param('fileid') ?? context.req.query('fileid'))
        : context.text('授权无效或已过期', 401),
  )

  app.onError((error, context) => {
    // Other errors are thrown again, so they do not look like a mistake in the request.
    if (error instanceof Refusal) return context.json({ error_description: error.message }, 400)
    throw error
  })
  return app
}
