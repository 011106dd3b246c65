import type { KeyedList } from '../../../rows/rowList'
import { controllerRows, number, valuesOf } from '../../engine'
import { plan, prices, recommendations } from './rows'

/** The kinds of rows, as the first generation's controller keeps them. */

const parent = 'oa_client_qy_id'

/** `kind` is the short name in the controller's members; `can` is what the form lets the user do. */
export const legacyRows = (list: KeyedList, kind: string, can: KeyedList['actions']): KeyedList => ({
  ...list,
  actions: can,
  store: controllerRows('qysq', {
    parent,
    embedded: `${kind.toLowerCase()}list`,
    // These rows come with the agreement alone.
    list: kind === 'ph' ? undefined : [`Get${kind}Detail`, (key) => ({ [parent]: key })],
    add: [`add${kind}Info`],
    update: [`update${kind}Info`, (row) => valuesOf(row, [list.key, parent, ...Object.keys(list.fields)])],
    remove: [`del${kind}Info`, (row) => valuesOf(row, [list.key])],
  }),
})

const all = ['add', 'update', 'remove'] as const

export const summedPlan = legacyRows(plan(), 'jh', all)

/** Where the quarters are not added up, the year's total is the user's to type. */
const typedPlan = {
  ...summedPlan,
  calculate: undefined,
  fields: { ...summedPlan.fields, year_jh: number('全年进货') },
}

export const chainRows = {
  jhlist: typedPlan,
  tjlist: legacyRows(recommendations, 'tj', all),
  jglist: legacyRows(prices, 'JG', ['update']),
}
