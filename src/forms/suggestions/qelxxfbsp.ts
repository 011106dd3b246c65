import { requestForm } from '../engine'
import { message } from './parts/fields'

/** 信息发布: the approval of a portal message, which is written elsewhere. */
export default requestForm({
  title: '信息发布',
  table: 'oa_portal_msg',
  key: 'msgid',
  fields: Object.fromEntries(Object.entries(message).map(([name, field]) => [name.toLowerCase(), field])),
  buttons: ['next', 'over', 'back', 'Dis', 'term'],
  lock: { record: 'always', files: 'ended' },
  sets: ['views'],
  pages: { Examine: {} },
})
