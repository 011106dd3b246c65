/*
 * Declares the flows, server functions and legacy modules of marketing activities. The lists of
 * applications and write-offs feed the flows and also `seedCosts`, which finds a form in them by
 * its name to write its standard lines. `fixBudget` ties a department activity to a budget and a
 * new fee application. One activity table serves a flow and both modules, whose `owns` tests tell
 * the records apart.
 */
import { dayText, inDays } from '../server/dates'
import { serverFunction } from '../server/functions/function'
import { add, addRow, listRows, load, removeRow, update, updateRow } from '../server/legacy/module'
import { refuse } from '../server/responses'
import type { Subject } from '../server/subject'
import { select } from '../server/tables'
import { accounts, approval, manager, provinceManager } from '../server/workflow/approvalChains'
import { flowsOf } from '../server/workflow/versions'
import { unitsOf } from './sales'

const approvalChain = [[manager], [approval('市场部审批', '产品经理'), provinceManager]]
const writeOffChain = [[manager], [accounts, provinceManager]]

/** The standard cost lines of each brand, with their unit prices. */
const trialDrink = {
  '试饮样品数量(盒)': 16.5,
  '家庭装爆珠口罩(盒)': 3.25,
  '包扎袋(含拉花 个)': 0.2,
  '促销人员(人)': 120,
}
const hpTest = { 'HP检测卡(份)': 12, '宣传物料(套)': 30 }
const snoring = { '鼾症自测问卷(份)': 0.5, '宣传物料(套)': 30 }

/**
 * The table name also yields the other names that `seedCosts` uses: oa_xs_vwhdsq has the key
 * oa_xs_vwhdsq_id and its lines in oa_xs_vwhdsq_dtl. A table that breaks this pattern can't be
 * seeded.
 */
const applications = [
  { id: 1101, name: '澄羽试饮活动申请', table: 'oa_xs_vwhdsq', folder: 'qelvwhdsq', costs: trialDrink },
  { id: 1102, name: '柏霁宁HP检测活动申请', table: 'oa_xs_zaqsq', folder: 'qelzaqsq', costs: hpTest },
  { id: 1103, name: '黛禾鼾症诊断千店行动申请', table: 'oa_xs_zvsq', folder: 'qelzvsq', costs: snoring },
]

/**
 * Two of these forms share the costs of `trialDrink`, so a price changed there reaches both, and
 * the application as well.
 */
const writeOffs = [
  { id: 1104, name: '澄羽试饮活动核销', table: 'oa_xs_vwhdhx', folder: 'qelvwhdhx', costs: trialDrink },
  { id: 1105, name: '柏霁宁HP检测活动核销', table: 'oa_xs_zaqhx', folder: 'qelzaqhx', costs: hpTest },
  { id: 1106, name: '黛禾鼾症诊断千店行动核销', table: 'oa_xs_zvhx', folder: 'qelzvhx', costs: snoring },
  {
    id: 1107,
    name: '澄羽大型试饮活动核销',
    table: 'oa_xs_vwdxhdhx',
    folder: 'qelvwdxhdhx',
    costs: trialDrink,
  },
]

/**
 * `as const` keeps the type of the mark at the literal 'views'; without it the type would widen to
 * string.
 */
const inViews = (forms: typeof applications) => forms.map((form) => ({ ...form, onlyIn: 'views' as const }))

/** Writes the standard lines of a kind of form; each call adds them again. */
const seedCosts = serverFunction({ 'in_id ': 'int', in_lx: 'varchar' }, (values, { tables }) => {
  // in_lx is a form's name with 表 added: 澄羽试饮活动申请表 leads to oa_xs_vwhdsq and four cost lines. An
  // unknown name is refused before any line is written.
  const { table, costs } =
    [...applications, ...writeOffs].find(({ name }) => `${name}表` === values.in_lx) ??
    refuse(`没有“${values.in_lx}”这种单据`)
  const parent = `${table}_id`
  // The space at the end of 'in_id ' is part of the declared parameter name, so the value can't be
  // read without it. The key is taken from the record found, and the lines below are tied to that.
  const { [parent]: key = null } = tables.get(table, parent, values['in_id '])
  for (const [mc, dj] of Object.entries(costs)) {
    // A line starts with its name and unit price and with zeros for the rest: 促销人员(人) gets dj 120,
    // sl 0 and je 0.
    tables.insert(`${table}_dtl`, `${table}_dtl_id`, { [parent]: key, mc, dj, sl: 0, je: 0 })
  }
  return {}
})

/** Makes the fee application of a department activity, and a further one if it is called again. */
const fixBudget = serverFunction(
  {
    in_crm_active_id: 'int',
    in_cw_budget_id: 'int',
    in_cw_budget_name: 'varchar',
    in_cw_period__id: 'int',
    in_cw_period_name: 'varchar',
  },
  (values, { tables }) => {
    const activity = tables.get('oa_crm_active', 'crm_active_id', values.in_crm_active_id)
    // The parameter in_cw_period__id has two underscores, the column cw_period_id has one.
    const budget = { cw_budget_id: values.in_cw_budget_id, cw_period_id: values.in_cw_period__id }
    const { cw_period_id } = tables.get('getbudgetdepts', 'cw_budget_id', budget.cw_budget_id)
    // The period sent must be the budget's own: a budget of period 3 sent with period 4 is
    // refused. The test has to stay ahead of the insert, or a refusal would leave a fee
    // application behind.
    if (cw_period_id !== budget.cw_period_id) refuse('使用部门的预算不属于此财务周期')
    const { oa_fee_apply_id = null } = tables.insert('oa_fee_apply', 'oa_fee_apply_id', {
      ...budget,
      cw_budget_name: values.in_cw_budget_name,
      cw_period_name: values.in_cw_period_name,
    })
    // The activity takes over the budget, the period and the id of the new application. The insert
    // must come first, since it supplies that id, and a further call puts the later id in its
    // place.
    Object.assign(activity, budget, { oa_fee_apply_id })
    return {}
  },
)

/**
 * Shared by the department flow and both modules, so a change of table or key here moves all
 * three.
 */
const activity = { table: 'oa_crm_active', key: 'crm_active_id' }
/**
 * `parent` is the column that ties a line to its activity, the same one that is the activity's own
 * key.
 */
const slots = { table: 'oa_crm_active_dtl', key: 'crm_active_dtl_id', parent: activity.key }
const fees = { table: 'oa_xshd_dtl1', key: 'in_xshd_dtl1_id', parent: activity.key }

/** Branded store activities, product launches, and activities with hospitals and shop assistants. */
export default {
  flows: [
    ...flowsOf('营销管理', approvalChain, [
      ...inViews(applications),
      { id: 1108, name: '新产品发布会', table: 'oa_fee_xcphd', folder: 'qelxcphd' },
      {
        ...activity,
        id: 1110,
        name: '科室活动',
        folder: 'qelkshdsq',
        // The flow goes by the value of active_lx, while the modules below go by which fields a
        // record has.
        owns: ({ active_lx }) => active_lx === '科室活动',
      },
    ]),
    ...flowsOf('营销管理', writeOffChain, [
      ...inViews(writeOffs),
      { id: 1109, name: '新产品发布核销', table: 'oa_fee_xcpfb', folder: 'qelxcpfb' },
    ]),
  ],
  functions: {
    pro_oa_hdsq_dtl: seedCosts,
    pro_oa_crm_active_save: fixBudget,
    getoastartdateinfo: serverFunction({ in_flag: 'varchar', in_dep_id: 'int' }, () => ({
      rq: dayText(inDays(-7)),
    })),
    getunitbystation: serverFunction(
      { in_station_id: 'int', in_flag: 'varchar' },
      ({ in_station_id }, firm) =>
        select(
          unitsOf(firm, String(in_station_id)).filter(({ cur_level }) => cur_level === '连锁'),
          'unit_id unit_name',
        ),
    ),
  },
  fieldTypes: { oa_xs_vwcfmx: ['vachar'], oa_xs_lsdxsyhd: ['vachar'] },
  modules: [
    {
      ...activity,
      controller: 'xshd',
      title: '学术活动',
      appTID: 'QEL_TESBO_YX_XSHD',
      approvalChain,
      // `in` asks whether the field exists, not what it holds, so a record with an empty
      // active_other still belongs here.
      owns: (record) => 'active_other' in record,
      rows: { huodonglist: slots, feiyonglist: fees },
      actions: {
        getxshdinfo: load,
        AddXSHuoDong: add,
        UpdateXSHuoDong: update,
        GetXSHuoDongDetails: listRows(slots),
        XSHuoDongDetailsNew: addRow(slots),
        XSHuoDongDetailsEdit: updateRow(slots),
        XSHuoDongDetailsDel: removeRow(slots),
        XSFeiYongDetailsNew: addRow(fees),
        XSFeiYongDetailsEdit: updateRow(fees),
        XSFeiYongDetailsDel: removeRow(fees),
      },
    },
    {
      ...activity,
      controller: 'sales',
      title: '店员激励',
      appTID: 'QEL_TESBO_YX_DYJL',
      approvalChain,
      // The same kind of test on another field. A record that had both fields would satisfy both
      // modules.
      owns: (record) => 'active_memo' in record,
      actions: { getdyjlinfo: load, AddStaffIncentives: add, UpdateStaffIncentives: update },
    },
  ],
} satisfies Subject
