/*
 * Serves notices as lists, details, page pictures and PDF downloads. For pictures a client first
 * calls a service that renders the pages into pdf_jpg and returns their ids, then fetches each
 * picture by id through a route. Reading and marking are separate services here: fetching the
 * details leaves a notice unread until notice/toread is called. The routes are plain HTTP, and two
 * of them take their authorisation from a DownloadToken in the query.
 */
import { Hono } from 'hono'
import { pageOf } from '../../server/paging'
import type { Person } from '../../server/people'
import { refuse } from '../../server/responses'
import { id, nothing, object, optional, text } from '../../server/schema'
import { service, type Call } from '../../server/service'
import type { Sessions } from '../../server/sessions'
import type { Subject } from '../../server/subject'
import type { Tables } from '../../server/tables'
import { publishNotices } from './demo'
import { pagesOf, pdfOf, pictureOf } from './documents'
import { noticeFunctions } from './functions'
import { legacyServices } from './legacy'
import { markRead, noticesOf } from './store'

const notice = object({ msgid: id })

const details = service(notice, ({ msgid }, { tables }) => tables.get('oa_portal_msg', 'msgid', msgid))

/** The pictures of a document's pages, each under an id that nobody can guess. */
function renderPages({ tables }: Call, msgid: number, { employee_no, employee_name }: Person): string[] {
  // Pages are rendered anew at each call, with the given person's name and number drawn into them,
  // so one reader's pictures are not reused for another. The ids come back in page order.
  return pagesOf(tables.get('oa_portal_msg', 'msgid', msgid)).map((lines) => {
    const jpgid = crypto.randomUUID()
    // The drawing is stored as text under its id, because the picture is requested later and
    // separately.
    tables.rows('pdf_jpg').push({ jpgid, picture: pictureOf(lines, `${employee_name} ${employee_no}`) })
    return jpgid
  })
}

/**
 * A function, because a response's body can be read once and each request needs its own.
 */
const unauthorised = () => new Response('下载授权无效或已过期', { status: 401 })

/** Document downloads, authorised by their query strings. */
function documents(tables: Tables, sessions: Sessions): Hono {
  const app = new Hono()
  const picture = (jpgid = '') => {
    // An id without a stored page gets a 404. The content type must be named, or a browser would
    // not show the text as an image.
    const page = tables.find('pdf_jpg', 'jpgid', jpgid)
    return page
      ? new Response(String(page.picture), { headers: { 'Content-Type': 'image/svg+xml' } })
      : new Response('图片不存在', { status: 404 })
  }
  // The token must belong to somebody under the purpose 'download'; who that is plays no part in
  // the answer.
  const mayRead = (token = '') => sessions.personOf(token, 'download') !== undefined

  app.get('/notice/picture', ({ req }) =>
    mayRead(req.query('DownloadToken')) ? picture(req.query('jpgid')) : unauthorised(),
  )
  app.get('/token/Tesbo/bbapi/b1/PdfViewer/getjpg', ({ req }) => picture(req.query('jpgid')))
  app.get('/report/bbapi248/api/PdfViewer/ViewByPortalMsgID', ({ req }) => {
    // The notice is looked up first, but the token is checked before the result is used, so a
    // request without a valid token gets 401 whether or not the notice exists.
    const notice = tables.find('oa_portal_msg', 'msgid', req.query('msgid') ?? '')
    if (!mayRead(req.query('DownloadToken'))) return unauthorised()
    return notice ? new Response(pdfOf(notice)) : new Response('文件不存在', { status: 404 })
  })
  return app
}

/** Published notices and their documents. */
export default {
  functions: noticeFunctions,
  services: {
    'notice/maintypes': service(nothing, (_, { tables }) => tables.rows('portal_msg_maintype')),
    'notice/list': service(
      object({ protal_msg_maintype: optional(id), PageIndex: id, PageSize: id }),
      ({ protal_msg_maintype: type, PageIndex, PageSize }, { tables, user }) => {
        // Filtering by type comes before paging, so the pages are cut from this type's notices
        // alone.
        const notices = noticesOf(tables, user).filter(({ maintype_id }) => maintype_id === type)
        return pageOf(notices, PageIndex, PageSize)
      },
    ),
    'notice/details': details,
    'notice/toread': service(notice, ({ msgid }, { tables, user }) =>
      markRead(tables, tables.get('oa_portal_msg', 'msgid', msgid), user),
    ),
    'notice/pictures': service(object({ msgid: id, DownloadToken: text }), ({ msgid }, call) =>
      renderPages(call, msgid, call.user),
    ),
    'token/Tesbo/bbapi/b1/PdfViewer/GetJpgIDs': service(
      object({ msgid: id, ep: text }),
      ({ msgid, ep }, call) =>
        renderPages(
          call,
          msgid,
          call.people.find(({ employee_no }) => employee_no === ep) ?? refuse(`没有工号为 ${ep} 的员工`),
        ),
    ),
  },
  // The routes share the tables with the services, which is how a picture rendered by a service
  // can be found here.
  routes: ({ tables, sessions }) => documents(tables, sessions),
  legacyServices: legacyServices,
  masterData: ({ tables, people, files }) => publishNotices(tables, people, files),
} satisfies Subject
