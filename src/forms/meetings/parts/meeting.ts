import type { Row } from '../../../core/api/answers'
import { day, today } from '../../../core/utils/dates'
import { newcommonOpeners } from '../../../core/navigation/pickerOpeners'
import { textOf } from '../../../core/utils/values'
import { alert } from '../../../platform/dialogs'
import {
  choice,
  requireFiles,
  hidden,
  picker,
  requestForm,
  text,
  time,
  type Fields,
  type Form,
} from '../../engine'
import type { FormDefinition } from '../../engine/definition'
import type { FlowOptions } from '../../engine/flow'
import { submitted } from '../../engine/lock'
import { hasEnded } from '../../../workflow/model'
import { meetingDate } from './meetingDate'

const nobody = '无未请假人员'

/** Appends entries, each followed by a comma. The first one replaces the placeholder. */
const appended = (list: unknown, placeholder: string, rows: readonly Row[], column: string) =>
  (textOf(list) === placeholder ? '' : textOf(list)) + rows.map((row) => `${textOf(row[column])},`).join('')

/** People absent without leave. Each pick adds to the earlier ones. */
const absentees = {
  no_man: picker(
    '未请假人员',
    {
      opener: newcommonOpeners.Queryemployee,
      args: () => ['ryxm'],
      multiple: true,
      toValues: (rows, { no_man, no_man_id }) => ({
        no_man: appended(no_man, nobody, rows, 'employee_name'),
        no_man_id: appended(no_man_id, '0', rows, 'employee_id'),
      }),
    },
    { control: 'ryxm', emptyValues: { no_man_id: '' }, clearControl: 'clear' },
  ),
  no_man_id: hidden('0'),
}

const label = '结束'

/** A record created on this page can be ended whatever status the server reports. */
function endBlockedReason({ isNew, page, flow }: Form) {
  const status = flow?.status() ?? ''
  if (isNew.value) return '请保存后再结束！'
  const isBlocked = page.extras.flow_instanceid ? submitted({ status }) : hasEnded(status)
  return isBlocked && '流程已经结束！'
}

/** Only a running request has a next step; otherwise this button takes its place and tells the organiser why. */
function blockedEndButton(form: Form) {
  const { flow } = form
  const needsNone = flow?.isReader?.() || flow?.steps().some(({ id }) => id === 'nextbtn')
  const reason = !needsNone && endBlockedReason(form)
  return [!!reason && { id: 'nextbtn', label, run: () => alert(reason) }]
}

interface Meeting extends Pick<FormDefinition, 'onChange'>, Pick<FlowOptions, 'buttons'> {
  fields: Fields
  /** The values saved for fields that were left empty. */
  defaults?: Row
}

/** The record of a meeting: its organiser saves it, adds photos and ends it, with no approver. */
export const meetingRecord = (kind: string, { fields, defaults, ...options }: Meeting) =>
  requestForm({
    title: `${kind}记录`,
    table: 'oa_meet_record',
    fields: { meet_lx: hidden(kind), ...fields, ...absentees } as Fields,
    columns: [
      'meet_period_id',
      'meet_period_name',
      'meet_lx',
      'meet_date',
      'meet_address',
      'meet_fs',
      'no_man',
      'no_man_id',
      'meet_time',
      'meet_status',
    ],
    extraColumns: ({ isNew }) => (isNew.value ? { approvestatus: 0 } : {}),
    next: { to: 'applicant', label },
    actions: blockedEndButton,
    beforeSave({ record }) {
      for (const [name, value] of Object.entries({ no_man: nobody, ...defaults })) record[name] ||= value
    },
    before: { next: [endBlockedReason, requireFiles('请上传照片！')] },
    // Fields and photos can be corrected on the day of filing, and past midnight on the page that has saved them.
    lock: (state) => submitted(state) && !state.wasSaved && day(state.record.applyTime) < today(),
    ...options,
    pages: { Apply: {}, Examine: {} },
  })

/** A morning, weekly or evening meeting. An optional place that is left empty is saved as 无. */
export const routineMeeting = (kind: string, { isPlaceOptional = false } = {}) =>
  meetingRecord(kind, {
    fields: {
      meet_fs: choice('会议方式', {
        items: ['集中式面对面', '视频'],
        control: 'fspicker',
        required: '请填写会议方式',
      }),
      meet_address: text('会议地点', isPlaceOptional ? {} : { initial: '无', required: '请填写会议地点' }),
      meet_date: meetingDate('召开日期', {
        initial: () => new Date().toISOString(),
        required: '请填写召开日期',
      }),
      meet_time: time('召开时间', { required: '请填写召开时间' }),
      meet_period_id: hidden(0),
      meet_period_name: hidden('无'),
      meet_status: hidden(2),
    },
    defaults: { meet_address: '无' },
    buttons: ['Del'],
  })
