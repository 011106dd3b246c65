import { useApi } from '../../core/api/apiClient'
import { call, usePage } from '../../pages/pages'

/** Shared setup of the pages that return a selection to their opener. */
export function usePicker() {
  const page = usePage()
  const api = useApi()

  const { selectnum, multi, single } = page.extras
  return {
    page,
    api,
    /** Whether the opener accepts several rows. */
    multiple: !single && multi !== 0 && multi !== '0' && multi !== false,
    /** Passes the selection to the opener's callback and closes the page. */
    submit(callback: string, data: unknown, extraResult: object = {}) {
      call(page.opener, callback, JSON.stringify({ selectnum, ...extraResult, data }))
      page.close()
    },
  }
}
