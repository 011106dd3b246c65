/*
 * Sets up the flows for customer visits, co-visits and visit filings, with the procedures and
 * legacy actions behind them. The three visit flows share one table and differ in folder and save
 * function, the last also in its approval chain. Those same save functions stand together under
 * pro_oa_client_visit_edit, so a visit can be saved by procedure as well as through its flow.
 */
import { dayText, inDays, timeText } from '../../server/dates'
import { serverFunction } from '../../server/functions/function'
import { add, load, update, type Action } from '../../server/legacy/module'
import { authorship, personNamed } from '../../server/people'
import { row } from '../../server/schema'
import type { Subject } from '../../server/subject'
import { approval, endChain, ownChain } from '../../server/workflow/approvalChains'
import { flowsOf } from '../../server/workflow/versions'
import { departmentCode, filingCheck, saveVisit, saveWithNotes, saveWithWay } from './records'

/**
 * Shared by the co-visit and filing flows; filing adds a second step after it.
 */
const superior = approval('上级领导审批', '大区经理', '省区经理')

/**
 * What the three visit flows have in common; each adds its own id, name, folder and save function.
 */
const visit = {
  table: 'oa_client_visit',
  fileKind: '客户拜访',
  pages: ['Apply', 'Apply'] as [string, string],
}

/** Both generations keep a co-visit in one table, which misspells a column. */
const withMisspeltColumn =
  (member: Action): Action =>
  (body, ...rest) => {
    const model = row(body, 'dataModel')
    // The action receives the unwrapped model in place of the body. The misspelt name comes last,
    // so the value under the correct name replaces anything sent under the other.
    return member({ ...model, assist_dep_statioin_memo: model.assist_dep_station_memo }, ...rest)
  }

/** Visits to customers, alone and accompanied. */
export default {
  flows: [
    ...flowsOf('营销管理', ownChain, [
      { ...visit, id: 301, name: '客户拜访', folder: 'qelkhbfjl', save: saveVisit },
      { ...visit, id: 302, name: '客户拜访(客户档案)', folder: 'qelkhbfjl1', save: saveWithWay },
    ]),
    ...flowsOf('营销管理', endChain, [
      { ...visit, id: 303, name: '客户拜访(处方药)', folder: 'qelkhbfjl2', save: saveWithNotes },
    ]),
    ...flowsOf(
      '营销管理',
      [[superior]],
      [
        {
          id: 304,
          name: '客户协访',
          table: 'oa_client_visit_assist',
          folder: 'qelsales',
          pages: ['AssistanceRecord', 'AssistanceRecordApprove'],
        },
      ],
    ),
    ...flowsOf(
      '营销管理',
      [[superior], [approval('人事备案', '人事专员')]],
      [{ id: 305, name: '疫情拜访备案', table: 'oa_xs_khbfss', folder: 'qelkhbfyqss' }],
    ),
  ],
  functions: {
    pro_oa_client_visit_edit: [saveVisit, saveWithWay, saveWithNotes],
    getisyxbydepid: departmentCode,
    getoayqbfbacheckinfo: filingCheck,
    getcurdatetime: serverFunction({}, () => ({ out_date: timeText(new Date()) })),
  },
  fieldTypes: { oa_zdsm_tj_v: ['text'] },
  modules: [
    {
      controller: 'khxf',
      title: '客户协访',
      appTID: 'QEL_TESBO_YX_KHXF',
      table: 'oa_client_visit_assist',
      key: 'oa_client_visit_assist_id',
      actions: { getdetail: load, AddXFJL: withMisspeltColumn(add), UpdateXFJL: withMisspeltColumn(update) },
    },
  ],
  // The filing runs from five days ago to 25 days ahead, so it covers today whenever the demo is
  // set up. void drops the inserted row, as the demo has nothing to return.
  demo: ({ tables, people }) =>
    void tables.insert('oa_xs_khbfss', 'oa_xs_khbfss_id', {
      ...authorship(personNamed(people, '吴俊杰')),
      reason: '所在片区封控，医院和药店暂停接待',
      end_flag: 1,
      start_date: dayText(inDays(-5)),
      end_date: dayText(inDays(25)),
    }),
} satisfies Subject
