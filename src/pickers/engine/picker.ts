import { useApi } from '../../core/api/apiClient'
import { call, usePage } from '../../pages/pages'

/** What every page has on which the user chooses rows for the page that opened it. */
export function usePicker() {
  const page = usePage()
  const api = useApi()

  const { selectnum, multi } = page.extras
  return {
    page,
    api,
    /** Whether the opener takes several rows. */
    several: multi !== 0 && multi !== '0' && multi !== false,
    /** Hands the choice to the opener and closes. */
    answer(callback: string, data: unknown, besides: object = {}) {
      call(page.opener, callback, JSON.stringify({ selectnum, ...besides, data }))
      page.close()
    },
  }
}
