/*
 * Lets the user choose a date range and a status, with one definition serving two folders. The
 * status is kept twice, as text in `seltext` and as a number in the hidden `selvalues`; of the
 * two, the callback gets the number.
 */
import { ignoreLost } from '../../core/api/networkErrors'
import { acceptedRow } from '../../core/api/transport'
import { choice, date, hidden, display, valuesOf } from '../../fields'
import { criteria, type Criteria } from '../engine/criteria'

const taskFilter: Criteria = {
  fields: {
    employeeno: display('工号'),
    employeename: display('姓名'),
    starttime: date('开始日期', { control: 'startpicker', required: '请选日期！' }),
    endtime: date('结束日期', { control: 'endpicker', required: '请选日期！' }),
    seltext: choice('任务状态', {
      control: 'xjlxpicker',
      items: [
        { text: '全部', value: 0 },
        { text: '已结束', value: 1 },
      ],
      storesText: true,
      // Choosing 已结束 stores 1; until a choice is made, `selvalues` keeps 0, the value of 全部.
      toValues: ({ value }) => ({ selvalues: value }),
    }),
    selvalues: hidden(0),
  },
  // The user is only displayed, so a failed lookup is ignored.
  async loadInitial({ api }) {
    const outcome = await ignoreLost(() => api.newauth('getuserinfo_url'))
    const user = acceptedRow(outcome)
    // Undefined would count as a failed load, so a missing user gives an empty object.
    return user ? { employeeno: user.employeeNO, employeename: user.employeeName } : {}
  },
  callback: 'selplaneCallBack',
  toResult: (record) => valuesOf(record, ['starttime', 'endtime', 'selvalues']),
}

/** Filters a plan's tasks by date range and status. */
export default criteria({ qelwdrwjhzj: taskFilter, qelwdrwjhzj3: taskFilter })
