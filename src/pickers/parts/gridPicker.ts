import { textOf } from '../../core/utils/values'
import { call, usePage } from '../../pages/pages'

/** Shared setup of the grid sheets' pickers. The opener passes the title and the name of its callback. */
export function useGridPicker(defaultTitle: string) {
  const page = usePage()
  const { title, initSearchFunc, muliCheck } = page.extras
  return {
    title: textOf(title) || defaultTitle,
    multiple: muliCheck === true || muliCheck === 'true',
    submit(choice: unknown) {
      call(page.opener, textOf(initSearchFunc), JSON.stringify(choice))
      page.close()
    },
  }
}
