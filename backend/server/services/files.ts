/*
 * Takes in uploaded files and hands stored ones out again. Uploads go through one handler that
 * differs only in the form parts it asks for, and answers with the new file's id or a refusal
 * message. The attachment downloads first check their token with `sessions.personOf` and then
 * share `sendFile`; they differ in where the token and the file id are found in the request.
 */
import { Hono, type Context } from 'hono'
import { encodeBase64 } from 'hono/utils/encode'
import type { Files } from '../files'
import { Refusal, refuse } from '../responses'
import type { Sessions } from '../sessions'

/**
 * The parts that tie an attachment to its form. `/file/uploadmessage` passes an empty list
 * instead, as its files have no such owner.
 */
const ownedParts = ['save_type', 'form_type', 'form_id', 'is_watermark', 'is_thumbnail']

/** Answers with a stored file as it was uploaded. */
export function sendFile(context: Context, files: Files, fileId = '') {
  const file = files.find(Number(fileId))
  if (!file) return context.text('文件不存在', 404)
  // Header values cannot hold Chinese characters, so the name is percent-encoded: 照片.jpg becomes
  // %E7%85%A7%E7%89%87.jpg.
  const name = encodeURIComponent(file.file_realname)
  return context.body(file.content.stream(), 200, {
    'Content-Type': file.content.type || 'application/octet-stream',
    'Content-Length': String(file.content.size),
    'Content-Disposition': `attachment; filename*=UTF-8''${name}`,
  })
}

/** Uploads, which carry no token, and downloads, which carry theirs in the address. */
export function fileTransfers(files: Files, sessions: Sessions): Hono {
  const app = new Hono()

  const upload = (parts: string[]) => async (context: Context) => {
    try {
      const form = await context.req.formData().catch(() => refuse('上传应为 multipart 表单'))
      return context.json({ success: true, fileId: files.add(form, parts).file_id, msg: '' })
    } catch (error) {
      // The upload pages look at `success`, so a refusal is sent as a normal answer. Other errors
      // are passed on and not shown as a message.
      if (error instanceof Refusal) return context.json({ success: false, msg: error.message })
      throw error
    }
  }
  app.post('/file/upload', upload(ownedParts))
  app.post('/file/uploadmessage', upload([]))

  // Checks the token before looking for the file, so without a valid one the answer is 401 whether
  // or not the file exists.
  const download = (context: Context, token = '', fileId?: string) =>
    sessions.personOf(token, 'download')
      ? sendFile(context, files, fileId)
      : context.text('下载授权无效或已过期', 401)
  app.get('/file/download', (context) =>
    download(context, context.req.query('DownloadToken'), context.req.query('file_id')),
  )
  app.get('/token/Tesbo/buzapi/b1/File/DownloadMobile', (context) =>
    download(context, context.req.query('token'), context.req.query('file_id')),
  )
  app.post('/file/downloadform', async (context) =>
    download(context, context.req.query('token'), String((await context.req.parseBody()).file_id)),
  )
  // Inline images are sent as Base64 and need a bearer token.
  app.get('/file/downloadform', async (context) => {
    if (!sessions.bearer(context.req.header('Authorization'))) return context.text('授权过期,请重新登录', 401)
    const file = files.find(Number(context.req.query('file_id'))) ?? refuse('文件不存在')
    return context.json({ base64String: encodeBase64(await file.content.arrayBuffer()) })
  })

  return app
}
