import { rowOf } from '../../core/answers'
import { silently } from '../../core/networkErrors'
import { choice, date, kept, shown, valuesOf } from '../../fields'
import { criteria, type Criteria } from '../engine/criteria'

const taskFilter: Criteria = {
  fields: {
    employeeno: shown('工号'),
    employeename: shown('姓名'),
    starttime: date('开始日期', { control: 'startpicker', missing: '请选日期！' }),
    endtime: date('结束日期', { control: 'endpicker', missing: '请选日期！' }),
    seltext: choice('任务状态', {
      control: 'xjlxpicker',
      rows: [
        { text: '全部', value: 0 },
        { text: '已结束', value: 1 },
      ],
      keepsText: true,
      sets: ({ value }) => ({ selvalues: value }),
    }),
    selvalues: kept(0),
  },
  // The user is only shown, so the page works without him.
  async begins({ office }) {
    const outcome = await silently(() => office.newauth('getuserinfo_url'))
    const user = outcome.is === 'accepted' && rowOf(outcome.answer)
    return user ? { employeeno: user.employeeNO, employeename: user.employeeName } : {}
  },
  callback: 'selplaneCallBack',
  answer: (record) => valuesOf(record, ['starttime', 'endtime', 'selvalues']),
}

/** Which tasks a plan lists: those of some days, all or only the ended ones. */
export default criteria({ qelwdrwjhzj: taskFilter, qelwdrwjhzj3: taskFilter })
