import type { Row } from '../../core/answers'
import { productOf } from '../../core/money'
import { area, number, recordRows, requestForm, rowList, shown } from '../engine'
import { fee, feeChecks, launch, meeting, meetingChecks } from './parts/launch'

const withinRequest = [
  'spfy',
  '审批费用不能大于申请费用！',
  (approved: unknown, { sqfy }: Row) => Number(approved) > Number(sqfy),
] as const

/** 新产品发布会: a meeting at which a new product is launched. */
export default requestForm({
  ...launch,
  title: '新产品发布会',
  table: 'oa_fee_xcphd',
  fields: { ...meeting, hdrs: number('活动人数'), bz: area('备注') },
  checks: meetingChecks,
  lists: {
    chanplist: rowList({
      title: '费用明细',
      table: 'oa_fee_xcphd_dtl',
      fields: { ...fee, sqfy: shown('申请费用(元)'), spfy: number('审批费用(元)') },
      reckon: (line) => (line.sqfy = productOf(line.sl, line.dj)),
      checks: [...feeChecks, withinRequest],
      checksChanges: [withinRequest],
      store: recordRows({ parent: 'oa_fee_xcphd_id' }),
    }),
  },
})
