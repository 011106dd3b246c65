import type { Extras, Page } from '../pages/pages'
import { toast } from '../platform/dialogs'
import { rowOf } from './answers'
import { getMyInfoCache, setMyInfo, type UserInfo } from './logins'
import { Office, type OfficeUrl } from './office'
import { theSettings, type Settings } from './settings'
import { answerTo, xPost, type SheetUrl } from './sheetaccess'

/** The sheets reach the workflow engine of `views` by their own addresses, which have the same names. */
class SheetOffice extends Office {
  override get settings() {
    return theSettings().jqviews as unknown as Settings['views']
  }

  override newauth(url: OfficeUrl, request: unknown = null) {
    return xPost(url as SheetUrl, request)
  }
}

export const sheetOffice: Office = new SheetOffice('views')

/** Asks who has signed in, and keeps the answer for the other pages. */
export async function askMyInfo(): Promise<UserInfo | undefined> {
  const answer = await answerTo('getuserinfo_url')
  if (!answer) return undefined
  const user = rowOf(answer) as UserInfo | undefined
  if (!user?.employeeID) return void toast('获取用户信息失败！')
  setMyInfo(user)
  return user
}

/** The signed-in user, who is asked for once a login. */
export async function getMyInfo(): Promise<UserInfo | undefined> {
  const cached = getMyInfoCache()
  return cached.employeeID ? (cached as UserInfo) : askMyInfo()
}

/** Opens a page that is found again by its address, and tells it the name of its opener. */
export const OpenPage = (opener: Page, address: string, formUrl: unknown, extras: Extras) =>
  opener.open(address, { ...extras, formUrl })
