import {
  applicantButtons,
  textarea,
  hidden,
  hiddenKey,
  requestForm,
  display,
  terminal,
  type Fields,
  type LockRule,
} from '../../engine'
import { described, terminalRows, typedTerminal } from '../../parts/terminalRows'

/** All four requests share one table and differ only in their flow. */
const request = (title: string, row: Fields, record: LockRule) =>
  requestForm({
    title,
    table: 'oa_hxzd_sq',
    fields: { dep_station_id: hiddenKey(), dep_station_name: display('商务代表') },
    lists: { chanplist: terminalRows('oa_hxzd_sq_id', row) },
    // The rows are the whole request.
    onSaved: ({ tab }, wasNew) => wasNew && (tab.value = 'chanplist'),
    pages: {
      Apply: { buttons: applicantButtons, lock: { untilSaved: true } },
      Examine: { lock: record },
      'views/Examine': { lock: { record, rows: 'ended' } },
    },
  })

/** A request to add terminals that are not in the system yet, so they are typed instead of picked. */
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
      terminal_lx: hidden(''),
      ...described,
      change_memo: textarea('删除原因'),
    },
    ['ended', 'cameBack'],
  )
