import type { Extras, Page } from '../../pages/pages'
import { toast } from '../../platform/dialogs'
import { rowOf } from '../api/answers'
import { getMyInfoCache, setMyInfo, type UserInfo } from '../auth/logins'
import { ApiClient, type ApiUrl } from '../api/apiClient'
import { getSettings, type Settings } from '../settings'
import { answerTo, xPost, type SheetUrl } from './access'

/** The sheets use the workflow engine of `views`, but through the same-named URLs in the `jqviews` settings. */
class SheetApiClient extends ApiClient {
  override get settings() {
    return getSettings().jqviews as unknown as Settings['views']
  }

  override newauth(url: ApiUrl, request: unknown = null) {
    return xPost(url as SheetUrl, request)
  }
}

export const sheetApi: ApiClient = new SheetApiClient('views')

/** Fetches the signed-in user and caches it for other pages. */
export async function fetchMyInfo(): Promise<UserInfo | undefined> {
  const answer = await answerTo('getuserinfo_url')
  if (!answer) return undefined
  const user = rowOf(answer) as UserInfo | undefined
  if (!user?.employeeID) return void toast('获取用户信息失败！')
  setMyInfo(user)
  return user
}

/** The signed-in user, fetched once per session. */
export async function sheetUser(): Promise<UserInfo | undefined> {
  const cached = getMyInfoCache()
  return cached.employeeID ? (cached as UserInfo) : fetchMyInfo()
}

/** Opens a page with its address as its id, and passes the opener's name as `formUrl`. */
export const OpenPage = (opener: Page, address: string, formUrl: unknown, extras: Extras) =>
  opener.open(address, { ...extras, formUrl })
