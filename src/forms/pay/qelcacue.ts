import { withNulls, type Row } from '../../core/api/answers'
import { signedInUser } from '../../core/api/baseInfo'
import type { Parameter } from '../../core/api/procedures'
import { rowsFrom } from '../../core/api/queries'
import { showErrors, validationErrors } from '../../fields/checks'
import { choice, group, hidden, hiddenKey, listForm, number, display, type Form } from '../engine'

/** Maps the server's parameters to the input fields. `in_thismont_sell` is the server's spelling. */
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

const parametersOf = (record: Row): Parameter[] => [
  ['in_stationid', 'int', record.in_dep_station_id],
  ...Object.entries(figures).map(([name, field]) => [name, 'int', Number(record[field])] as const),
]

/** The type of the user's post decides which figures count. Returns false if it could not be loaded. */
async function ensureType({ api, record }: Pick<Form, 'api' | 'record'>) {
  if (record.station_type !== -1) return true
  // The server's parameter name has a trailing space.
  const rows = await rowsFrom(api, 'funclistquery_url2', 'getcalcuebonusstationcheck', [
    ['in_stationid ', 'int', record.in_dep_station_id],
  ])
  if (rows?.[0]) record.station_type = Number(rows[0].getcalcuebonusstationcheck ?? -1)
  return !!rows
}

async function calculate(form: Form) {
  const { api, record, formState, definition } = form
  if (!(await ensureType(form))) return
  // A non-numeric figure is sent as null and ignored, so mark it: the results alone would not show that.
  showErrors(formState, validationErrors(definition.fields, [], formState, undefined))
  const sent = parametersOf(record)
  const [row] = (await rowsFrom(api, 'funclistquery_url2', 'getcalcuebonus1', sent)) ?? []
  // Drop the response if the figures have changed since the request.
  if (!row || String(sent) !== String(parametersOf(record))) return
  const answer = withNulls(row)
  for (const [field, column] of Object.entries(results)) record[field] = answer[column] ?? ''
}

const isType = (record: Row, ...types: number[]) => types.includes(Number(record.station_type))
const hasQuarter = (record: Row) => !isType(record, 1, 2, 3, 4)
const hasMonth = (record: Row) => !hasQuarter(record) || record.lxtxt === '月度'
const hasMonthDetails = (record: Row) => isType(record, 1, 3, 4)
const hasQuarterDetails = (record: Row) => isType(record, 6) && record.lxtxt === '季度'

const figure = (label: string, visible: (record: Row) => boolean) => number(label, { initial: 0, visible })

/** Estimates a bonus from typed sales figures. The type of the user's post decides which of them count. */
export default listForm({
  title: '代表奖金计算器',
  sets: ['views'],
  fields: {
    in_dep_station_id: hiddenKey(),
    station_type: hidden(-1),
    gw: display('岗位'),
    lxtxt: choice('计算类型', {
      control: 'lxpicker',
      items: ['月度', '季度'],
      initial: '月度',
      visible: hasQuarter,
    }),
    ...group('月度奖金', {
      syxse: figure('上月销售额', hasMonthDetails),
      sykjxse: figure('上月扣减额', hasMonthDetails),
      byxse: figure('本月销售额', hasMonth),
      bykjxse: figure('本月扣减额', hasMonthDetails),
      syjxse: display('上月实际销售', { visible: hasMonthDetails }),
      byjxse: display('本月实际销售', { visible: hasMonthDetails }),
      tcl: display('提成率', { visible: hasMonth }),
      byjj: display('本月奖金', { visible: hasMonth }),
    }),
    ...group('季度奖金', {
      sntjxse: figure('上年同季销售额', hasQuarter),
      sntjjkxse: figure('上年同季扣减额', hasQuarterDetails),
      bjdxse: figure('本季度销售额', hasQuarter),
      bjdkjxse: figure('本季度扣减额', hasQuarterDetails),
      sntjjxse: display('上年同季实际销售', { visible: hasQuarterDetails }),
      bjdjxse: display('本季度实际销售', { visible: hasQuarterDetails }),
      jdzlxsje: display('季度增量金额', { visible: hasQuarter }),
      jdtcl: display('季度提成率', { visible: hasQuarter }),
      jdzltc: display('季度增量提成', { visible: hasQuarter }),
    }),
  },
  onePage: true,
  async loadInitial({ api }) {
    const user = await signedInUser(api)
    return user && { in_dep_station_id: user.employeeStationID, gw: user.employeeStationName }
  },
  onLoad: calculate,
  actions: (form) => [
    !isType(form.record, 0) && { id: 'saveinfobtn', label: '计算', run: () => calculate(form) },
  ],
  pages: { Apply: {} },
})
