import { messageOf, rowOf } from '../../core/api/answers'
import type { ApiClient } from '../../core/api/apiClient'
import { getSettings } from '../../core/settings'
import { send } from '../../core/api/transport'
import { isIOS } from '../../platform/device'
import { alert, during } from '../../platform/dialogs'
import { getPackage, getupdate } from './version'

/** What the version service says about the servers and the newest app. */
interface Release {
  /** 0 while the servers are open. */
  inMaintenance: number
  maintenanceMsg: string
  version: string
  /** Where to get the whole app, and the package of its pages. */
  androidUrl: string
  iosUrl: string
  resourceUrl: string
}

/** The newest release; nothing while the servers are closed or do not answer, which the user is told. */
async function newestRelease(
  url: string,
  lost: string,
  first?: 'errorMsg' | 'errorMsgTxt',
): Promise<Release | undefined> {
  const outcome = await send({ url, body: { num: Math.random() } })
  if (outcome.is === 'refused') return void alert(messageOf(outcome.answer, first))
  const release = outcome.is === 'accepted' && (rowOf(outcome.answer) as Release | undefined)
  if (!release) return void alert(lost)
  if (String(release.inMaintenance) !== '0') return void alert(release.maintenanceMsg)
  return release
}

/** Whether the servers are open; why they are not is shown. */
export async function serversAreOpen({ settings }: ApiClient): Promise<boolean> {
  const url = `${settings.token_base_url}/Tesbo/wfapi2/b2/BuzHelper/GetVersion`
  const release = await newestRelease(url, '当前网络异常检测更新失败！请稍后再试！', 'errorMsgTxt')
  return release !== undefined
}

/** What another version calls for. Only the difference counts, so that the firm can also go back to an older one. */
export function due(version: string): 'app' | 'package' | undefined {
  const installed = getSettings().app.current_app_version
  if (!version || version === installed) return undefined
  return version.split('.')[0] === installed.split('.')[0] ? 'package' : 'app'
}

/** Renews the whole app or its pages, as the version service says. */
export async function updateToRelease() {
  const { updateVersionUrl } = getSettings().jqviews
  const release = await during('检测版本更新...', () => newestRelease(updateVersionUrl, '检测更新失败！'))
  if (!release) return
  const what = due(String(release.version))
  if (what === 'app') await getPackage(isIOS() ? release.iosUrl : release.androidUrl)
  if (what === 'package') await getupdate(release.resourceUrl)
}
