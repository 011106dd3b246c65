/** The public API for report definitions. Criteria pages take their fields from `src/fields`. */
export { fromFunction, fromTable } from '../../core/api/sources'
export {
  amount,
  clock,
  date,
  flag,
  growth,
  percent,
  quantity,
  ratio,
  time,
  type Column,
  type Columns,
} from './columns'
export { report, reportPage, type OpenReport, type ReportDefinition, type CriteriaLink } from './definition'
export { fromController, withUser, loadUser, type ReportContext, type Source } from './sources'
export { default as Table } from './Table.vue'
