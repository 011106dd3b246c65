/*
 * Builds the request form that records results and scores against an existing goal sheet. Picking
 * the period also brings in the sheet's key, its type and `kh_man`, and `onChange` then makes the
 * title from the period's name. The header fields are loaded but not saved, except `oa_hr_mbzl_id`
 * and `kh_man`, which are declared again after the spread so that they are sent. A save passes the
 * duplicate check first, and `onSaved` then reads the stored post back.
 */
import { isEmptyOrZero, requestForm, display, withOptions } from '../engine'
import { noDuplicate } from '../parts/duplicates'
import { groupedResultRows, resultRows } from './parts/resultRows'
import { defaultToOwnPost, goalHeader, goalPeriod, isStored, showStoredPost, titledAs } from './parts/sheet'

/**
 * Kept apart because `oa_hr_mbzl_id` is needed twice: in the spread with `saved: false`, and alone
 * in its savable form.
 */
const period = goalPeriod('openmbpgPeriodInfo', {
  period_name: 'period_name',
  plan_period_id: 'plan_period_id',
  oa_hr_mbzl_id: 'oa_hr_mbzl_id',
  plan_lx: 'plan_lx',
  kh_man: 'kh_man',
  mb_class: 'mb_class',
})

/** Goal assessment: results and scores for the rows of a goal sheet. */
export default requestForm({
  title: '目标评估',
  table: 'oa_hr_mbzl_kh',
  fields: {
    // The server takes the rest from the assessed sheet.
    ...withOptions({ ...period, ...goalHeader }, { saved: false, loaded: true }),
    oa_hr_mbzl_id: period.oa_hr_mbzl_id,
    kh_man: goalHeader.kh_man,
    sum_fs: display('总分', { saved: false, loaded: true, visible: ({ sum_fs }) => !isEmptyOrZero(sum_fs) }),
  },
  procedure: {
    name: 'pro_oa_hr_mbzl_kh_edit',
    columns: { oa_hr_mbzl_kh_id: 'int', oa_hr_mbzl_id: 'int', kh_man: 'varchar' },
  },
  lists: { bqjxmbList: resultRows },
  onChange: titledAs('目标责任书评估'),
  onSaved: showStoredPost,
  before: {
    save: noDuplicate('funcnonequery_url', 'getishavehrmbzlkh1', (record) => [
      ['in_hr_mbzl_kh_id', 'int', record.buzPKID],
      ['in_dep_station_id', 'int', record.employeeStationID],
      ['in_period_id', 'int', record.plan_period_id],
      ['in_employee_no', 'varchar', record.employeeNO],
    ]),
  },
  views_wf2: { lists: { bqjxmbList: groupedResultRows } },
  pages: {
    Apply: { onLoad: defaultToOwnPost, lock: { record: isStored, rows: 'submitted' } },
    // Approvers give their scores while the request is in approval.
    Examine: { lock: { record: isStored, rows: 'ended', files: 'submitted' } },
  },
})
