/*
 * Asks the service for a newer package and installs it. checkVersion hands the received address to
 * getupdate, which races the download against a time limit, runs the installer and signs the user
 * out after success. getPackage is independent of both and leaves the address to the browser.
 */
import { messageOf } from '../../core/api/answers'
import { leaveLegacyServer, quiteApp } from '../../core/auth/logins'
import { currentVersion } from '../../core/settings'
import { xNTPost } from '../../core/sheets/access'
import { openUrl } from '../../platform/browser'
import { isAndroid } from '../../platform/device'
import { alert, confirm, toast, waiting } from '../../platform/dialogs'
import { downloadPackage, installsPackages } from '../../platform/updates'

/** Checks for a newer package and installs it. "No update" and errors are shown only with `showMsg`. */
export async function checkVersion(showMsg: boolean) {
  const outcome = await xNTPost('app_getversion_url', {
    MyVersion: await currentVersion(),
    AppType: isAndroid() ? 'Android' : 'IOS',
  })
  if (outcome.is === 'accepted') {
    const address = String(outcome.answer.executedModel ?? '')
    if (address) toast(`获取到更新包:${address}`)
    await getupdate(address)
  } else if (showMsg) {
    await alert(outcome.is === 'refused' ? messageOf(outcome.answer) : '网络不给力，请稍后重试')
  }
}

const reason = (error: unknown) => (error instanceof Error ? error.message : String(error))

/**
 * Resolves to undefined instead of rejecting, so getupdate can tell a timeout from a failed
 * download, which ends in its catch.
 */
const downloadTimeout = () => new Promise<undefined>((resolve) => setTimeout(resolve, 60_000))

/** Installs a web package. In a browser it offers a reload instead. */
export async function getupdate(address: string) {
  if (!address) return toast('无法获取升级App包下载地址')
  if (!installsPackages()) {
    if (await confirm('应用有新版本，重新加载后即可使用', '重新加载', '以后')) location.reload()
    return
  }
  const done = waiting('App升级中...')
  try {
    // Losing the race does not stop the download, but its install function is then never called.
    const install = await Promise.race([
      downloadPackage(address, (percent) => done(`正在下载更新 ${percent}%`)),
      downloadTimeout(),
    ])
    if (!install) return toast('下载失败,请在良好的网络环境中使用！')
    done('正在安装更新 ...')
    await install()
  } catch (error) {
    return alert(`更新失败: ${reason(error)}`)
  } finally {
    // Also runs on the returns above. The alert in the catch is not awaited there, so the waiting
    // text disappears while the alert is still open.
    done()
  }
  // Reached only after install() has succeeded; a timeout or an error returns earlier and keeps
  // the login.
  quiteApp()
  leaveLegacyServer()
  await alert('更新成功，请手动重启应用,否则应用不能正常运行!')
}

/** Downloads a new native app in the system browser. */
export async function getPackage(address: string) {
  if (!address) return alert('获取版本更新地址失败！')
  try {
    await openUrl(address)
  } catch (error) {
    await alert(reason(error))
  }
}
