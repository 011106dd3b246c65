/*
 * Defines the form for asking for an advance: a header with a reason, and lines with an amount, an
 * expense item and its purpose. The header checks need a title and a reason, while the lines are
 * required when the request is sent on, so a header can be saved before it has lines. Deletion
 * uses deleteAtOnce.
 */
import { newcommonOpeners } from '../../core/navigation/pickerOpeners'
import { deleteAtOnce } from '../../workflow/steps'
import { textarea, hidden, number, rowPicker, text } from '../../fields'
import { applicantButtons, requireRows, recordRows, requestForm, rowList } from '../engine'
import { purpose } from '../parts/purpose'

/** 借资申请: an employee asks for money in advance. */
export default requestForm({
  title: '借',
  heading: '借资申请',
  table: 'oa_fee_yj',
  fields: { yj_memo: textarea('申请原因') },
  checks: [
    ['flow_title', '请填写请求标题！'],
    ['yj_memo', '申请原因不能为空，请填写！'],
  ],
  lists: {
    chanplist: rowList({
      title: '借资明细',
      table: 'oa_fee_yj_dtl',
      fields: {
        yj_je: number('借资金额(元)', { initial: 0 }),
        ...rowPicker(
          '费用项目',
          { fyxm: 'km_name', fyxm_id: 'cw_budget_dtl_id' },
          { opener: newcommonOpeners.openfeeKMMX2, args: () => [false, '', ''] },
          { control: 'kmmxselect' },
        ),
        ...purpose,
        memo: text('备注'),
        use_memo: text('明细说明'),
        fee_item: hidden(''),
      },
      lockChoicesOnEdit: true,
      // Everything from recordRows is kept except update, which is wrapped. The undefined comes
      // after the spread so that it replaces the row's own fee_item; new lines still send theirs.
      store(form, list) {
        const rows = recordRows({ parent: 'oa_fee_yj_id' })(form, list)
        // The server keeps this column as it was when the line was added.
        return { ...rows, update: (row) => rows.update({ ...row, fee_item: undefined }) }
      },
    }),
  },
  before: { next: requireRows('chanplist', '请填写请购明细！') },
  onDelete: deleteAtOnce,
  buttons: applicantButtons,
  pages: { Apply: {}, Examine: {} },
})
