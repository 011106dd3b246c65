/** The public API for form definitions. */
export * from '../../fields'
export { rowList, type RowOwner, type RowStore } from '../../rows/rowList'
export { controllerRows, listRows, procedureRows, recordRows } from '../../rows/stores'
export type { FollowUp, Section } from './definition'
export { applicantButtons } from './flow'
export { legacyForm, takeUsersPosts } from './legacyRequest'
export { injectForm, type Form } from './form'
export {
  blocked,
  headerChecks,
  legacyHeaderChecks,
  legacyHeaderChecksInNewWords,
  requireFiles,
  requireRows,
  checkRows,
} from './guards'
export { listForm } from './list'
export type { LockRule } from './lock'
export { recordForm } from './record'
export { requestForm } from './request'
export { byController, byProcedure, inTable } from './recordApi'
export { recordActions } from './recordActions'
