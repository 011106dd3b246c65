import { messageOf } from '../../core/api/answers'
import { ignoreLost } from '../../core/api/networkErrors'
import { functionCall } from '../../core/api/procedures'
import { alert } from '../../platform/dialogs'
import { textarea, date, hiddenKey, requestForm, type Form } from '../engine'
import { newPost, newPostChecks } from './parts/post'

/** Has the server announce the transfer. The default network error would look as if the approval had failed. */
async function announce({ api, record }: Pick<Form, 'api' | 'record'>) {
  const call = functionCall('pro_oa_hr_changestation_message_send', [
    ['in_dep_station_id', 'integer', record.station_id],
    ['in_title', 'varchar', record.flow_title],
    ['in_zgsq_id', 'integer', record.buzPKID],
  ])
  const outcome = await ignoreLost(() => api.newauth('funcnonequery_url', call))
  if (outcome.is === 'refused') await alert(messageOf(outcome.answer))
  if (outcome.is === 'lost') await alert('流程已经办理，但转岗通知可能没有发出')
}

/** 转岗申请: an employee asks to move to another post. */
export default requestForm({
  title: '转岗申请',
  table: 'oa_hr_transstation',
  fields: {
    ...newPost,
    station_id: hiddenKey(0),
    trans_date: date('转岗日期', { control: 'startpicker' }),
    memo: textarea('备注'),
  },
  columns: ['station_id', 'station_name', 'memo', 'trans_dep_id', 'trans_dep_name', 'trans_date'],
  checks: newPostChecks,
  countersign: 'next',
  // The approver is not kept waiting for the announcement.
  async afterNext(form) {
    if (form.flow?.ideas().at(-1)?.actname === '转入岗位上级领导') void announce(form)
  },
  pages: { Apply: {}, Examine: {} },
})
