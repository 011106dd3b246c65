import { area, kept, keptKey, requestForm, shown, terminal, type Fields, type LockRule } from '../../engine'
import { hintAtClosedRows } from '../../parts/closedRows'
import { described, terminalRows, typedTerminal } from '../../parts/terminalRows'

/** All four requests write the same record; only its flow tells what is asked for. */
const request = (title: string, row: Fields, record: LockRule) =>
  requestForm({
    title,
    table: 'oa_hxzd_sq',
    fields: { dep_station_id: keptKey(), dep_station_name: shown('商务代表') },
    lists: { chanplist: terminalRows('oa_hxzd_sq_id', row) },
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
  request(title, typedTerminal(types), 'submitted')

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
