import { textarea, department, requestForm } from '../engine'
import { ownReport } from '../parts/ownReport'

const checks = [
  ['suggest_dep_name', '请录入对象部门!'],
  ['suggest_memo', '请填写爱心建议 !'],
] as const

/** 爱心贡献: an employee addresses a suggestion to a department. */
export default requestForm({
  title: '爱心贡献',
  ...ownReport(
    'oa_love',
    {
      suggest_dep_id: 'integer',
      suggest_dep_name: 'varchar',
      suggest_memo: 'varchar',
      question_memo: 'varchar',
    },
    'pro_oa_love_edit1',
  ),
  messages: { saved: 'alert', refused: 'errorMsg' },
  fields: {
    ...department(
      '对象部门',
      { suggest_dep_name: 'dep_name', suggest_dep_id: 'dep_id' },
      { noKey: 0, emptyValues: { suggest_dep_id: '' }, clearControl: 'clear' },
    ),
    suggest_memo: textarea('爱心建议'),
    question_memo: textarea('存在的问题'),
  },
  checks,
  // The save before the next step skips validation, so check here too.
  before: { next: ({ record }) => checks.find(([name]) => !record[name])?.[1] },
  pages: { Apply: {} },
})
