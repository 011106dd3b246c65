/*
 * Defines the request that reports further products for a customer at a terminal, next to a
 * read-only count of the post's customers. `countCustomers` fetches that count on loading and
 * again after a failed save, when the figure may have changed. The count is for display and is not
 * saved.
 */
import { rowsOf } from '../../core/api/answers'
import { newcommonOpeners } from '../../core/navigation/pickerOpeners'
import { callFunction } from '../../core/api/queries'
import { textarea, requireFiles, picker, requestForm, display, terminal, text, type Form } from '../engine'
import { terminalReport, terminalOptions, noPictureMessage, terminalCheck } from './parts/report'

async function countCustomers({
  api,
  record,
}: Pick<Form<{ employeeStationID: unknown; sum_num: unknown }>, 'api' | 'record'>) {
  const outcome = await callFunction(api, 'funclistquery_url', 'GetMySumKHNum', [
    ['in_dep_station_id', 'integer', record.employeeStationID],
  ])
  // The count comes from the last row of the answer. A refused call, an empty answer or a row
  // without `sum_num` keeps the figure already shown.
  if (outcome.is === 'accepted') record.sum_num = rowsOf(outcome.answer).at(-1)?.sum_num ?? record.sum_num
}

/** 客户拓展申报: a representative reports that a customer at a terminal takes up further products. */
export default requestForm({
  title: '客户拓展申报',
  ...terminalReport('oa_client_expand', {
    ks_dep: 'varchar',
    client_name: 'varchar',
    jh_cp: 'varchar',
    memo: 'varchar',
  }),
  fields: {
    ...terminal('核心终端', { unit_name: 'unit_name', unit_id: 'unit_id' }, terminalOptions),
    ks_dep: text('科室'),
    client_name: text('客户名称'),
    jh_cp: picker(
      '产品',
      {
        opener: newcommonOpeners.opnekhtzcpsel,
        args: () => [1],
        multiple: true,
        // The chosen products share one varchar column: picking 感冒灵颗粒 and 复方丹参片 stores
        // "感冒灵颗粒,复方丹参片".
        toValues: (rows) => ({ jh_cp: rows.map(({ cp_jc }) => cp_jc).join(',') }),
      },
      { control: 'cpxz', emptyValues: {}, clearControl: 'clear' },
    ),
    memo: textarea('要求进货渠道'),
    sum_num: display('现有客户数', { saved: false }),
  },
  checks: [
    terminalCheck,
    ['ks_dep', '请录入科室!'],
    ['client_name', '请填写客户名称 !'],
    ['jh_cp', '请录入产品!'],
    ['memo', '请录入要求进货渠道!'],
  ],
  onLoad: countCustomers,
  onSaveFailed: countCustomers,
  before: { next: requireFiles(noPictureMessage) },
  pages: { Apply: {} },
})
