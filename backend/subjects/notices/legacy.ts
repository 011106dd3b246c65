/*
 * Translates notices into the field names of the older client. List and detail read the same
 * tables as the current services, so a notice read through one is read for the other.
 */
import { modelService, type LegacyService } from '../../server/legacy/call'
import { id, object, scalar } from '../../server/schema'
import type { Row } from '../../server/tables'
import { markRead, noticesOf } from './store'

/**
 * Missing fields default to null, because JSON would leave out undefined ones and the client would
 * get rows of differing shape.
 */
const listed = ({ msgid = null, msg_title = null, make_date = null, isRead = null }: Row): Row => ({
  msgID: msgid,
  msgTitle: msg_title,
  createTime: make_date,
  isRead,
})

/** The firm's notices under this server's names. Its pages count from 0. */
export const legacyServices: Record<string, LegacyService> = {
  'WorkFlow/GetMsgType': modelService(object({}), (_, { tables }) =>
    tables
      .rows('portal_msg_maintype')
      .map(({ maintype_id, maintype_name }) => ({ msgTypeMainID: maintype_id, mainTypeName: maintype_name })),
  ),
  'WorkFlow/GetMsgList': modelService(
    object({ MainType: id, pageIndex: id, pageSize: id }),
    ({ MainType, pageIndex, pageSize }, { tables, user }) => {
      const notices = noticesOf(tables, user).filter(({ maintype_id }) => maintype_id === MainType)
      // With pages from 0, page 2 of size 10 covers the positions 20 to 29. A start past the end
      // gives an empty list, and total still tells the full number.
      const start = pageIndex * pageSize
      return { total: notices.length, data: notices.slice(start, start + pageSize).map(listed) }
    },
  ),
  /** Opening a notice marks it as read. */
  'WorkFlow/GetMsgDetail': modelService(object({ msgID: scalar }), ({ msgID }, { tables, user }) => {
    const notice = tables.get('oa_portal_msg', 'msgid', msgID)
    // Marked for the user of the call, so the next list shows isRead as true.
    markRead(tables, notice, user)
    // The type's name goes out as messageTitle, beside the notice's own msgTitle.
    const type = tables.get('portal_msg_maintype', 'maintype_id', notice.maintype_id)
    return {
      messageTitle: type.maintype_name,
      msgTitle: notice.msg_title,
      msgContent: notice.msg_content,
      creatorUserRealName: notice.make_man,
      createTime: notice.make_date,
    }
  }),
}
