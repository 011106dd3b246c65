/*
 * Brings together the forms about staff: flows with their approval chains, modules for the older
 * controllers, and the assessment of values, which is saved by a procedure. Most actions are the
 * shared legacy ones. Interviews and hiring wrap them, so that the candidate's phone number is put
 * into the record before it is stored.
 */
import type { ServerFunction } from '../server/functions/function'
import { tableProcedure } from '../server/functions/tables'
import { add, addRow, load, removeRowByKey, update, updateRow, type Action } from '../server/legacy/module'
import { row } from '../server/schema'
import type { Subject } from '../server/subject'
import type { Row } from '../server/tables'
import { approval, departments, manager, usualChain } from '../server/workflow/approvalChains'
import { flowsOf } from '../server/workflow/versions'
import { hasOtherSheet } from './performance/plans'

/**
 * Names and types of the procedure's parameters. The same object saves the flow 1702 and answers
 * the direct call pro_oa_hr_jzg_edit, so a parameter changed here changes for both.
 */
const saveAssessment = tableProcedure('oa_hr_jzg', {
  in_oa_hr_jzg_id: 'int',
  in_plan_period_id: 'int',
  in_period_name: 'varchar',
  in_plan_lx: 'varchar',
  in_dep_id: 'int',
  in_dep_name: 'varchar',
  in_dep_code: 'varchar',
  in_kh_man: 'varchar',
  in_employee_id: 'int',
  in_employee_no: 'varchar',
  in_employee_name: 'varchar',
  in_dep_station_id: 'int',
  in_dep_station_name: 'varchar',
  in_kh_jzg: 'varchar',
  in_kh_jzg_sp: 'varchar',
  in_kh_jzg_memo: 'varchar',
  in_kh_jzg_sp_memo: 'varchar',
  in_cx_jzg: 'varchar',
  in_cx_jzg_sp: 'varchar',
  in_cx_jzg_memo: 'varchar',
  in_cx_jzg_sp_memo: 'varchar',
  in_fd_jzg: 'varchar',
  in_fd_jzg_sp: 'varchar',
  in_fd_memo: 'varchar',
  in_fd_sp_memo: 'varchar',
})

/**
 * Uses the check of the performance plans on the table of the assessments, with the parameter that
 * carries the assessment's own id.
 */
const otherAssessment = hasOtherSheet('oa_hr_jzg', 'in_oa_hr_jzg_id')

/** A procedure, which responds with out parameters where the check of a plan lists a row. */
const getishavehrjzg: ServerFunction = {
  ...otherAssessment,
  // The check answers with a list of rows, of which the first becomes the response. With no rows
  // the spread of undefined gives an empty object, so the caller gets a response without
  // parameters and not an error. The other properties of the function are taken over unchanged by
  // the spread above.
  answer: (values, call) => ({ ...(otherAssessment.answer(values, call) as Row[])[0] }),
}

/** A record that names a candidate needs the candidate's file, and is found by phone number. */
const withCandidate =
  (save: Action): Action =>
  (body, call, module) => {
    const model = row(body, 'dataModel')
    // The file is fetched before the save runs, as the phone number has to come from it.
    const file = call.tables.get(
      'pub_employee_recuit',
      'pub_employee_recuit_id',
      model.pub_employee_recuit_id,
    )
    // The phone number stands after the spread, so the one in the candidate's file replaces any
    // that the page sent. The wrapped action gets a copy, and the body itself isn't changed.
    // Because add and update are both wrapped, choosing another candidate in a later save also
    // brings that candidate's number.
    return save({ ...model, mobile_phone: file.mobile_phone }, call, module)
  }

/** The departments sign, and then HR decides, which may have a page of its own. */
const countersignedChain = (page?: string) => [
  [manager],
  [departments],
  [{ ...approval('人事审批', '人事专员'), page }],
]

/**
 * Each vacancy is a row of its own that points to its request by oa_hr_yg_id. The module uses this
 * one description for loading as well as for adding, changing and deleting rows, so they agree on
 * the table and the keys.
 */
const vacancies = { table: 'oa_hr_yg_dtl', key: 'oa_hr_yg_dtl_id', parent: 'oa_hr_yg_id' }

/** Requests for staff, interviews and hiring; headcount, discipline and the assessment of values. */
export default {
  flows: [
    ...flowsOf('人事相关', usualChain, [
      { id: 1701, name: '用工申请', table: 'oa_hr_ygsq', folder: 'qelygsq' },
      { id: 1702, name: '价值观评估', table: 'oa_hr_jzg', folder: 'qeljzg', save: saveAssessment },
    ]),
    ...flowsOf('人事相关', countersignedChain(), [
      { id: 1703, name: '编制调整', table: 'oa_hr_authorizedchange', folder: 'qelbztzsq', onlyIn: 'views' },
    ]),
    ...flowsOf('人事相关', countersignedChain('Examinehr'), [
      { id: 1704, name: '员工违纪', table: 'oa_hr_ygwj', folder: 'qelygwj' },
    ]),
  ],
  functions: { getishavehrjzg, pro_oa_hr_jzg_edit: saveAssessment },
  modules: [
    {
      controller: 'ygsq',
      title: '用工申请',
      appTID: 'QEL_TESBO_HR_YGSQ',
      table: 'oa_hr_yg',
      key: 'oa_hr_yg_id',
      rows: { yglist: vacancies },
      actions: {
        getdetail: load,
        SaveMainInfo: add,
        UpdateMainInfo: update,
        SaveDetail: addRow(vacancies),
        UpdateDetail: updateRow(vacancies),
        DelDetail: removeRowByKey(vacancies),
      },
    },
    {
      controller: 'mspg',
      title: '面试评估',
      appTID: 'QEL_TESBO_HR_MSPG',
      table: 'oa_hr_mspg',
      key: 'buzPKID',
      actions: { getdetail: load, SaveMainInfo: withCandidate(add), UpdateMainInfo: withCandidate(update) },
    },
    {
      controller: 'hr',
      title: '录用申请',
      appTID: 'QEL_TESBO_HR_LYSQ',
      table: 'first_lysq',
      key: 'buzPKID',
      actions: { getdetail: load, AddLYSQ: withCandidate(add), UpdateLYSQ: withCandidate(update) },
    },
  ],
} satisfies Subject
