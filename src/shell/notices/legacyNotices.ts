/*
 * Loads the legacy server's notice types and lists, and converts them to the entries that the
 * shared notice lists use. Requests go through noticeAnswer, and its undefined is passed on, so
 * callers can tell a failed load from an empty list.
 */
import { messageOf, rowsOf, type Answer } from '../../core/api/answers'
import { auth } from '../../core/legacy/server'
import { toast } from '../../platform/dialogs'
import { countedRows, type ListedNotice, type MainType } from './noticeList'

/** The notices of the legacy server. */

/** Returns the response if it was accepted; shows the error if it was rejected. */
export async function noticeAnswer(
  member: 'GetMsgType' | 'GetMsgList' | 'GetMsgDetail',
  request: unknown = {},
): Promise<Answer | undefined> {
  const outcome = await auth(`WorkFlow/${member}`, request)
  // Only a refusal is shown here. Other failures also return undefined, but without a message from
  // this function.
  if (outcome.is === 'refused') toast(messageOf(outcome.answer, 'errorMsgTxt'))
  return outcome.is === 'accepted' ? outcome.answer : undefined
}

export async function legacyTypes() {
  const answer = await noticeAnswer('GetMsgType')
  return (
    answer &&
    rowsOf<{ msgTypeMainID: string | number; mainTypeName: string }>(answer).map(
      ({ msgTypeMainID: id, mainTypeName: name }): MainType => ({ id, name }),
    )
  )
}

export const legacyPageSize = 10

export async function legacyNotices(type: MainType | undefined, pageIndex: number) {
  // Without a type there is nothing to ask for, so the list is empty rather than failed, and no
  // request is sent.
  if (!type) return []
  const answer = await noticeAnswer('GetMsgList', { MainType: type.id, pageIndex, pageSize: legacyPageSize })
  return (
    answer &&
    countedRows(answer).map(({ msgTitle, createTime, isRead, msgID, totalcount }): ListedNotice => ({
      title: String(msgTitle),
      date: String(createTime ?? ''),
      isRead: isRead === true,
      opens: ['announcement', { messageid: msgID }],
      total: Number(totalcount),
    }))
  )
}
