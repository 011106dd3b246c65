/*
 * Declares the request form for a hospital department activity: header fields, two detail lists
 * tied to the activity's key, and a fee list. Only the keys of the budget period and department
 * are among the saved columns, so on load readBudget fills in their names, or takes the whole
 * budget from the linked fee application. Once isBudgetFixed is set, the FixBudget field
 * disappears, period and department become read-only, and the fee lines can be edited.
 */
import { newcommonOpeners } from '../../core/navigation/pickerOpeners'
import { confirm } from '../../platform/dialogs'
import { deleteAtOnce } from '../../workflow/steps'
import {
  textarea,
  date,
  headerChecks,
  group,
  hiddenKey,
  custom,
  picker,
  recordRows,
  requestForm,
  rowList,
  terminal,
  text,
} from '../engine'
import BudgetNote from './parts/BudgetNote.vue'
import { budgetFields, feeLines, reloadOnBudgetKeyChange, readBudget } from './parts/departmentBudget'
import FixBudget from './parts/FixBudget.vue'

const deleteQuestion = '确认删除?'
/**
 * Shared by the department and plan lists, whose rows refer to the activity through crm_active_id;
 * the fee list brings its own store.
 */
const store = recordRows({ parent: 'crm_active_id', keyless: true, author: { NotSaveUserInfo: true } })
/**
 * The decimal keyboard also keeps the box on one line and passes it normalize, but the stored
 * value remains a string.
 */
const count = (label: string) => text(label, { keyboard: 'decimal' })

const ksmxlist = rowList({
  title: '科室明细',
  table: 'oa_crm_active_ks_dtl',
  key: 'crm_active_ks_dtl_id',
  fields: {
    ks_dep: text('科室'),
    ks_leader: text('科室主任'),
    doctor_num: count('医生人数'),
    last_month_cf_num: count('上月处方数'),
    cfl: count('处方量'),
    sq_active_num: count('申请活动次数'),
  },
  confirmRemove: deleteQuestion,
  store,
})

const hdfalist = rowList({
  title: '活动方案',
  table: 'oa_crm_active_dtl',
  key: 'crm_active_dtl_id',
  fields: {
    active_dtl_content: textarea('活动内容'),
    active_start: date('开始日期'),
    active_end: date('结束日期'),
    fzr: text('负责人'),
    active_dtl_memo: textarea('备注'),
  },
  periods: [['active_start', 'active_end']],
  confirmRemove: deleteQuestion,
  store,
})

/**
 * Spread into both pages, which then add their own rule for locking rows, so a change here affects
 * both.
 */
const lock = { files: 'never', untilSaved: true } as const

/** 科室活动: an activity with the departments of one hospital. */
export default requestForm({
  title: '科室活动',
  table: 'oa_crm_active',
  key: 'crm_active_id',
  fields: {
    ...terminal(
      '活动医院',
      { unit_name: 'unit_name', unit_id: 'unit_id' },
      { opener: 'openmCtr048', control: 'hdyy' },
    ),
    active_date: date('活动日期'),
    active_addr: text('活动地点'),
    ration_cp: picker(
      '推广产品',
      {
        opener: newcommonOpeners.openmCtr002,
        args: () => [undefined, 'cptym', 1],
        multiple: true,
        // Names and ids are joined in the same row order, so the positions match: rows with ids 3
        // and 8 give "3,8". No rows give two empty strings.
        toValues: (rows) => ({
          ration_cp: rows.map(({ cp_mc }) => cp_mc).join(','),
          ration_cp_id: rows.map(({ cp_id }) => cp_id).join(','),
        }),
      },
      { control: 'cpxz', emptyValues: { ration_cp_id: '' } },
    ),
    ration_cp_id: hiddenKey(),
    host_zw: text('主持人及职务'),
    active_md: textarea('申请理由'),
    ...group('预算', {
      ...budgetFields,
      fixBudget: custom(FixBudget, '', { saved: false, visible: ({ isBudgetFixed }) => !isBudgetFixed }),
    }),
  },
  columns: [
    'unit_id',
    'unit_name',
    'active_date',
    'active_addr',
    'ration_cp',
    'ration_cp_id',
    'host_zw',
    'active_md',
    'cw_period_id',
    'cw_budget_id',
  ],
  // Neither value has a form field: the type is constant, and the post comes from the record.
  extraColumns: ({ record }) => ({ active_lx: '科室活动', dep_station_id: record.employeeStationID }),
  checks: [headerChecks[1], headerChecks[0]],
  onLoad: readBudget,
  derive: reloadOnBudgetKeyChange,
  lists: { ksmxlist, hdfalist, fylist: { ...feeLines, above: BudgetNote } },
  saveControl: 'savebtn',
  // Declining the question leaves the request untouched.
  async onDelete(form) {
    if (await confirm(deleteQuestion)) await deleteAtOnce(form)
  },
  pages: {
    Apply: { lock: { ...lock, rows: ['cameBack', ({ status }) => status === '审批中'] } },
    Examine: { lock: { ...lock, rows: 'submitted' } },
  },
})
