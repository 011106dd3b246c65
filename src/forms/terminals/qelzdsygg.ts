import { newcommonOpeners } from '../../core/pickeropeners'
import { area, date, keptKey, picked, recordRows, requestForm, rowList, text } from '../engine'
import { hintAtClosedRows } from '../parts/closedRows'

const chanplist = rowList({
  title: '变更明细',
  table: 'oa_xs_zdsy_change_dtl',
  fields: {
    terminal_id: keptKey(0),
    terminal_name: picked(
      '终端名称',
      {
        opener: newcommonOpeners.openmCtr048,
        asks: (_, { owner }) => ['zdmc', 0, owner.employeeStationID, ''],
        takes: ([unit]) => ({ terminal_id: unit.unit_id, terminal_name: unit.unit_name }),
      },
      { control: 'zdmc' },
    ),
    old_trade: text('原供货商业'),
    source_trade: text('新供货商业'),
    effect_date: date('生效日期', { control: 'pfrqpicker' }),
  },
  store: recordRows({ parent: 'oa_xs_zdsy_change_id' }),
})

/** From a day on, terminals are to be supplied by another trading company. */
export default requestForm({
  title: '核心变更申请',
  table: 'oa_xs_zdsy_change',
  fields: { change_memo: area('变更说明') },
  lists: { chanplist },
  opened: hintAtClosedRows,
  lock: { untilSaved: true },
  pages: { Apply: {}, 'views/Examine': {} },
})
