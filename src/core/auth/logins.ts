import { alert } from '../../platform/dialogs'
import { storage } from '../../platform/storage'
import { closeUsersPages, openLogin } from './entrance'
import { getOwner, isDisplaced, isOwner, ownRecords, setOwner } from './owner'
import { storeCodes } from '../scannedCodes'
import { abandonRequests } from '../api/transport'

/** A stored session, as the token service returned it. */
export interface TokenRecord {
  access_token?: string
  refresh_token?: string
  token_type?: string
  token?: string
  /** The expiry time, as returned by the grid-sheet login. */
  '.expires'?: string
  /** The expiry time, as calculated by the app for the page sets' own logins. */
  expiretime?: string
  /** The gateway's tokens. */
  gwt?: string
  gwrt?: string
}

/** The signed-in user, as returned by the user service. */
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
/** The report server's session, whose refresh token authorizes downloads. */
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

/** Storage keys for the legacy server: its token, its user, and the account to sign in with. */
export const legacyServer = { token: '$commontoken', user: '$commonuser', account: '$commonaccount' }

export const leaveLegacyServer = () => Object.values(legacyServer).forEach(ownRecords.remove)

export const clearToken = () => storage.set('$jqtoken', '')

export const setMyInfo = (info?: UserInfo) => ownRecords.set('$myinfo', info ?? null)
export const getMyInfoCache = (): Partial<UserInfo> => ownRecords.get<UserInfo>('$myinfo') ?? {}

let credentials: { username: string; password: string } | undefined

/** The credentials that the user typed, for servers with a separate login. Kept in memory only. */
export const typedLogin = () => credentials

/** Replaces the typed password, once the user has changed it. */
export const setPassword = (password: string) => void (credentials = { username: getOwner() ?? '', password })

/** Makes this the current user, once their login has been accepted. */
export function setUser(username: string, password: string) {
  setOwner(username)
  credentials = { username, password }
  setMyInfo()
  leaveLegacyServer()
  ownRecords.set(legacyServer.account, username)
}

/** Like `setUser`, but first discards a previous user's pages, pending requests and tokens. */
export function admit(username: string, password: string) {
  if (!isOwner(username)) {
    closeUsersPages()
    abandonRequests()
    storeCodes([])
  }
  if (!isOwner(username) || isDisplaced()) ['$newtoken248', '$token', '$newtoken'].forEach(storage.remove)
  setUser(username, password)
}

/** Ends the session on this phone; the pages stay open for the same user's next login. */
export function quiteApp() {
  setMyInfo()
  clearToken()
}

/** Signs out and locks the app: no page and no login is left for whoever takes the phone next. */
export function signOut() {
  credentials = undefined
  quiteApp()
  leaveLegacyServer()
  closeUsersPages()
  openLogin()
}

/** The bearer token of the session. An expired session is cleared. */
export function usableToken(now = Date.now()): string | undefined {
  const login = getToken()
  if (Date.parse(login?.['.expires'] ?? '') < now) clearToken()
  else return login?.access_token
}

/** Returns whether there is a valid session; if not, shows an alert and opens the login. */
export function xCheckToken(): boolean {
  const usable = usableToken() !== undefined
  if (!usable) void alert('无法获取会话信息,请重新登录').then(openLogin)
  return usable
}
