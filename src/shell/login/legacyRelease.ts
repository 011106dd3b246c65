import { getServerUrl } from '../../core/legacy/server'
import { send } from '../../core/api/transport'
import { isIOS } from '../../platform/device'
import { alert, during } from '../../platform/dialogs'
import { due } from './release'
import { getPackage, getupdate } from './version'

/** The update check of the first generation's server, which answers each question with one text. */

async function ask(question: string, wait: string, lost: string, timeout?: number): Promise<string> {
  const url = `${getServerUrl()}/webapi/api/UpdateVersion/${question}`
  const outcome = await during(wait, () => send({ url, method: 'GET', timeout }, () => true))
  if (outcome.is === 'accepted') return String(outcome.answer)
  void alert(lost)
  return ''
}

const newestVersion = () => ask('CheckVersion', '检测版本更新...', '检测更新失败！', 15_000)

/** Renews the whole app or its pages. */
export async function updateToLegacyRelease() {
  const what = due(await newestVersion())
  if (what === 'app') {
    const question = isIOS() ? 'GetIOSUrl' : 'GetAndroidUrl'
    const address = await ask(question, '获取版本更新地址...', '获取版本更新地址失败！')
    if (address) await getPackage(address)
  }
  if (what === 'package') {
    const address = await ask('GetResourceUrl', '获取Resource地址...', '获取Resource失败！')
    if (address) await getupdate(address)
  }
}

/** Only tells that there is another version. */
export async function checkIOSVersion() {
  if (due(await newestVersion())) await alert('已有新版本App,请及时更新!')
}
