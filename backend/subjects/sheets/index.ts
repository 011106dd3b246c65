/*
 * Declares four sheets with their approval chains and joins the grid's services and routes to
 * them. The helper sheet builds the versions of a flow and points them to their page, while digits
 * makes the validators that some sheets use. The routes combine the grid with the import and
 * export of spreadsheets. The demo adds archive rooms and completes units and periods that others
 * have written, so those rows must exist before it runs.
 */
import { serverFunction } from '../../server/functions/function'
import type { Subject } from '../../server/subject'
import type { Row } from '../../server/tables'
import { accounts, departments, manager, usualChain } from '../../server/workflow/approvalChains'
import { flowsOf, type FlowVersion, type StepDefinition } from '../../server/workflow/versions'
import { unitsOf } from '../sales'
import { gridRoutes } from './grids'
import { sheetServices } from './services'
import { exportRows, spreadsheetRoutes } from './spreadsheets'

/** A sheet has one page, named after its table, for applicants and approvers alike. */
function sheet(
  id: number,
  name: string,
  table: string,
  approvalChain: StepDefinition[][],
  validate?: FlowVersion['validate'],
) {
  // The page for the table oa_plan_ejdkh is thus kaw_oa_plan_ejdkh; renaming a table also renames
  // its page.
  const page = `kaw_${table}`
  return flowsOf('营销管理', approvalChain, [
    { id, name, table, folder: '', validate, isRevocable: true, onlyIn: 'jqviews' },
  ]).map((version) =>
    Object.assign(version, {
      mobile_start_viewname: page,
      mobile_direct_view_name: page,
      applicantStep: { ...version.applicantStep, actname: '发起流程' },
    }),
  )
}

/**
 * Returns the problems found, so an empty list means valid. A field that is absent from the record
 * passes, but one that is present and empty or null fails: null is tested as the word. An account
 * of 7 digits fails the pattern for 8 to 30.
 */
const digits = (name: string, pattern: RegExp, status: string) => (record: Row) =>
  name in record && !pattern.test(String(record[name])) ? [{ name, status }] : []

const stores = (name: string) => digits(name, /^\d+$/, '门店家数应为整数')

/** The grid sheets. */
export default {
  flows: [
    ...sheet(
      801,
      '门店动销奖兑现申请表',
      'oa_cw_mddxjdx',
      [[manager], [departments], [accounts]],
      digits('zh', /^\d{8,30}$/, '账号应为 8 至 30 位数字'),
    ),
    ...sheet(802, 'KPI考核责任书申请表', 'oa_plan_ejdkh', usualChain),
    ...sheet(803, '动销活动申请表', 'oa_xs_dxhdxb', [[manager], [departments]], stores('zy_md')),
    ...sheet(804, '连锁分销活动申请表', 'oa_xs_lsfxhd', usualChain, stores('jmdsl')),
  ],
  salesFunctions: {
    /** The terminals of the type HH are the chains. */
    getsalesmanterminalinfobyzj1: serverFunction(
      { in_salesman_id: 'int', in_py: 'varchar', in_flag: 'int' },
      ({ in_salesman_id, in_py }, firm) =>
        unitsOf(firm, String(in_salesman_id), in_py).filter(({ unit_class }) => unit_class === '连锁'),
    ),
  },
  services: { ...sheetServices, 'grid/export': exportRows },
  // The spreadsheet routes carry their full paths, so they are mounted at the root.
  routes: (firm) => gridRoutes(firm).route('/', spreadsheetRoutes(firm)),
  demo({ tables }) {
    const rooms = { 101: '营销档案室', 103: '考核档案室', 10202: '财务档案室' }
    for (const [arch_code, arch_name] of Object.entries(rooms))
      tables.insert('oa_arch', 'arch_id', { arch_code, arch_name })
    // The list of chains filters by unit_class, which addSales does not write. Without this copy
    // of cur_level it would lack those units. A value that is already there is kept.
    for (const unit of tables.rows('xs_unit')) unit.unit_class ??= unit.cur_level ?? ''
    for (const period of tables.rows('pub_period')) period.period_lx ??= period.period_class ?? ''
  },
} satisfies Subject
