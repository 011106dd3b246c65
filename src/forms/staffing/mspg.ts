import { commonOpeners } from '../../core/navigation/pickerOpeners'
import { textarea, choice, date, legacyForm, hidden, custom, rowPicker, text } from '../engine'
import CandidateLink from './parts/CandidateLink.vue'

/** 面试评估: one interview with a candidate. A hiring request refers to it later. */
export default legacyForm({
  title: '面试评估',
  flow: 'QEL_TESBO_HR_MSPG',
  controller: 'mspg',
  members: { load: 'getdetail', add: 'SaveMainInfo', update: 'UpdateMainInfo' },
  log: 'bdlx_yx_mspg_logBuztype',
  removesFiles: 'Common/DelFile',
  removesAll: true,
  fields: {
    ...rowPicker(
      '面试人员',
      { employee_name: 'employee_name', pub_employee_recuit_id: 'pub_employee_recuit_id' },
      { opener: commonOpeners.openmMSRY, args: () => ['msry', 0] },
      { control: 'msry', required: '请选择面试人员!' },
    ),
    employee_no: hidden(''),
    candidateFile: custom(CandidateLink, undefined, { label: '应聘资料', saved: false }),
    Interview_date: date('面试时间', { control: 'startdatepicker', required: '请选择面试时间!' }),
    Interview_memo: textarea('面试内容', { required: '请填写面试内容!' }),
    employee_idea: textarea('被面试人员反馈意见', { required: '请填写被面试人员反馈意见!' }),
    Interview_jg: choice('面试结果', {
      control: 'jqdatepicker',
      items: [
        { text: '通过', value: '1' },
        { text: '不通过', value: '0' },
      ],
      required: '请选择面试结果!',
    }),
    Interview_status: hidden(''),
    Interview_score: text('面试分数', { required: '请填写面试成绩!' }),
    work_exper: textarea('既往经验', { required: '请选择既往经验!' }),
  },
  pages: {
    Apply: {},
    Examine: { heading: '面试评估审批', approves: true, lock: 'always', omit: ['candidateFile'] },
  },
})
