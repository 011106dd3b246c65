import { isAccepted } from '../../core/api/answers'
import { day } from '../../core/utils/dates'
import { alert } from '../../platform/dialogs'
import { controllerRows, date, legacyForm, rowList, text, type Control } from '../engine'
import { headcount, recruit_num, vacancy } from './parts/vacancies'

const arrival = date('到工时间', { control: 'sjpicker' })

/** Rejects a picked date unless it is after the request's date, and keeps the previous value. */
function renderArrival(control: Control) {
  const { formState } = control
  function setValue(name: string, picked: unknown) {
    if (picked && day(picked) <= day(formState.owner.applyTime)) void alert('期望到岗日期必须大于今天!')
    else formState.setValue(name, picked)
  }
  return arrival.render?.({ ...control, formState: { ...formState, setValue } })
}

const yglist = rowList({
  title: '用工明细',
  table: 'oa_hr_yg_dtl',
  fields: {
    ...vacancy,
    yg_reason: text('用工原因'),
    dg_date: { ...arrival, render: renderArrival },
    recruit_num,
  },
  store: controllerRows('ygsq', {
    parent: 'oa_hr_yg_id',
    embedded: 'yglist',
    add: ['SaveDetail'],
    update: ['UpdateDetail'],
    remove: ['DelDetail', ['oa_hr_yg_dtl_id']],
    // A row may be refused by a message alone, beside a flag that says success.
    accepts: (answer) => isAccepted(answer) && !answer.errorMsgTxt,
  }),
  controls: ['addyg', 'ygconcel', 'ygsave'],
})

/** 用工申请 (staffing request) on the legacy server. */
export default legacyForm({
  title: '用工申请',
  flow: 'QEL_TESBO_HR_YGSQ',
  controller: 'ygsq',
  members: { load: 'getdetail', add: 'SaveMainInfo', update: 'UpdateMainInfo' },
  key: 'oa_hr_yg_id',
  log: 'bdlx_yx_ygsq_logBuztype',
  removesFiles: 'Common/DelFile',
  removesAll: true,
  fields: headcount,
  lists: { yglist },
  unsavedMessage: '请先保证基本信息！',
  pages: { Apply: {}, Examine: { heading: '用工申请审批', approves: true, lock: 'always' } },
})
