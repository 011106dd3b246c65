import { alert } from '../platform/dialogs'
import { storage, stored } from '../platform/storage'
import { openLogin } from './entrance'

/** A stored login, as the token service gave it. */
export interface TokenRecord {
  access_token?: string
  refresh_token?: string
  token_type?: string
  token?: string
  /** The instant at which the login ends, as the grid-sheet login gives it. */
  '.expires'?: string
  /** The same instant, as the older logins reckon it. */
  expiretime?: string
  /** The gateway's tokens. */
  gwt?: string
  gwrt?: string
}

/** The signed-in user as the user service answers. */
export interface UserInfo {
  employeeID: number
  employeeNO: string
  employeeName: string
  employeeDeptID: number
  employeeDeptName: string
  employeeStationID: number
  employeeStationName: string
}

export const getToken = () => stored<TokenRecord>('$jqtoken')
export const getNewToken248 = () => stored<TokenRecord>('$newtoken248')

export const setNewToken = (record: TokenRecord) => storage.set('$jqtoken', JSON.stringify(record))
export const setNewToken248 = (record: TokenRecord) => storage.set('$newtoken248', JSON.stringify(record))

/** Stores an accepted login for the pages of every generation. */
export function setToken(record: TokenRecord) {
  setNewToken(record)
  setNewToken248(record)
  if (!record.gwt) return void alert('无法获取网关Token')
  const { gwt, gwrt } = record
  const gateway = JSON.stringify({ token_type: '', access_token: gwt, refresh_token: gwrt, token: gwt })
  storage.set('$token', gateway)
  storage.set('$newtoken', gateway)
}

/** Where the login and the user of the first generation's server are kept. */
export const firstServer = { token: '$commontoken', user: '$commonuser' }

/** Forgets them, since they are another's after a new login. */
export const leaveFirstServer = () => Object.values(firstServer).forEach(storage.remove)

export const clearToken = () => storage.set('$jqtoken', '')

export const setMyInfo = (info?: UserInfo) => storage.set('$myinfo', JSON.stringify(info ?? null))
export const getMyInfoCache = (): Partial<UserInfo> => stored<UserInfo>('$myinfo') ?? {}

/** Forgets what is kept about the user, who may be another after the next login. */
export function forgetUser() {
  setMyInfo()
  leaveFirstServer()
}

/** Signs out on this phone. */
export function quiteApp() {
  setMyInfo()
  clearToken()
}

/** The bearer token of a usable login; a login past its end is removed. */
export function usableToken(now = Date.now()): string | undefined {
  const login = getToken()
  if (Date.parse(login?.['.expires'] ?? '') < now) clearToken()
  else return login?.access_token
}

/** Whether a usable login is stored; without one the user is told and taken to the login. */
export function xCheckToken(): boolean {
  const usable = usableToken() !== undefined
  if (!usable) void alert('无法获取会话信息,请重新登录').then(openLogin)
  return usable
}
