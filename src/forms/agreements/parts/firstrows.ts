import type { KeyedList } from '../../../rows/rowlist'
import { controllerRows, number, valuesOf } from '../../engine'
import { plan, prices, recommendations } from './rows'

/** The kinds of rows, as the first generation's controller keeps them. */

const parent = 'oa_client_qy_id'

/** `kind` is the short name in the controller's members; `can` is what the form lets the user do. */
export const firstRows = (list: KeyedList, kind: string, can: KeyedList['can']): KeyedList => ({
  ...list,
  can,
  store: controllerRows('qysq', {
    parent,
    brought: `${kind.toLowerCase()}list`,
    // These rows come with the agreement alone.
    list: kind === 'ph' ? undefined : [`Get${kind}Detail`, (key) => ({ [parent]: key })],
    add: [`add${kind}Info`],
    update: [`update${kind}Info`, (row) => valuesOf(row, [list.key, parent, ...Object.keys(list.fields)])],
    remove: [`del${kind}Info`, (row) => valuesOf(row, [list.key])],
  }),
})

const all = ['add', 'update', 'remove'] as const

export const summedPlan = firstRows(plan(), 'jh', all)

/** Where the quarters are not added up, the year's total is the user's to type. */
const typedPlan = {
  ...summedPlan,
  reckon: undefined,
  fields: { ...summedPlan.fields, year_jh: number('全年进货') },
}

export const chainRows = {
  jhlist: typedPlan,
  tjlist: firstRows(recommendations, 'tj', all),
  jglist: firstRows(prices, 'JG', ['update']),
}
