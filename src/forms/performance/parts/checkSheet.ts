/*
 * Builds the performance check form, with an applicant's and an examiner's page whose lists the
 * caller supplies. Choosing a period also sets `plan_lx`, from which `switchColumns` derives the
 * columns that the row lists read. Before a save the form looks for another sheet of the same post
 * and period; after a first save it fetches the key of the previous sheet, which the review rows
 * need. Moving on requires goals for this period and, for some leaders, an attachment.
 */
import type { KeyedList } from '../../../rows/rowList'
import type { FlowOptions } from '../../engine/flow'
import {
  applicantButtons,
  requireFiles,
  requireRows,
  hidden,
  hiddenKey,
  requestForm,
  display,
  checkbox,
  type Form,
} from '../../engine'
import { curplanmxList, prezjmxList } from './checkRows'
import { allColumns, columnsOf, isLeadersMonth } from './columns'
import { onePerPeriod, periodFields, readsPreviousKey, titleByPeriod } from './period'

type Lists = Record<string, KeyedList>

/** Leaders in these posts need not attach a budget sheet. */
const postsWithoutBudget = new Set([4901, 4902])

/**
 * The file check is reached by a monthly sheet with `leader_flag` 1 whose post is not exempt;
 * otherwise the result is false. `Number` matters because a Set compares strictly: the text '4901'
 * would not match 4901.
 */
const requireBudgetSheet = (form: Pick<Form, 'record' | 'files' | 'showList'>) =>
  isLeadersMonth(form.record) &&
  !postsWithoutBudget.has(Number(form.record.employeeStationID)) &&
  requireFiles('阿米巴巴长的月度绩效检查表附件请必须上传预算表')(form)

function switchColumns({ record }: Pick<Form, 'record'>) {
  // A sheet without a recognised plan type, such as a new one with no period yet, keeps the
  // columns it has, at first `allColumns`. Storing undefined here would break the captions.
  record.shownColumns = columnsOf(record) ?? record.shownColumns
}

/** 绩效检查: reviews what the previous sheet planned, and plans this period. Each page may add or replace lists. */
export const checkSheet = (
  lists: { jhzjApply: Lists; jhzjExamine: Lists },
  onDelete?: FlowOptions['onDelete'],
) =>
  requestForm({
    title: '绩效检查',
    table: 'oa_plan_zj',
    fields: {
      ...periodFields({ required: '请填写周期!' }),
      plan_lx: display('类型', { visible: ({ plan_lx }) => !!plan_lx }),
      leader_flag: checkbox('阿米巴巴长', { control: 'leadflag' }),
      pre_oa_plan_zj_id: hiddenKey(0, { saved: false, loaded: true }),
      shownColumns: hidden(allColumns, { saved: false }),
    },
    procedure: {
      name: 'pro_oa_plan_zj_edit',
      columns: {
        oa_plan_zj_id: 'integer',
        plan_period_id: 'integer',
        period_name: 'varchar',
        plan_lx: 'varchar',
        dep_id: 'integer',
        dep_name: 'varchar',
        dep_code: 'varchar',
        leader_flag: 'integer',
        employee_no: 'varchar',
        employee_name: 'varchar',
        dep_station_id: 'integer',
        dep_station_name: 'varchar',
        employee_id: 'integer',
      },
    },
    lists: { prezjmxList, curplanmxList } as Lists,
    onLoad: switchColumns,
    derive: switchColumns,
    onChange: titleByPeriod,
    ...readsPreviousKey('pre_oa_plan_zj_id'),
    before: {
      // The trailing space is part of the server's parameter name.
      save: onePerPeriod('getishaveplanzj', 'in_plan_zj_id ', 'integer'),
      next: [requireBudgetSheet, requireRows('curplanmxList', '本期绩效目标不能为空')],
    },
    lock: 'never',
    saveControl: 'savebtn',
    onDelete,
    pages: {
      jhzjApply: { buttons: applicantButtons, lists: lists.jhzjApply },
      jhzjExamine: { lists: lists.jhzjExamine },
    },
  })
