import { outParameters, type Row } from '../../../core/answers'
import { answerOf } from '../../../core/office'
import { newcommonOpeners } from '../../../core/pickeropeners'
import { functionCall, ofColumns } from '../../../core/procedures'
import { rowsWhere } from '../../../core/queries'
import { isNothing, keptKey, number, picked, recordRows, rowList, shown, valuesOf } from '../../engine'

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
  sums: ['sell_num'],
  store(sheet, list) {
    const { office } = sheet
    async function write(row: Row) {
      const parameters = ofColumns(
        { [key]: 'integer', [parent]: 'integer', client_id: 'integer', sell_num: 'integer' },
        { ...row, [parent]: sheet.key() },
      )
      const outcome = await office.newauth(
        'funcnonequery_url',
        functionCall('pro_oa_client_sell_dtl_edit', parameters),
      )
      const answer = await answerOf(outcome, { first: 'errorMsgTxt' })
      const out = answer && outParameters(answer)
      return out && { ...row, [key]: row[key] || (out[key] ?? out.out_id) }
    }
    return {
      list: () => rowsWhere(office, table, [[parent, '=', sheet.key(), 'integer']]),
      add: write,
      update: write,
      remove: recordRows({ parent })(sheet, list).remove,
    }
  },
})
