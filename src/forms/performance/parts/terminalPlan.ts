import { requireFiles, requestForm, type Fields } from '../../engine'
import { terminalRows } from '../../parts/terminalRows'
import { titleByPeriod } from './period'

/** A plan that lists terminals and needs an attachment to be submitted. */
export const terminalPlan = (title: string, table: string, fields: Fields) =>
  requestForm({
    title,
    table,
    sets: ['views'],
    fields,
    lists: { chanplist: terminalRows(`${table}_id`) },
    onChange: titleByPeriod,
    unsavedMessage: '请先保存基本信息！',
    before: { next: requireFiles('请上传附件后，转下步！') },
    pages: { Apply: { lock: { untilSaved: true } }, Examine: { lock: 'ended' } },
  })
