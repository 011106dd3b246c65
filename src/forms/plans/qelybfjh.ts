import type { Row } from '../../core/api/answers'
import { formatDate } from '../../core/utils/dates'
import { functionCall } from '../../core/api/procedures'
import { textarea, month, recordRows, requestForm, rowList, text, type Form } from '../engine'
import { seeding } from '../parts/seeding'

/** A month is stored as its first day. */
const firstDay = ({ jh_date }: Row) => formatDate(String(jh_date), 'yyyy-MM-01')

/** The server makes a row for each day of the month. */
const makeDays = ({ key, record }: Form) =>
  functionCall('pro_oa_sczbfjh', [
    ['in_id', 'integer', key()],
    ['period text', 'text', firstDay(record)],
  ])

/** 月拜访计划: which units a representative will visit on each day of a month. */
export default requestForm({
  title: '月拜访计划',
  table: 'oa_xs_ybfjh',
  fields: { jh_date: month('计划月份', { required: '请填写拜访日期！', control: 'pfrqpicker' }) },
  // Hold a chosen month in the form the server returns it; a loaded one may include a time.
  onChange: ({ record }) => (record.jh_date = firstDay(record)),
  extraColumns: ({ record }) => ({ jh_date: firstDay(record) }),
  ...seeding('chanplist', makeDays, { showsRefusal: false }),
  lists: {
    chanplist: rowList({
      title: '每日计划',
      table: 'oa_xs_ybfjh_dtl',
      fields: {
        day: text('日期'),
        weekday: text('星期'),
        unit: textarea('拜访单位'),
      },
      store: recordRows({ parent: 'oa_xs_ybfjh_id', author: { UseOAuthInfoToSave: false } }),
    }),
  },
  pages: { Apply: {}, Examine: { lock: 'ended' } },
})
