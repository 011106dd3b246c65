import type { App } from 'vue'
import { isChunkLoadError } from '../pages/restart'
import { alert, toast } from '../platform/dialogs'
import { NetworkError } from '../platform/network'
import { MissingSetting } from './settings'
import { reportLost } from './api/transport'

function showError(error: unknown) {
  if (error instanceof MissingSetting) void alert(error.message)
  else if (isChunkLoadError(error) || error instanceof NetworkError) reportLost({ is: 'lost', status: 0 })
  else toast(`程序出错，操作没有完成：${error instanceof Error ? error.message : String(error)}`, 'long')
}

// Browser notices, such as ResizeObserver warnings, carry no error.
const onError = ({ error }: ErrorEvent) => error && showError(error)
const onRejection = ({ reason }: PromiseRejectionEvent) => showError(reason)

/** Shows every uncaught error, so that no button fails silently. The error still reaches the console. */
export function reportUncaughtErrors(app: App) {
  app.config.errorHandler = (error) =>
    queueMicrotask(() => {
      throw error
    })
  addEventListener('error', onError)
  addEventListener('unhandledrejection', onRejection)
}
