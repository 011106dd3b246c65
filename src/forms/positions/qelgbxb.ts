/*
 * Defines the nomination form, in which picking the employee fills department, post and the
 * `background` columns in one go. The work history depends on the picked name and is shown but not
 * saved.
 */
import { newcommonOpeners } from '../../core/navigation/pickerOpeners'
import { applicantButtons, textarea, date, group, custom, requestForm, display, text } from '../engine'
import { employeeColumns, employeeFields } from './parts/employee'
import WorkHistory from './parts/WorkHistory.vue'

/**
 * These names serve as columns of the picked row, as field names and as saved columns, so a
 * renamed one has to change in all three places.
 */
const background = ['join_date', 'borth_date', 'edu_level', 'specialty', 'school'] as const

/** 干部选拔提名: an employee is put forward for a leading post. */
export default requestForm({
  title: '干部选拔提名',
  table: 'oa_hr_nomination',
  fields: {
    ...employeeFields('tb', '提名人员', {
      opener: newcommonOpeners.Queryemployeenew,
      copiesCode: true,
      copies: background,
    }),
    join_date: date('入职日期', { control: 'rssjpicker' }),
    borth_date: date('出生日期', { control: 'csrqpicker' }),
    edu_level: display('学历'),
    specialty: display('专业'),
    school: display('毕业院校'),
    rsjllist: custom(WorkHistory, '', {
      group: '工作经历',
      saved: false,
      // Without a nominee there is nobody whose history could be looked up, so the section waits
      // for a name.
      visible: ({ tb_employee_name }) => !!tb_employee_name,
    }),
    ...group('提名意见', {
      tmgw: text('提名岗位'),
      previousonem: textarea('前三个季度考评结果'),
      sanction: textarea('奖惩情况'),
      introduce: textarea('推荐理由'),
    }),
  },
  columns: [...employeeColumns('tb'), 'sanction', 'introduce', ...background, 'tmgw', 'previousonem'],
  checks: [
    ['tmgw', '请录入提名岗位!'],
    ['previousonem', '请录入前三个季度考评结果!'],
    ['sanction', '请录入要求奖惩情况!'],
    ['introduce', '请录入要求推荐理由!'],
    ['tb_employee_name', '请录入提名人员姓名!'],
  ],
  pages: { Apply: { buttons: applicantButtons }, Examine: { lock: 'ended' } },
})
