import type { KeyedList } from '../../../rows/rowList'
import { controllerRows } from '../../engine'
import { plan, prices, recommendations, typedQuarters } from './rows'

/** The row lists of an agreement, stored through the legacy controller. */

const parent = 'oa_client_qy_id'

/** `kind` is the list's abbreviation in the controller's member names. */
export const legacyRows = (list: KeyedList, kind: string, actions: KeyedList['actions']): KeyedList => ({
  ...list,
  actions,
  store: controllerRows('qysq', {
    parent,
    embedded: `${kind.toLowerCase()}list`,
    // These rows have no list request; they only come embedded in the agreement.
    list: kind === 'ph' ? undefined : [`Get${kind}Detail`, (key) => ({ [parent]: key })],
    add: [`add${kind}Info`],
    update: [`update${kind}Info`, [list.key, parent, ...Object.keys(list.fields)]],
    remove: [`del${kind}Info`, [list.key]],
  }),
})

const all = ['add', 'update', 'remove'] as const

export const summedPlan = legacyRows(plan(), 'jh', all)

/** In this variant the user types the year's total; it is not summed from the quarters. */
const typedPlan = {
  ...summedPlan,
  fields: { ...summedPlan.fields, ...typedQuarters },
}

export const chainRows = {
  jhlist: typedPlan,
  tjlist: legacyRows(recommendations, 'tj', all),
  jglist: legacyRows(prices, 'JG', ['update']),
}
