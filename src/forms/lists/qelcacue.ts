/*
 * Sets up a one-page calculator whose results come from the server. When the page begins, the
 * signed-in user's post is put into the record; once it is open, the server is asked for the type
 * of that post and a first calculation runs, which the 计算 button repeats. The post's type and the
 * chosen lxtxt live in the record, and the small predicates read them there to decide which fields
 * appear.
 */
import type { Row } from '../../core/answers'
import { signedInUser } from '../../core/baseinfo'
import type { Parameter } from '../../core/procedures'
import { rowsFrom } from '../../core/queries'
import { mark, objections } from '../../fields/checks'
import { withNulls } from '../../reports/engine/sources'
import { choice, group, kept, keptKey, listForm, number, shown, type Form } from '../engine'

/** The typed figures by the server's parameters, one of which lacks a letter. */
const figures = {
  in_lastmonth_sell: 'syxse',
  in_lastmonth_deductsell: 'sykjxse',
  in_thismont_sell: 'byxse',
  in_thismonth_deductsell: 'bykjxse',
  in_lastyear_sell: 'sntjxse',
  in_lastyear_deductsell: 'sntjjkxse',
  in_thisseason_sell: 'bjdxse',
  in_thisseason_deductsell: 'bjdkjxse',
}

/** The server's column for each result. */
const results = {
  syjxse: 'last_sjxs',
  byjxse: 'sjxs',
  tcl: 'tcl',
  byjj: 'sjje',
  sntjjxse: 'lastyear_sjxs',
  bjdjxse: 'jd_sjxs',
  jdzlxsje: 'jd_je',
  jdtcl: 'jdtcl',
  jdzltc: 'jd_add',
}

/**
 * Builds fresh name, type and value triples from the record as it is now. A typed '1200' in syxse
 * becomes in_lastmonth_sell with 1200, and a blank becomes 0.
 */
const parametersOf = (record: Row): Parameter[] => [
  ['in_stationid', 'int', record.in_dep_station_id],
  ...Object.entries(figures).map(([name, field]) => [name, 'int', Number(record[field])] as const),
]

/**
 * Without a row in the answer the earlier results stay as they are.
 */
async function calculate({ office, record, filling, definition }: Form) {
  // What is no number goes as null and counts for nothing, which the results alone would not show.
  mark(filling, objections(definition.fields, [], filling, undefined))
  // Kept as a snapshot, because the user can go on typing during the request. Compared as strings,
  // two lists match by content, and a NaN matches a NaN: if byxse goes from 1000 to 2000
  // meanwhile, the answer for 1000 is dropped.
  const sent = parametersOf(record)
  const [row] = (await rowsFrom(office, 'funclistquery_url2', 'getcalcuebonus1', sent)) ?? []
  // A late answer must not stand beside other figures than its own.
  if (!row || String(sent) !== String(parametersOf(record))) return
  const answer = withNulls(row)
  // A column that is missing or null blanks its field, so no result of an earlier calculation
  // lingers; a result of 0 is kept.
  for (const [field, column] of Object.entries(results)) record[field] = answer[column] ?? ''
}

const isType = (record: Row, ...types: number[]) => types.includes(Number(record.station_type))
/**
 * Holds for every type outside 1 to 4, so also for the initial -1.
 */
const hasQuarter = (record: Row) => !isType(record, 1, 2, 3, 4)
/**
 * Types 1 to 4 have the monthly part whatever lxtxt says; for the others it depends on the choice,
 * so type 6 loses it on 季度.
 */
const hasMonth = (record: Row) => !hasQuarter(record) || record.lxtxt === '月度'
const hasMonthDetails = (record: Row) => isType(record, 1, 3, 4)
const hasQuarterDetails = (record: Row) => isType(record, 6) && record.lxtxt === '季度'

/**
 * Starting from 0 gives the first calculation numbers to send before anything is typed.
 */
const figure = (label: string, when: (record: Row) => boolean) => number(label, { initial: 0, when })

/** Estimates a bonus from typed sales figures. The type of the user's post decides which of them count. */
export default listForm({
  title: '代表奖金计算器',
  sets: ['views'],
  fields: {
    in_dep_station_id: keptKey(),
    station_type: kept(-1),
    gw: shown('岗位'),
    lxtxt: choice('计算类型', {
      control: 'lxpicker',
      rows: ['月度', '季度'],
      initial: '月度',
      when: hasQuarter,
    }),
    ...group('月度奖金', {
      syxse: figure('上月销售额', hasMonthDetails),
      sykjxse: figure('上月扣减额', hasMonthDetails),
      byxse: figure('本月销售额', hasMonth),
      bykjxse: figure('本月扣减额', hasMonthDetails),
      syjxse: shown('上月实际销售', { when: hasMonthDetails }),
      byjxse: shown('本月实际销售', { when: hasMonthDetails }),
      tcl: shown('提成率', { when: hasMonth }),
      byjj: shown('本月奖金', { when: hasMonth }),
    }),
    ...group('季度奖金', {
      sntjxse: figure('上年同季销售额', hasQuarter),
      sntjjkxse: figure('上年同季扣减额', hasQuarterDetails),
      bjdxse: figure('本季度销售额', hasQuarter),
      bjdkjxse: figure('本季度扣减额', hasQuarterDetails),
      sntjjxse: shown('上年同季实际销售', { when: hasQuarterDetails }),
      bjdjxse: shown('本季度实际销售', { when: hasQuarterDetails }),
      jdzlxsje: shown('季度增量金额', { when: hasQuarter }),
      jdtcl: shown('季度提成率', { when: hasQuarter }),
      jdzltc: shown('季度增量提成', { when: hasQuarter }),
    }),
  },
  onePage: true,
  async begins({ office }) {
    const user = await signedInUser(office)
    return user && { in_dep_station_id: user.employeeStationID, gw: user.employeeStationName }
  },
  async opened(form) {
    const { office, record } = form
    // The server knows the parameter by this name, blank included.
    const checked = await rowsFrom(office, 'funclistquery_url2', 'getcalcuebonusstationcheck', [
      ['in_stationid ', 'int', record.in_dep_station_id],
    ])
    // With no answer the type stays -1 and nothing is calculated.
    if (!checked?.[0]) return
    record.station_type = Number(checked[0].getcalcuebonusstationcheck ?? -1)
    await calculate(form)
  },
  // A post of type 0 gets no button, though the calculation on opening has still run.
  actions: (form) => [
    !isType(form.record, 0) && { id: 'saveinfobtn', label: '计算', run: () => calculate(form) },
  ],
  pages: { Apply: {} },
})
