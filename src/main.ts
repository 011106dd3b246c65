import { createApp, watch } from 'vue'
import App from './App.vue'
import { isLogin, launchPage } from './core/entrance'
import { getToken } from './core/logins'
import { loadSettings } from './core/settings'
import { followHistory } from './pages/back'
import { openPage, setPageSource, stack, type PageView } from './pages/pages'
import LoginPage from './shell/login/LoginPage.vue'
import './style.css'

/** The login needs neither the settings nor the list of all pages to show itself. */
setPageSource(async (path): Promise<PageView | undefined> => {
  if (path === launchPage) return { component: LoginPage }
  const [{ viewOf }] = await Promise.all([import('./registry'), loadSettings()])
  return viewOf(path)
})

/** An address such as /#/views/qelwcsq/Apply?flow_versionid=12 opens a page straight away. */
const link = new URL(location.hash.slice(1) || '/', location.origin)
const linked = isLogin(link.pathname.slice(1)) || (link.pathname !== '/' && getToken() !== undefined)

followHistory()
openPage(linked ? link.pathname : launchPage, linked ? Object.fromEntries(link.searchParams) : {})
watch(
  () => stack.length,
  (pages) => pages || openPage(getToken() ? 'views/main' : launchPage),
)
createApp(App).mount('#app')
