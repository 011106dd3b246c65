/*
 * Builds the request that moves terminals to a new supplier: a header with one explanation, and
 * rows stored under the header's `oa_xs_zdsy_change_id`. `untilSaved` holds the rows back until
 * the header is saved.
 */
import { newcommonOpeners } from '../../core/navigation/pickerOpeners'
import { textarea, date, hiddenKey, picker, recordRows, requestForm, rowList, text } from '../engine'

const chanplist = rowList({
  title: '变更明细',
  table: 'oa_xs_zdsy_change_dtl',
  fields: {
    terminal_id: hiddenKey(0),
    terminal_name: picker(
      '终端名称',
      {
        opener: newcommonOpeners.openmCtr048,
        args: (_, { owner }) => ['zdmc', 0, owner.employeeStationID, ''],
        // Key and name are set together from the one picked unit, so they can't drift apart.
        toValues: ([unit]) => ({ terminal_id: unit.unit_id, terminal_name: unit.unit_name }),
      },
      { control: 'zdmc' },
    ),
    old_trade: text('原供货商业'),
    source_trade: text('新供货商业'),
    effect_date: date('生效日期', { control: 'pfrqpicker' }),
  },
  store: recordRows({ parent: 'oa_xs_zdsy_change_id' }),
})

/** A request to switch terminals to another supplier from a given date. */
export default requestForm({
  title: '核心变更申请',
  table: 'oa_xs_zdsy_change',
  fields: { change_memo: textarea('变更说明') },
  lists: { chanplist },
  lock: { untilSaved: true },
  pages: { Apply: {}, 'views/Examine': {} },
})
