import { messageOf } from '../../core/answers'
import { loadSettings } from '../../core/settings'
import { xNTPost } from '../../core/sheetaccess'
import { openUrl } from '../../platform/browser'
import { isAndroid } from '../../platform/device'
import { alert, confirm, toast } from '../../platform/dialogs'

/** Asks for a newer package; that there is none is told only to a user who has asked. */
export async function checkVersion(showMsg: boolean) {
  const { app } = await loadSettings()
  const outcome = await xNTPost('app_getversion_url', {
    MyVersion: app.current_app_version,
    AppType: isAndroid() ? 'Android' : 'IOS',
  })
  if (outcome.is === 'accepted') {
    const address = outcome.answer.executedModel
    if (typeof address !== 'string' || !address) return toast('无法获取升级App包下载地址')
    if (await confirm(`获取到更新包:${address}`, '更新', '以后')) await getPackage(address)
  } else if (showMsg) {
    await alert(outcome.is === 'refused' ? messageOf(outcome.answer) : '网络不给力，请稍后重试')
  }
}

/** Fetches a package with the phone's own browser. */
export async function getPackage(address: string) {
  try {
    await openUrl(address)
  } catch (error) {
    await alert(error instanceof Error ? error.message : String(error))
  }
}
