import { deleteAtOnce } from '../../workflow/steps'
import { headerChecks, requestForm } from '../engine'
import { hotline } from './parts/fields'

/** 总经理热线: a written report to the general manager. */
export default requestForm({
  title: '总经理热线',
  table: 'oa_zjllx',
  fields: hotline,
  checks: headerChecks,
  pages: { Apply: {}, Examine: { lock: 'ended', onDelete: deleteAtOnce } },
})
