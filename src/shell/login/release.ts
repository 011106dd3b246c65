import { messageOf } from '../../core/api/answers'
import type { ApiClient } from '../../core/api/apiClient'
import { getSettings } from '../../core/settings'
import { acceptedRow, send } from '../../core/api/transport'
import { isIOS } from '../../platform/device'
import { alert, during } from '../../platform/dialogs'
import { getPackage, getupdate } from './version'

/** The version service's response: maintenance status and the newest release. */
interface Release {
  /** 0 unless the servers are in maintenance. */
  inMaintenance: number
  maintenanceMsg: string
  version: string
  /** Download URLs of the native apps and of the web package. */
  androidUrl: string
  iosUrl: string
  resourceUrl: string
}

/** The newest release. During maintenance or on failure it shows the reason and returns undefined. */
async function newestRelease(
  url: string,
  errorText: string,
  prefer?: 'errorMsg' | 'errorMsgTxt',
): Promise<Release | undefined> {
  const outcome = await send({ url, body: { num: Math.random() } })
  if (outcome.is === 'refused') return void alert(messageOf(outcome.answer, prefer))
  const release = acceptedRow(outcome) as Release | undefined
  if (!release) return void alert(errorText)
  if (String(release.inMaintenance) !== '0') return void alert(release.maintenanceMsg)
  return release
}

/** Returns whether the servers are available, and shows the reason if not. */
export async function serversAreAvailable({ settings }: ApiClient): Promise<boolean> {
  const url = `${settings.token_base_url}/Tesbo/wfapi2/b2/BuzHelper/GetVersion`
  const release = await newestRelease(url, '当前网络异常检测更新失败！请稍后再试！', 'errorMsgTxt')
  return release !== undefined
}

/** The kind of update a version needs. Any difference counts, so that a rollback works too. */
export function requiredUpdate(version: string): 'app' | 'package' | undefined {
  const installed = getSettings().app.current_app_version
  if (!version || version === installed) return undefined
  return version.split('.')[0] === installed.split('.')[0] ? 'package' : 'app'
}

/** Updates the native app or its web package to the version service's release. */
export async function updateToRelease() {
  const { updateVersionUrl } = getSettings().jqviews
  const release = await during('检测版本更新...', () => newestRelease(updateVersionUrl, '检测更新失败！'))
  if (!release) return
  const update = requiredUpdate(String(release.version))
  if (update === 'app') await getPackage(isIOS() ? release.iosUrl : release.androidUrl)
  if (update === 'package') await getupdate(release.resourceUrl)
}
