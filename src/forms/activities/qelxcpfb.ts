import { multiply, divide } from '../../core/utils/money'
import {
  textarea,
  date,
  group,
  isUnset,
  hiddenKey,
  number,
  recordRows,
  requestForm,
  rowList,
  display,
  text,
} from '../engine'
import { formatRate } from '../parts/growth'
import { fee, feeChecks, launch, lineAmount, meeting, meetingChecks } from './parts/launch'

/** The attendance in percent: 0 if nobody was expected. */
const attendance = (expected: unknown, present: unknown) => divide(multiply(present, 100), expected) ?? 0

/** 新产品发布核销: the write-off of a launch meeting. */
export default requestForm({
  ...launch,
  title: '新产品发布核销',
  table: 'oa_fee_xcpfb',
  fields: {
    hxr: text('核销人'),
    hxr_id: hiddenKey(),
    hxsj: date('核销时间', { control: 'hxsjdatepicker' }),
    ...group('活动情况', {
      ...meeting,
      sqzrs: number('申请总人数', { initial: 0 }),
      sdzrs: number('实到总人数', { initial: 0 }),
      dhl: display('到会率(%)', {
        // The rate is saved unrounded.
        format: (rate) => formatRate(rate),
        computed: { from: ['sqzrs', 'sdzrs'], value: attendance },
      }),
      hdmddc: textarea('活动目的达成'),
    }),
  },
  checks: [...meetingChecks, ['sqzrs', '请填写申请总人数', isUnset], ['sdzrs', '请填写实到总人数', isUnset]],
  lists: {
    chanplist: rowList({
      title: '费用明细',
      table: 'oa_fee_xcpfb_dtl',
      fields: { ...fee, je: display('金额(元)', { computed: lineAmount }), bz: textarea('备注') },
      checks: feeChecks,
      store: recordRows({ parent: 'oa_fee_xcpfb_id' }),
    }),
  },
})
