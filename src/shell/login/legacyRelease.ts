/*
 * Asks the legacy server for its newest version and, if that differs from the installed one,
 * fetches the matching download address and starts the update. A failed request shows its message
 * and yields an empty string, which ends the sequence at whichever step it occurs.
 */
import { getServerUrl } from '../../core/legacy/server'
import { send } from '../../core/api/transport'
import { isIOS } from '../../platform/device'
import { alert, during } from '../../platform/dialogs'
import { requiredUpdate } from './release'
import { getPackage, getupdate } from './version'

/** The legacy server's update check. Each endpoint responds with one string. */

async function fetchText(
  endpoint: string,
  loadingText: string,
  errorText: string,
  timeout?: number,
): Promise<string> {
  const url = `${getServerUrl()}/webapi/api/UpdateVersion/${endpoint}`
  const outcome = await during(loadingText, () => send({ url, method: 'GET', timeout }, () => true))
  if (outcome.is === 'accepted') return String(outcome.answer)
  // Not awaited, so the caller goes on while the message is still open.
  void alert(errorText)
  return ''
}

const newestVersion = () => fetchText('CheckVersion', '检测版本更新...', '检测更新失败！', 15_000)

/** Updates the native app or its web package. */
export async function updateToLegacyRelease() {
  // With 6.001 installed, 7.001 calls for the app and 6.002 for the package; an empty version
  // calls for neither.
  const update = requiredUpdate(await newestVersion())
  if (update === 'app') {
    const endpoint = isIOS() ? 'GetIOSUrl' : 'GetAndroidUrl'
    const address = await fetchText(endpoint, '获取版本更新地址...', '获取版本更新地址失败！')
    if (address) await getPackage(address)
  }
  if (update === 'package') {
    const address = await fetchText('GetResourceUrl', '获取Resource地址...', '获取Resource失败！')
    if (address) await getupdate(address)
  }
}

/** Only reports that there is another version. */
export async function checkIOSVersion() {
  if (requiredUpdate(await newestVersion())) await alert('已有新版本App,请及时更新!')
}
