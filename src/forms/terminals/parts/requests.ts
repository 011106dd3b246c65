import {
  area,
  choice,
  kept,
  keptKey,
  product,
  recordRows,
  requestForm,
  rowList,
  shown,
  terminal,
  text,
  type Fields,
  type LockRule,
} from '../../engine'
import { hintAtClosedRows } from '../../parts/closedRows'

/** What a row says about its terminal, however that is named. */
const described = {
  terminal_address: text('终端地址'),
  trade_name: text('进货商业'),
  trade_id: keptKey(0),
  ...product('合作产品', { cp_mc: 'cp_jc', cp_id: 'cp_id' }, { control: 'cppicker' }),
}

/** All four requests write the same record; only its flow tells what is asked for. */
const request = (title: string, row: Fields, record: LockRule) =>
  requestForm({
    title,
    table: 'oa_hxzd_sq',
    fields: { dep_station_id: keptKey(), dep_station_name: shown('商务代表') },
    lists: {
      chanplist: rowList({
        title: '终端明细',
        table: 'oa_hxzd_dtl',
        fields: row,
        store: recordRows({ parent: 'oa_hxzd_sq_id' }),
      }),
    },
    opened: hintAtClosedRows,
    // The rows are the whole request.
    saved: ({ tab }, wasNew) => wasNew && (tab.value = 'chanplist'),
    pages: {
      Apply: { buttons: ['next', 'Dis', 'term', 'Del'], lock: { untilSaved: true } },
      Examine: { lock: record },
      'views/Examine': { lock: { record, rows: 'ended' } },
    },
  })

/** A request for terminals that the firm doesn't know yet, and which are therefore typed. */
export const addition = (title: string, types: readonly string[]) =>
  request(
    title,
    {
      terminal_name: text('终端名称'),
      terminal_id: keptKey(0),
      terminal_lx: choice('终端类型', { rows: types, control: 'lxpicker' }),
      ...described,
      change_memo: area('备注'),
    },
    'submitted',
  )

/** A request to take some of the applicant's terminals off a list. */
export const removal = (title: string) =>
  request(
    title,
    {
      ...terminal(
        '终端名称',
        { terminal_name: 'unit_name', terminal_id: 'unit_id' },
        { control: 'zdmc', noKey: 0 },
      ),
      terminal_lx: kept(''),
      ...described,
      change_memo: area('删除原因'),
    },
    ['ended', 'cameBack'],
  )
