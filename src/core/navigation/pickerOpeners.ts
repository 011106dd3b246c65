/*
 * Describes picker pages as data and opens them over a form. An entry of the two tables names the
 * page, the parameters in the order in which callers pass them, and the callback under which the
 * selection comes back. The types derive from the parameter text how many arguments an opener
 * takes, and `openPicker` uses the same text at run time to turn the arguments into named extras.
 * Both tables contain names such as `openmCtr001` that lead to different pages, so an entry must
 * be taken from the table of the form's own generation.
 */
import type { Page } from '../../pages/pages'

/** A picker page: its path relative to a form, its parameter names in argument order, and its callback's name. */
export type Opener = readonly [page: string, parameters: string, callback: string]

/**
 * Counts the words of a parameter text by cutting at the first space until none is left.
 * 'selectnum gwid multi' gives 'gwid multi', then 'multi', and so a tuple of three optional
 * elements. The elements are optional because callers may leave out trailing arguments. The count
 * works only on literal texts, which the tables keep through `as const`; for a plain `string` this
 * type would allow a single argument, which is why `OpenerArguments` handles that case first.
 */
type OneForEach<Words> = Words extends `${string} ${infer Rest}`
  ? [unknown?, ...OneForEach<Rest>]
  : [unknown?]

/** No more arguments than an opener has parameters. */
export type OpenerArguments<O extends Opener> = string extends O[1]
  ? readonly unknown[]
  : Readonly<OneForEach<O[1]>>

/** The pickers of the second-generation forms. */
export const newcommonOpeners = {
  openmCtr008: ['qelselect/mCtr008', 'selectnum multi in_dep_station_id', 'mCtr008CallBack'],
  openmCtr018: ['qelselect/mCtr018', 'selectnum multi in_dep_station_id', 'mCtr018CallBack'],
  openmCtr048: ['qelselect/mCtr008KHBF', 'selectnum multi in_dep_station_id unitid', 'mCtr048KHBFCallBack'],
  openmCtr019: ['qelselect/mCtr019', 'selectnum multi in_dep_station_id', 'mCtr019CallBack'],
  openmCtr020: ['qelselect/mCtr020', 'selectnum multi in_dep_station_id', 'mCtr020CallBack'],
  openmfamilysel: ['qelselect/select_family', 'selectnum multi employee_id', 'familyCallBack'],
  openmfamilysel2: ['qelselect/select_family2', 'selectnum multi employee_id', 'familyCallBack2'],
  openmDept: ['qelselect/select_dept', 'selecteddepid selectnum multi', 'mDeptCallBack'],
  opensbjnd: ['qelselect/sbjndSearch', 'selecteddepid selectnum multi', 'mDeptCallBack'],
  // The budget pickers receive the calling field's key in "multi".
  openfeeDept: ['qelselect/select_feedept', 'multi cw_period_id', 'feeDeptCallBack'],
  openfeeKMMX: ['qelselect/select_feekmmx', 'multi cw_budget_id isfeetrip', 'feekmmxCallBack'],
  openfeeKMMX2: ['qelselect/select_feekmmx2', 'multi cw_budget_id isfeetrip', 'feekmmxCallBack'],
  openareaselKMMX: ['qelselect/select_area', 'multi stationid', 'areaselCallBack'],
  openareasel: ['qelselect/select_area2', 'multi stationid', 'areaselCallBack'],
  openkhyhsel: ['qelselect/select_khyh', 'multi stationid', 'khyhCallBack'],
  openmpgxInfo: ['qelselect/mbzdSelect', 'in_makeman_id selectnum', 'mbjhCallBack'],
  openmCtr010: ['qelselect/mCtr010', 'selectnum multi', 'mCtr010CallBack'],
  openflow: ['qelselect/select_flow', 'selectnum multi', 'flowselectCallback'],
  openflow_search: ['qelselect/select_flow_search', 'selectnum multi', 'flowsearchCallback'],
  opnehrrestsel: ['qelselect/select_hrrest', 'selectnum multi', 'selhrrestCallBack'],
  opnekhtzcpsel: ['qelselect/khtzsqcp', 'selectnum', 'mCtr002CallBack'],
  opnesbzysel: ['qelselect/sbzySearch', 'selectnum', 'mSearchsbzyCallBack'],
  openNewEemployeeSel: ['select/newEmployeeSel', 'selectnum', 'EmployeeCallBack'],
  Queryemployee: ['qelselect/Queryemployee', 'selectnum', 'ryxzCallBack'],
  Queryemployee1: ['qelselect/Queryemployee1', 'selectnum', 'ryxz1CallBack'],
  Queryemployeenew: ['qelselect/Queryemployeenew', 'selectnum', 'ryxzCallBack'],
  opentgcpxz: ['qelselect/xs_hd_tgcpxz', 'selectnum multi', 'tgcpxzCallBack'],
  // The display agreement opens this one itself.
  xs_hd_cljwlcp: ['qelselect/xs_hd_cljwlcp', 'selectnum multi', 'tgcpxzCallBack'],
  openmCtr001: ['qelselect/mCtr001', 'selectnum gwid multi', 'mCtr001CallBack'],
  openmCtr021: ['qelselect/mCtr021', 'selectnum gwid multi', 'mCtr001CallBack'],
  openmCtr002: ['qelselect/mCtr002', 'unitid selectnum multi', 'mCtr002CallBack'],
  openmCtr003: ['qelselect/mCtr003', 'selectnum', 'mCtr003CallBack'],
  openmCtr004: ['qelselect/mCtr004', 'selectnum', 'mCtr004CallBack'],
  openmbzdGwInfo: ['qelselect/bkhrgw', 'selectnum', 'mCtr004CallBack'],
  openmCtr005: ['qelselect/mCtr005', 'selectnum multi', 'mCtr005CallBack'],
  openmMyKH: ['qelselect/MyKHSelect', 'selectnum multi', 'mMyKHCallBack'],
  // The visit records open this one themselves.
  MyBFKHSelect: ['qelselect/MyBFKHSelect', 'selectnum multi unitid station', 'mMyBFKHCallBack'],
  openmMyZDSM: ['qelselect/MyZDSMSelect', 'selectnum multi', 'mMyZDSMCallBack'],
  openCurPeriodInfo: ['qelselect/curPeriodInfo', 'selectnum', 'GetCurPubPeriodInfoCallBack'],
  openCurPeriodInfo1: ['qelselect/curPeriodInfo1', 'selectnum', 'GetCurPubPeriodInfoCallBack'],
  openkhPeriodInfo: ['qelselect/khperiodSelect', 'selectnum', 'GetCurPubPeriodInfoCallBack'],
  // In `views`, qelselect/mbzdSelect is a different picker: it lists the measures of goals.
  openmbzdPeriodInfo: ['select/mbzdSelect', 'selectnum', 'GetCurPubPeriodInfoCallBack'],
  openmbpgPeriodInfo: ['qelselect/mbpgSelect', 'in_makeman_id selectnum', 'GetCurPubPeriodInfoCallBack'],
  openmbjhPeriodInfo: ['qelselect/mbjhSelect', 'in_makeman_id selectnum', 'GetCurPubPeriodInfoCallBack'],
} as const satisfies Record<string, Opener>

/** The pickers of the legacy forms. */
export const commonOpeners = {
  openmCtr001: ['select/mCtr001', 'selectnum gwid multi', 'mCtr001CallBack'],
  openmCtr002: ['select/mCtr002', 'unitid selectnum multi', 'mCtr002CallBack'],
  openmCtr004: ['select/mCtr004', 'selectnum', 'mCtr004CallBack'],
  openmCtr007: ['select/mCtr007', 'sp_id ykVcustomerid selectnum', 'mCtr007CallBack'],
  openmCtr008: ['select/mCtr008', 'selectnum multi in_dep_station_id', 'mCtr008CallBack'],
  openmCtr009: ['select/mCtr009', 'selectnum multi in_dep_station_id', 'mCtr009CallBack'],
  openmCtr010: ['select/mCtr010', 'selectnum multi', 'mCtr010CallBack'],
  openmCtr011: ['select/mCtr011', 'selectnum multi', 'mCtr011CallBack'],
  openmCtr018: ['select/mCtr018', 'selectnum multi in_dep_station_id', 'mCtr018CallBack'],
  openmCtr048: ['select/mCtr008KHBF', 'selectnum multi in_dep_station_id unitid', 'mCtr048KHBFCallBack'],
  opentgcpxz: ['select/xs_hd_tgcpxz', 'selectnum multi', 'tgcpxzCallBack'],
  openmFYDept: ['select/fee_select_dept', 'selectedcwprdid selectnum multi', 'mFYDeptCallBack'],
  openmFYKMMX: ['select/fee_select_kmmx', 'cw_budget_id selectnum multi', 'mFYKMMXCallBack'],
  openmDept: ['select/select_dept', 'selecteddepid selectnum multi', 'mDeptCallBack'],
  openmbzdGwInfo: ['select/bkhrgw', 'selectnum', 'mCtr004CallBack'],
  Queryemployee: ['select/Queryemployee', 'selectnum', 'ryxzCallBack'],
  openmMyKH: ['select/MyKHSelect', 'selectnum multi', 'mMyKHCallBack'],
  openmMyZDSM: ['select/MyZDSMSelect', 'selectnum multi', 'mMyZDSMCallBack'],
  openc6Employee: ['select/c6Employee', 'selectnum', 'c6EmployeeCallBack'],
  openmMSPG: ['select/hr_mspgselect', 'selectnum multi', 'mMSPGCallBack'],
  openmMSRY: ['select/hr_msryselect', 'selectnum multi', 'mMSRYCallBack'],
  openmLYGW: ['select/hr_stationselect', 'selectnum multi', 'mLYGWCallBack'],
} as const satisfies Record<string, Opener>

/**
 * Opens a picker over a form, and registers the callback that receives the selection: one row, or `multiple`
 * if the picker allows them.
 */
export function openPicker(
  form: Page,
  [page, parameters, callback]: Opener,
  args: readonly unknown[],
  onPick: (text: string) => unknown,
  { multiple = false } = {},
) {
  // Registered before the page opens, so that the handler is in place when the selection arrives.
  // A form holds one handler per callback name, and some openers share a name: `openmCtr001` and
  // `openmCtr021` of the newer table both use 'mCtr001CallBack', so whichever was opened last
  // receives the selection.
  form.answers[callback] = onPick
  // Names and arguments are matched by position alone, so reordering the words of an entry changes
  // the meaning of existing calls. With 'unitid selectnum multi' and the arguments [12, 1], unitid
  // is 12, selectnum is 1 and multi is undefined. Arguments beyond the last name are ignored. The
  // words must be separated by exactly one space, since a second one would produce an empty name
  // and shift the rest.
  const extras = parameters.split(' ').map((name, index) => [name, args[index]] as const)
  // Drops only undefined, so null, 0, false and an empty text still reach the picker. A caller
  // skips a parameter in the middle by passing undefined in its place.
  const given = Object.fromEntries(extras.filter(([, value]) => value !== undefined))
  // The '../' leaves the form's own folder, so one entry serves forms in different folders.
  // `single` depends on the `multiple` option and not on a parameter called `multi`, which some
  // pickers use for a field's key. When `multiple` is true, the spread of false adds nothing and
  // the key is absent. For example, 'selecteddepid selectnum multi' with [undefined, 1] opens the
  // page with selectnum 1 and single true.
  form.open(`../${page}`, { ...given, ...(!multiple && { single: true }) })
}
