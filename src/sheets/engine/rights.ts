import { shallowRef } from 'vue'
import type { Row } from '../../core/api/answers'
import type { Page } from '../../pages/pages'
import { perPage, rowsAt } from './sources'

/** Which operation on a resource unlocks which button of a grid. */
export interface Rights {
  resource: string
  pageAuthList: readonly {
    operationKey: string
    ctrType: 'dtEditorButton' | 'dtEditorColumn'
    /** The button's text. */
    dtCtrName: string
  }[]
}

const currentUser_allAuth = perPage<Row, { page: Page }>(() => rowsAt('permission_currentuser_getall', null))

/** The buttons that some rights allow, in the order of the rights. Columns are never taken away. */
const checkAuth = ({ resource, pageAuthList }: Rights, granted: readonly Row[]): string[] =>
  granted
    .filter(({ resourcekeyname }) => resourcekeyname === resource)
    .flatMap(({ operationkeyname }) =>
      pageAuthList.filter(({ operationKey }) => operationKey === operationkeyname),
    )
    .filter(({ ctrType }) => ctrType === 'dtEditorButton')
    .map(({ dtCtrName }) => dtCtrName)

const rightsByPage = new WeakMap<Page, ReturnType<typeof shallowRef<Row[]>>>()

function grantedOn(page: Page) {
  const granted = rightsByPage.get(page) ?? shallowRef<Row[]>()
  rightsByPage.set(page, granted)
  return granted
}

export async function loadRights(page: Page) {
  grantedOn(page).value = await currentUser_allAuth({ page })
}

/** The buttons that the user may use: all if the grid has no rights, none until the user's have loaded. */
export const allowedButtons = (page: Page, rights: Rights | undefined, buttons: readonly string[]) =>
  rights
    ? [...new Set(checkAuth(rights, grantedOn(page).value ?? []))].filter((text) => buttons.includes(text))
    : buttons
