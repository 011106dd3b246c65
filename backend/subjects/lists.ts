import type { Subject } from '../subject'

/** Figures that are entered as plain rows, without a flow. */
export default {
  demo({ tables, people }) {
    const station_id = people.find(({ employee_no }) => employee_no === 'A001')?.station_id ?? 0
    for (const period of [
      { zq: '秋季档', kssj: '2026-09-01', jssj: '2026-11-30' },
      { zq: '冬季档', kssj: '2026-12-01', jssj: '2027-02-28' },
    ]) {
      tables.insert('oa_xs_jxcsz', 'oa_xs_jxcsz_id', { ...period, station_id })
    }
  },
} satisfies Subject
