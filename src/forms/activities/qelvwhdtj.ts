/*
 * Defines the daily report whose rows belong to one station and one day, with a page for a single
 * store row and a page for many chain rows. The chosen day in `record.datetime` drives everything:
 * it selects the rows to load and is stamped on the rows that are saved. Opening the page starts
 * fetching the earliest permitted day into a resource kept per page. Until that day is known,
 * `onChange` puts the date back to today, waits for the resource and only then accepts or rejects
 * the choice.
 */
import { outParameters, type Row } from '../../core/api/answers'
import { day, today } from '../../core/utils/dates'
import { answerOrAlert } from '../../core/api/apiClient'
import { rawType } from '../../core/api/procedures'
import { callProcedure, rowsFrom } from '../../core/api/queries'
import { useResource, type Resource } from '../../core/async/resource'
import { reportLost } from '../../core/api/transport'
import { textOf } from '../../core/utils/values'
import type { Page } from '../../pages/pages'
import { during, toast } from '../../platform/dialogs'
import {
  choice,
  date,
  hidden,
  hiddenKey,
  listForm,
  number,
  recordRows,
  rowList,
  display,
  text,
} from '../engine'
import type { Form, RowOwner } from '../engine'
import { formatRate, growthRate } from '../parts/growth'

/** The average daily sell-through in boxes, before the activity and on its day. */
const sellThrough = (before: string, onTheDay: string) => ({
  zrr: display('责任人'),
  hdrq: hidden(''),
  hdqrj: number(before),
  hddrj: number(onTheDay),
  zzl: display('增长率', {
    format: (rate) => formatRate(rate, '%'),
    computed: { from: ['hdqrj', 'hddrj'], value: growthRate },
  }),
  station_id: hiddenKey(),
})

/**
 * Reading and stamping must use the same station and day, or a saved row would not be found again
 * when its day is loaded.
 */
const ofTheDay = {
  store: recordRows({
    where: ({ record }) => [
      ['station_id', '=', record.employeeStationID, 'int'],
      ['hdrq', '=', record.datetime, rawType('vachar')],
    ],
  }),
  calculate(row: Row, { record }: RowOwner) {
    row.zrr = record.employeeName
    row.hdrq = record.datetime
    row.station_id = record.employeeStationID
  },
}

/**
 * Gives false while the list is empty or absent, and the message from the first row on. It guards
 * both the start of adding and the check of the row.
 */
const onlyOne = (rows: readonly Row[] = []) => rows.length > 0 && '只允许有一条内容'

const stores = rowList({
  ...ofTheDay,
  title: '门店',
  table: 'oa_xs_vwcfmx',
  fields: {
    mdmc: text('门店名称'),
    mdsl: number('门店数量', { initial: 0 }),
    ...sellThrough('活动前日均总动销(盒)', '活动当日总动销(盒)'),
  },
  beforeAdd: onlyOne,
  checks: [
    ['mdmc', '请填写门店名称'],
    ['hdqrj', '请填写活动前门店日均总动销(盒)'],
    ['hddrj', '请填写活动当日门店日均总动销(盒)'],
    (_, { lists }) => onlyOne(lists.chanplist?.items.value),
  ],
})

/** An edited row may keep its own chain. */
const oncePerChain = ({ mdmc }: Row, { lists: { chanplist } }: RowOwner) =>
  mdmc !== chanplist?.editing.value?.before.mdmc &&
  chanplist?.items.value.some((other) => other.mdmc === mdmc) &&
  '同一个连锁一天只有一条！'

/**
 * A day takes many chains, but each name once. `oncePerChain` stands in both check lists, so
 * renaming a row to a chain already listed is refused too.
 */
const chains = rowList({
  ...ofTheDay,
  title: '连锁',
  table: 'oa_xs_lsdxsyhd',
  fields: {
    mdmc: choice('连锁名称', {
      control: 'lspicker',
      storesText: true,
      async items({ api, owner }) {
        const units = await rowsFrom(api, 'funclistquery_url', 'getunitbystation', [
          ['in_station_id', 'int', owner.employeeStationID],
          ['in_flag', 'varchar', ''],
        ])
        // Without an answer the picker is simply empty.
        return (units ?? []).map((unit) => ({ text: textOf(unit.unit_name), value: textOf(unit.unit_id) }))
      },
    }),
    mdsl: text('活动门店数量', { keyboard: 'numeric' }),
    ...sellThrough('活动前日均总动销(盒)', '活动当日平均动销(盒)'),
    mdid: hidden(''),
  },
  // Never rejects, but makes adding wait for the day's rows, which the duplicate check needs.
  beforeAdd: () => false,
  checks: [
    ['mdmc', '请填写连锁名称'],
    ['mdsl', '请填写活动门店数量'],
    ['hdqrj', '活动前活动门店日均总动销(盒)'],
    ['hddrj', '活动当日活动门店平均动销(盒)'],
    oncePerChain,
  ],
  updateChecks: [oncePerChain],
})

/** Fetches the earliest day that can be chosen. */
async function fetchEarliestDay({ api, record }: Pick<Form, 'api' | 'record'>) {
  const outcome = await callProcedure(api, 'getoastartdateinfo', [
    ['in_flag', 'varchar', ''],
    ['in_dep_id', 'int', record.employeeDeptID],
  ])
  const answer = await answerOrAlert(outcome)
  if (!answer) return
  const earliest = day(outParameters(answer).rq)
  // An answer without a readable day is reported like a lost one, and leaves `bgdate` unset so
  // that the limit still counts as unknown.
  if (!earliest) return void reportLost({ is: 'lost', status: 200 })
  // Besides limiting the date field, this tells `onChange` that it need not wait any more.
  record.bgdate = earliest
  return [earliest]
}

/**
 * Keyed weakly by page, so an entry does not keep a closed page in memory.
 */
const earliestDays = new WeakMap<Page, Resource<string>>()

/** The daily results of trial-drink activities: of one store, or of any number of chains. */
export default listForm({
  title: '门店试饮活动日报',
  sets: ['views'],
  fields: {
    datetime: date('活动日期', {
      control: 'startpicker',
      initial: today,
      min: ({ bgdate }) => String(bgdate),
      max: today,
    }),
    bgdate: hidden(''),
  },
  lists: { chanplist: stores },
  onePage: true,
  async onChange({ page, record }) {
    // The phone's date dialog can clear the day.
    const chosen = (record.datetime ||= today())
    if (record.bgdate || chosen === today()) return
    // While the earliest day is unknown, only today is sure to be allowed.
    record.datetime = today()
    // Waits for a request under way or repeats one that failed. If the day stays unknown, the date
    // remains today.
    if (!(await during('', async () => earliestDays.get(page)?.ensureLoaded()))) return
    // The earliest day itself is allowed: with 2027-01-02 as the limit, 2027-01-01 brings the
    // toast and leaves today, while 2027-01-02 is taken. Comparing as text works because the days
    // are written year first with fixed widths.
    if (chosen < record.bgdate) toast(`最早只能选择 ${record.bgdate}`)
    else record.datetime = chosen
  },
  onLoad(form) {
    // Not awaited, so a slow answer does not hold up the page; `onChange` finds the same resource
    // through the map.
    const earliest = useResource(() => fetchEarliestDay(form))
    earliestDays.set(form.page, earliest)
    void earliest.load()
  },
  pages: { Apply: {}, Examine: { title: '连锁试饮活动日报', lists: { chanplist: chains } } },
})
