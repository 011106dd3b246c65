import { headerChecks, requestForm } from '../engine'
import { suggestion } from './parts/fields'

/** 建议提报表: an employee reports a problem or an opportunity, with a suggestion. */
export default requestForm({
  title: '建议提报表',
  table: 'oa_suggest',
  fields: suggestion,
  checks: headerChecks,
  pages: { Apply: {}, Examine: { lock: { record: 'ended', files: ['ended', 'cameBack'] } } },
})
