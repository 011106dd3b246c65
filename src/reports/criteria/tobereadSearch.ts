/*
 * Lets the user choose a status and a range of days, which start as 拟稿 and today. The status
 * control stores its text, while its code goes into the hidden `status_id`.
 */
import { today } from '../../core/utils/dates'
import { choice, date, hiddenKey } from '../../fields'
import { criteria } from '../engine/criteria'
import { resultOf } from '../parts/criteria'

/** Filters requests by status and date range. */
export default criteria({
  qelselect: {
    fields: {
      status_name: choice('流程状态', {
        control: 'selstatus',
        initial: '拟稿',
        items: [
          { text: '拟稿', value: '9' },
          { text: '审批中', value: '1' },
          { text: '结束', value: '-1' },
        ],
        storesText: true,
        // Choosing 结束 sets `status_id` to '-1'. The field's initial 9 is the code of 拟稿, so both
        // initial values must change together.
        toValues: ({ value }) => ({ status_id: value }),
      }),
      status_id: hiddenKey(9),
      in_day1: date('开始日期', { control: 'pfrqpicker1', initial: today }),
      in_day2: date('结束日期', { control: 'pfrqpicker2', initial: today }),
    },
    callback: 'statuscallback',
    toResult: resultOf(['status_id', 'status_name', 'in_day1', 'in_day2']),
  },
})
