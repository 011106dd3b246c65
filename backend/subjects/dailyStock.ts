/*
 * Lets a post report its stock day by day against periods set up beforehand. Saving a day finds or
 * creates its header, then adds a blank row for each product line of the periods that cover the
 * date; later calls fill in the figures. Because existing rows are recognised by the key of their
 * setting line, saving a day again adds only what is lacking. The demo sets up two periods, of
 * which the current one has lines.
 */
import { dayText, inDays } from '../server/dates'
import { serverFunction } from '../server/functions/function'
import { columnsOf, tableRows } from '../server/functions/tables'
import { refuse } from '../server/responses'
import type { Subject } from '../server/subject'
import { select, type Row, type Tables } from '../server/tables'

/**
 * A row that has been prepared but not reported holds null, which stays distinct from a reported
 * 0.
 */
const noFigures = { brjh: null, brdx: null, brkc: null }

/** Gives a day one row for each chain and product of the periods that it lies in, unless it has that row. */
function addRows(tables: Tables, { oa_xs_jxc_id = 0, station_id = 0, up_date }: Row) {
  const rows = tables.rows('oa_xs_jxc_dtl').filter((row) => row.oa_xs_jxc_id === oa_xs_jxc_id)
  // Both ends count: a period still applies on its first and its last day. A day may lie in
  // several periods, and each contributes its lines.
  const periods = tables.select('oa_xs_jxcsz', [
    { FieldName: 'station_id', OP: '=', Value: Number(station_id) },
    { FieldName: 'kssj', OP: '<=', Value: String(up_date) },
    { FieldName: 'jssj', OP: '>=', Value: String(up_date) },
  ])
  for (const setting of tables.rows('oa_xs_jxcsz_dtl')) {
    const period = periods.find(({ oa_xs_jxcsz_id }) => oa_xs_jxcsz_id === setting.oa_xs_jxcsz_id)
    // Skips lines of periods that don't cover the day, and lines that already have a row, whose
    // figures must not be replaced by blanks.
    if (!period || rows.some((row) => row.oa_xs_jxcsz_dtl_id === setting.oa_xs_jxcsz_dtl_id)) continue
    // The period is spread last, so its values win where both rows have a column of the same name.
    // The setting line's key must stay in the selection, because the check above looks for it on
    // the next save.
    const [copied] = select(
      [{ ...setting, ...period }],
      'oa_xs_jxcsz_dtl_id zq kssj jssj lsmc lsmc_id cp_name cp_id sykc bydxlmb hdljjg station_id',
    )
    tables.insert('oa_xs_jxc_dtl', 'oa_xs_jxc_dtl_id', { ...copied, oa_xs_jxc_id, ...noFigures })
  }
}

/** A post's stock periods and its daily stock reports. */
export default {
  functions: {
    /**
     * A post has one header a day: a second save returns the key of the first. It keeps the stored remark if it brings
     * none, since the page can't read a remark and is also saved to see the day's rows.
     */
    pro_oa_xs_jxc_edit: serverFunction(
      { in_oa_xs_jxc_id: 'int', in_bz: 'varchar', in_employee_stationid: 'int', in_up_date: 'varchar' },
      (
        { in_oa_xs_jxc_id, in_bz: bz, in_employee_stationid: station_id, in_up_date: up_date },
        { tables },
      ) => {
        if (!in_oa_xs_jxc_id || !station_id || !up_date) refuse('编号、岗位和上报日期不能为空')
        const headers = tables.rows('oa_xs_jxc')
        // The pair of post and date identifies a header, not the key sent. If key 8 arrives for a
        // day already stored under 5, the stored header is used and 5 is returned.
        const earlier = headers.find((row) => row.station_id === station_id && row.up_date === up_date)
        const header: Row = earlier ?? { oa_xs_jxc_id: in_oa_xs_jxc_id, station_id, up_date, bz }
        if (!earlier) headers.push(header)
        if (bz) header.bz = bz
        // Runs for an existing header too, so products added to a period after the first save
        // still get their rows.
        addRows(tables, header)
        return { out_result: 1, out_id: header.oa_xs_jxc_id }
      },
    ),
    getoaxsjxcdtlinfo: tableRows('oa_xs_jxc_dtl', { in_id: 'int' }, { in_id: ['oa_xs_jxc_id', '='] }),
    pro_oa_xs_jxc_dtl_edit: serverFunction(
      {
        in_oa_xs_jxc_dtl_id: 'int',
        in_oa_xs_jxc_id: 'varchar',
        in_brjh: 'int',
        in_brdx: 'varchar',
        in_brkc: 'varchar',
      },
      (values, { tables }) => {
        const { oa_xs_jxc_dtl_id: key, oa_xs_jxc_id: headerKey, ...figures } = columnsOf(values)
        // The header's key arrives as text here. Taking it from the stored header keeps its
        // original type, which the strict comparison in addRows needs to find the row again.
        const { oa_xs_jxc_id = 0 } = tables.get('oa_xs_jxc', 'oa_xs_jxc_id', headerKey)
        // An existing row gets new figures only; it stays with its header, whatever header key was
        // sent.
        if (key) Object.assign(tables.get('oa_xs_jxc_dtl', 'oa_xs_jxc_dtl_id', key), figures)
        else tables.insert('oa_xs_jxc_dtl', 'oa_xs_jxc_dtl_id', { oa_xs_jxc_id, ...figures })
        return { out_result: 1 }
      },
    ),
  },
  demo({ tables, people }) {
    const station_id = people.find(({ employee_no }) => employee_no === 'A001')?.station_id ?? 0
    const addPeriod = (zq: string, from: number, to: number) =>
      tables.insert('oa_xs_jxcsz', 'oa_xs_jxcsz_id', {
        zq,
        kssj: dayText(inDays(from)),
        jssj: dayText(inDays(to)),
        station_id,
      })
    // This period ends 21 days ago and the next starts 20 days ago, so no day falls into both. It
    // has no lines, and a day within it therefore gets no rows.
    addPeriod('上一档期', -60, -21)
    const { oa_xs_jxcsz_id = 0 } = addPeriod('本档期', -20, 40)
    const { unit_name: lsmc = '', unit_id: lsmc_id = 0 } = tables.get('xs_unit', 'cur_level', '连锁')
    for (const { cp_id = 0, cp_jc: cp_name = '' } of tables.rows('xs_cp').slice(0, 2)) {
      const figures = { sykc: '240', bydxlmb: '600', hdljjg: '150' }
      const row = { oa_xs_jxcsz_id, lsmc, lsmc_id, cp_id, cp_name, ...figures }
      tables.insert('oa_xs_jxcsz_dtl', 'oa_xs_jxcsz_dtl_id', row)
    }
  },
} satisfies Subject
