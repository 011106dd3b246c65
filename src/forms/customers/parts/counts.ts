/*
 * Describes the rows of a sales sheet, one customer with a quantity each. Rows are saved through a
 * procedure that takes only keys and the quantity, while the customer's details are filled in by
 * the picker for display.
 */
import { newcommonOpeners } from '../../../core/navigation/pickerOpeners'
import { rowsWhere } from '../../../core/api/queries'
import {
  isEmptyOrZero,
  hiddenKey,
  number,
  picker,
  procedureRows,
  rowList,
  display,
  valuesOf,
  withOptions,
} from '../../engine'

const [table, key, parent] = ['oa_client_sell_dtl', 'oa_client_sell_dtl_id', 'oa_client_sell_id'] as const

const countCheck = ['sell_num', '销量请填写整数!'] as const

/** Sales per customer. The server includes the customer's details in each row. */
export const dtllist = rowList({
  title: '客户销量',
  table,
  fields: {
    client_id: hiddenKey(0),
    ...withOptions(
      {
        client_name: picker('客户', {
          opener: newcommonOpeners.openmMyKH,
          args: () => ['khmc', 0],
          // Only the first picked row counts. It also sets client_id, the one value here that is
          // saved.
          toValues: ([row]) =>
            valuesOf(row, ['client_id', 'client_name', 'unit_name', 'client_dep', 'client_level']),
        }),
        unit_name: display('单位'),
        client_dep: display('部门科室'),
        client_level: display('客户类型'),
      },
      { saved: false },
    ),
    sell_num: number('销量', { initial: 0, integer: true }),
  },
  checks: [['client_id', '请选择客户！', isEmptyOrZero], countCheck],
  updateChecks: [countCheck],
  lockChoicesOnEdit: true,
  // An edit cannot change the customer, so updateChecks tests the quantity alone.
  store: (sheet, list) => ({
    ...procedureRows({
      parent,
      save: 'pro_oa_client_sell_dtl_edit',
      columns: { [key]: 'integer', [parent]: 'integer', client_id: 'integer', sell_num: 'integer' },
      generatesKey: true,
    })(sheet, list),
    // Placed after the spread so that this query, limited to the current sheet's key, is the one
    // used for reading.
    list: () => rowsWhere(sheet.api, table, [[parent, '=', sheet.key(), 'integer']]),
  }),
})
