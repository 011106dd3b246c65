import { commonOpeners } from '../../../core/navigation/pickerOpeners'
import type { Settings } from '../../../core/settings'
import {
  controllerRows,
  employee,
  legacyHeaderChecks,
  legacyForm,
  requireRows,
  products,
  rowList,
  text,
  type Fields,
} from '../../engine'
import { withoutRows } from './legacy'

interface CoreRequest {
  name: string
  /** The applicant's page. */
  page: string
  flow: string
  controller: string
  /** The common part of the controller's method names. */
  stem: string
  log: keyof Settings['common']['Buztype']
  /** The fields of a row before its trading company and its products, and those after them. */
  terminal: Fields
  notes?: Fields
  /** The approver's action that requires rows, and the message shown if there are none. */
  needsRows: readonly [step: 'next' | 'over', message: string]
}

const cooperation = {
  trade_name: text('进货商业：'),
  ...products(
    '合作产品：',
    { cp_mc: 'cp_jc', cp_id: 'cp_id' },
    { opener: commonOpeners.openmCtr011, control: 'cpxz' },
  ),
}

/** A legacy request to add or remove core terminals. */
export function coreRequest({
  name,
  page,
  stem,
  terminal,
  notes,
  needsRows: [step, message],
  ...options
}: CoreRequest) {
  const row: Fields = { ...terminal, ...cooperation, ...notes }
  const shenqinglist = rowList({
    title: '申请明细',
    table: 'oa_hxzd_dtl',
    fields: row,
    store: controllerRows(options.controller, {
      parent: 'oa_hxzd_sq_id',
      embedded: 'shenqinglist',
      add: [`${stem}DetailsNew`],
      update: [`${stem}DetailsEdit`],
      remove: [`${stem}DetailsDel`, ['oa_hxzd_dtl_id']],
    }),
  })
  return legacyForm({
    ...options,
    // In `views` the request's number is allocated from the terminal change series.
    title: '终端变更',
    views_wf2: { title: name },
    heading: name,
    fileKind: name,
    members: { load: 'getdetail', add: `Add${stem}`, update: `Update${stem}` },
    key: 'oa_hxzd_sq_id',
    saveControl: 'chanpinmingxibtn',
    fields: employee(
      '商务代表：',
      { dep_station_name: 'dep_station_memo', dep_station_id: 'dep_station_id' },
      { legacy: true, control: 'swdb', required: '商务代表不能为空！' },
    ),
    checks: legacyHeaderChecks,
    lists: { shenqinglist },
    pages: {
      [page]: { unsavedMessage: withoutRows, before: { next: requireRows('shenqinglist', withoutRows) } },
      [`${page}_Approve`]: {
        approves: true,
        lock: 'always',
        before: { [step]: requireRows('shenqinglist', message) },
      },
    },
  })
}
