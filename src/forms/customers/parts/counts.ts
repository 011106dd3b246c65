import { newcommonOpeners } from '../../../core/pickeropeners'
import { rowsWhere } from '../../../core/queries'
import { isNothing, keptKey, number, picked, procedureRows, rowList, shown, valuesOf } from '../../engine'

const [table, key, parent] = ['oa_client_sell_dtl', 'oa_client_sell_dtl_id', 'oa_client_sell_id'] as const

const counted = ['sell_num', '销量请填写整数!'] as const

/** What each customer has sold. The server lists the rows with all that it knows of their customers. */
export const dtllist = rowList({
  title: '客户销量',
  table,
  fields: {
    client_id: keptKey(0),
    client_name: picked('客户', {
      opener: newcommonOpeners.openmMyKH,
      asks: () => ['khmc', 0],
      takes: ([row]) =>
        valuesOf(row, ['client_id', 'client_name', 'unit_name', 'client_dep', 'client_level']),
    }),
    unit_name: shown('单位'),
    client_dep: shown('部门科室'),
    client_level: shown('客户类型'),
    sell_num: number('销量', { initial: 0, integer: true }),
  },
  checks: [['client_id', '请选择客户！', isNothing], counted],
  checksChanges: [counted],
  choosesOnce: true,
  store: (sheet, list) => ({
    ...procedureRows({
      parent,
      save: 'pro_oa_client_sell_dtl_edit',
      columns: { [key]: 'integer', [parent]: 'integer', client_id: 'integer', sell_num: 'integer' },
      generatesKey: true,
    })(sheet, list),
    list: () => rowsWhere(sheet.office, table, [[parent, '=', sheet.key(), 'integer']]),
  }),
})
