import { joinTexts, type PickerDefinition } from '../engine/definition'
import { fromFunction } from '../engine/sources'

/** Shared options of the pickers of units that trade with a post. */
export const tradingUnit = {
  rows: {
    qelselect: fromFunction('funclistquery_xspg_url', 'getsalesmanterminalinfobyzj', {
      in_salesman_id: ['integer', 'gwid'],
      in_py: ['text', 'in_unit_zjm'],
      in_flag: ['integer', () => 1],
    }),
  },
  search: { in_unit_zjm: '助记码' },
  text: ({ unit_name }) => joinTexts(unit_name),
  callback: 'mCtr001CallBack',
} satisfies Partial<PickerDefinition>
