/*
 * Gives the pages their source and the history its watcher before the first pages open, and mounts
 * the app last.
 */
import { createApp, watch } from 'vue'
import App from './App.vue'
import { launchPage } from './core/auth/entrance'
import { reportUncaughtErrors } from './core/failures'
import { getToken } from './core/auth/logins'
import { loadSettings } from './core/settings'
import { followHistory } from './pages/back'
import { loadedViews, openPage, setPageSource, stack } from './pages/pages'
import LoginPage from './shell/login/LoginPage.vue'
import { openFirstPages } from './start'
import './style.css'

// The login page renders without waiting for the settings or the page registry.
loadedViews.set(launchPage, { component: LoginPage })
setPageSource(async (path) => {
  const [{ viewOf }] = await Promise.all([import('./registry'), loadSettings()])
  return viewOf(path)
})

followHistory()
openFirstPages(location.hash)
// When the last page closes, the user gets the main page with a token and the login page without
// one.
watch(
  () => stack.length,
  (pages) => pages || openPage(getToken() ? 'views/main' : launchPage),
)
const app = createApp(App)
reportUncaughtErrors(app)
app.mount('#app')
