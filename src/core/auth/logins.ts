import { alert } from '../../platform/dialogs'
import { storage } from '../../platform/storage'
import { closeUsersPages, openLogin } from './entrance'
import { isDisplaced, isOwner, ownRecords, setOwner } from './owner'
import { keepCodes } from '../scannedCodes'
import { abandonRequests } from '../api/transport'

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

export const getToken = () => ownRecords.get<TokenRecord>('$jqtoken')
/** The report server's login, whose refresh token opens the downloads. */
export const getNewToken248 = () => ownRecords.get<TokenRecord>('$newtoken248')

export const setNewToken = (record: TokenRecord) => ownRecords.set('$jqtoken', record)
export const setNewToken248 = (record: TokenRecord) => ownRecords.set('$newtoken248', record)

/** Stores an accepted login for the pages of every generation. */
export function setToken(record: TokenRecord) {
  setNewToken(record)
  setNewToken248(record)
  if (!record.gwt) return void alert('无法获取网关Token')
  const { gwt, gwrt } = record
  const gateway = { token_type: '', access_token: gwt, refresh_token: gwrt, token: gwt }
  ownRecords.set('$token', gateway)
  ownRecords.set('$newtoken', gateway)
}

/** Where the first generation's server has its login and its user, and the account that is due a login there. */
export const legacyServer = { token: '$commontoken', user: '$commonuser', account: '$commonaccount' }

export const leaveLegacyServer = () => Object.values(legacyServer).forEach(ownRecords.remove)

export const clearToken = () => storage.set('$jqtoken', '')

export const setMyInfo = (info?: UserInfo) => ownRecords.set('$myinfo', info ?? null)
export const getMyInfoCache = (): Partial<UserInfo> => ownRecords.get<UserInfo>('$myinfo') ?? {}

let typed: { username: string; password: string } | undefined

/** What the user signed in with, for the servers that have logins of their own. It is in memory only. */
export const typedLogin = () => typed

/** Makes the app this user's, whose login has just been accepted. */
export function setUser(username: string, password: string) {
  setOwner(username)
  typed = { username, password }
  setMyInfo()
  leaveLegacyServer()
  ownRecords.set(legacyServer.account, username)
}

/** The same, and nothing that another user has opened or begun goes on under this one's name. */
export function admit(username: string, password: string) {
  if (!isOwner(username)) {
    closeUsersPages()
    abandonRequests()
    keepCodes([])
  }
  if (!isOwner(username) || isDisplaced()) ['$newtoken248', '$token', '$newtoken'].forEach(storage.remove)
  setUser(username, password)
}

/** Ends the login on this phone; the pages stay for the next login of their user. */
export function quiteApp() {
  setMyInfo()
  clearToken()
}

/** Signs out and locks the app: no page and no login is left for whoever takes the phone next. */
export function signOut() {
  typed = undefined
  quiteApp()
  leaveLegacyServer()
  closeUsersPages()
  openLogin()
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
