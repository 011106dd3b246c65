import { textOf } from '../../core/utils/values'
import { call, usePage } from '../../pages/pages'

/** What the pickers of the grid sheets share: the opener names their heading and the function that hears the choice. */
export function useGridPicker(usualTitle: string) {
  const page = usePage()
  const { title, initSearchFunc, muliCheck } = page.extras
  return {
    title: textOf(title) || usualTitle,
    several: muliCheck === true || muliCheck === 'true',
    answer(choice: unknown) {
      call(page.opener, textOf(initSearchFunc), JSON.stringify(choice))
      page.close()
    },
  }
}
