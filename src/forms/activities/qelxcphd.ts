import type { Row } from '../../core/api/answers'
import { textarea, isEmpty, number, recordRows, requestForm, rowList, display } from '../engine'
import { fee, feeChecks, launch, lineAmount, meeting, meetingChecks } from './parts/launch'

/** An amount whose price or quantity can't be read is unknown, and limits nothing. */
const withinRequest = [
  'spfy',
  '审批费用不能大于申请费用！',
  (approved: unknown, { sqfy }: Row) => !isEmpty(sqfy) && Number(approved) > Number(sqfy),
] as const

/** 新产品发布会: a meeting at which a new product is launched. */
export default requestForm({
  ...launch,
  title: '新产品发布会',
  table: 'oa_fee_xcphd',
  fields: { ...meeting, hdrs: number('活动人数'), bz: textarea('备注') },
  checks: meetingChecks,
  lists: {
    chanplist: rowList({
      title: '费用明细',
      table: 'oa_fee_xcphd_dtl',
      fields: {
        ...fee,
        sqfy: display('申请费用(元)', { computed: lineAmount }),
        spfy: number('审批费用(元)'),
      },
      checks: [...feeChecks, withinRequest],
      updateChecks: [withinRequest],
      store: recordRows({ parent: 'oa_fee_xcphd_id' }),
    }),
  },
})
