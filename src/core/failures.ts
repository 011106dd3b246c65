import type { App } from 'vue'
import { isLostCode } from '../pages/restart'
import { alert, toast } from '../platform/dialogs'
import { NetworkError } from '../platform/network'
import { MissingSetting } from './settings'
import { reportLost } from './api/transport'

function tell(error: unknown) {
  if (error instanceof MissingSetting) void alert(error.message)
  else if (isLostCode(error) || error instanceof NetworkError) reportLost({ is: 'lost', status: 0 })
  else toast(`程序出错，操作没有完成：${error instanceof Error ? error.message : String(error)}`, 'long')
}

// The browser's own notes, such as those on layout, come without an error.
const thrown = ({ error }: ErrorEvent) => error && tell(error)
const rejected = ({ reason }: PromiseRejectionEvent) => tell(reason)

/** Tells the user of every error that nothing has caught, so that no button is simply dead. It stays an uncaught one. */
export function reportUncaughtErrors(app: App) {
  app.config.errorHandler = (error) =>
    queueMicrotask(() => {
      throw error
    })
  addEventListener('error', thrown)
  addEventListener('unhandledrejection', rejected)
}
