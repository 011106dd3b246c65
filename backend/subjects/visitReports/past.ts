/*
 * Makes up two weeks of visits, co-visits and photos so that the reports have something to show.
 * Nothing is made until recorded is first called; it then runs addDay for each person and day, and
 * later calls reuse the rows. These go to past_ tables, apart from what users enter, and recorded
 * returns both together. The one shelf picture is drawn while the module loads and serves for all
 * photos.
 */
import { inDays, timeText } from '../../server/dates'
import type { Person } from '../../server/people'
import type { Firm } from '../../server/service'
import type { Row } from '../../server/tables'
import { encodePng } from '../../server/workflow/png'

/** A shelf with three kinds of boxes. */
const pixels = Uint8Array.from({ length: 240 * 180 }, (_, at) => {
  // Pixels run row by row: number 250 lies at x 10, y 1.
  const [x, y] = [at % 240, Math.floor(at / 240)]
  if (y % 60 > 53) return 1
  // The gaps above and between boxes take colour 0, and the boxes 2 to 4. At x 70, y 80 the colour
  // is 2 + (1 + 1) % 3 = 4.
  return y % 60 < 18 || x % 30 < 6 ? 0 : 2 + ((Math.floor(x / 60) + Math.floor(y / 60)) % 3)
})
/**
 * The order of the palette matters, since pixels holds positions in it: background, board, then
 * the three boxes.
 */
const shelf = await encodePng(240, pixels, [
  [244, 241, 234],
  [120, 110, 100],
  [46, 139, 87],
  [220, 90, 60],
  [60, 120, 200],
])

const results = ['补货两件，陈列调到第二层', '店长同意下月参加买赠活动', '完成店员的产品知识培训']
const gps_address = '浙江省杭州市西湖区文三路90号'

function addPhoto({ files }: Firm, key: unknown, form_type: string) {
  // atob gives one character per byte, so each is turned back into its number; a Blob made from
  // the text itself would encode it as UTF-8 and spoil the picture.
  const content = new Blob([Uint8Array.from(atob(shelf), (letter) => letter.charCodeAt(0))], {
    type: 'image/png',
  })
  // The key is stored as text, matching the text key by which the reports look up photos.
  files.keep(content, '陈列.png', { form_id: String(key), form_type, file_clienttype: 2 })
}

const times = (day: number, hour: number) =>
  [timeText(inDays(day, hour, 10)), timeText(inDays(day, hour, 50))] as const

/** A representative's day: the first visit with a gift, the third without its photo, the second with their manager. */
function addDay(firm: Firm, { employee_id, dep_id, station_id, station_name }: Person, day: number) {
  const { tables, people } = firm
  const units = tables.rows('xs_unit').filter((unit) => unit.station_id === station_id)
  const manager = people.find((other) => other.dep_id === dep_id && other.station_lx === '大区经理')
  // Days alternate between two and three visits: employee 7 has 2 + 9 % 2 = 3 two days ago and two
  // yesterday.
  results.slice(0, 2 + ((employee_id - day) % 2)).forEach((visit_result, at) => {
    // The starting unit moves on by three each day, so places vary. Without units the index is NaN
    // and the visit is skipped below.
    const unit_name = units[(at - day * 3) % units.length]?.unit_name
    const [start, end] = times(day, 9 + at * 2)
    // Visits that would end later than now are left out, so at 10:00 today's list has at most the
    // one from 9:10 to 9:50.
    if (!unit_name || end > timeText(new Date())) return
    const visit = tables.insert('past_visit', 'oa_client_visit_id', {
      employee_id,
      unit_name,
      client_name: ['林志远', '何美玲', '马俊峰'][at] ?? '',
      visit_start_time: start,
      visit_end_time: end,
      visit_result,
      client_idea: '希望进货价再低一些',
      market_memo: '竞品本周有满减活动',
      gps_address,
      ...(at === 0 && { lp_name: '健康手册', lp_num: 5, lp_je: 17.5 }),
    })
    // The third visit gets no photo and so counts as not valid in the reports.
    if (at < 2) addPhoto(firm, visit.oa_client_visit_id, '客户拜访')
    // Only the second visit on a two-visit day is accompanied, and only if the department has a
    // manager.
    if (at !== 1 || !manager || (employee_id - day) % 2) return
    const coVisit = tables.insert('past_visit_assist', 'oa_client_visit_assist_id', {
      employee_id: manager.employee_id,
      assist_dep_statioin_memo: station_name,
      visit_kh: unit_name,
      start_date: start,
      end_date: end,
      gr_xx: '非常好',
      ly: '好',
      yy_cl: '待提高',
      kh_gx: '好',
      cp_zs: '非常好',
      sl_jq: '好',
      find_question: '对价格异议的回应不够具体',
      better_way: '下周一起演练两次',
      assist_jg: visit_result,
      gps_address,
    })
    addPhoto(firm, coVisit.oa_client_visit_assist_id, '客户协访')
  })
}

/** The visits or co-visits of the last two weeks, which are made on first read, and those recorded since. */
export function recorded(firm: Firm, kind: 'visit' | 'visit_assist'): Row[] {
  const { tables, people } = firm
  // An empty past_visit table is the sign that the past is still to be made. This has to come
  // before the rows are read below, or the first call would miss them.
  if (!tables.rows('past_visit').length)
    for (let day = -14; day <= 0; day++) for (const person of people) addDay(firm, person, day)
  return [...tables.rows(`past_${kind}`), ...tables.rows(`oa_client_${kind}`)]
}
