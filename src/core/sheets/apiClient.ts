import type { Extras, Page } from '../../pages/pages'
import { toast } from '../../platform/dialogs'
import { rowOf } from '../api/answers'
import { getMyInfoCache, setMyInfo, type UserInfo } from '../auth/logins'
import { ApiClient, type ApiUrl } from '../api/apiClient'
import { getSettings, type Settings } from '../settings'
import { answerTo, xPost, type SheetUrl } from './access'

/** The sheets reach the workflow engine of `views` by their own addresses, which have the same names. */
class SheetApiClient extends ApiClient {
  override get settings() {
    return getSettings().jqviews as unknown as Settings['views']
  }

  override newauth(url: ApiUrl, request: unknown = null) {
    return xPost(url as SheetUrl, request)
  }
}

export const sheetApi: ApiClient = new SheetApiClient('views')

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
