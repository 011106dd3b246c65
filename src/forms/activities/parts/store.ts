import { choice, date, headerChecks, group, isUnset, hiddenKey, number, display, text } from '../../engine'
import { formatRate, growthRate } from '../../parts/growth'
import { costLines, djcheck, requireCosts, isNamed, seedsCosts, type LineCheck } from './costs'

/** Shared by the applications for an in-store brand activity and their write-offs (核销). */

interface Brand {
  products: readonly string[]
  /** Whether cost lines are required before submitting. */
  needsCosts: boolean
}

export const trialDrink: Brand = { products: ['澄羽10ml*18支', '澄羽10ml*12支'], needsCosts: true }
export const hpTest: Brand = { products: ['柏霁宁20mg*14s', '柏霁宁10mg*14s'], needsCosts: true }
export const snoring: Brand = { products: ['黛禾止鼾胶囊120s', '黛禾止鼾胶囊36s'], needsCosts: false }

/** A figure that is stored as it is typed, such as "约300盒". */
export const figure = (label: string) => text(label, { keyboard: 'decimal' })

/** The growth from one figure to another. Without both it stays; one that was left empty can come back as 0. */
export const growth = (before: string, target: string) =>
  display('增长率(%)', {
    format: (rate) => formatRate(rate),
    computed: {
      from: [before, target],
      value: (last, now) => (isUnset(last) || isUnset(now) ? undefined : growthRate(last, now)),
    },
  })

const storeFields = ({ products }: Brand) => ({
  zdmc: text('门店名称'),
  zdmc_id: hiddenKey(),
  mddz: text('门店地址'),
  hdrq: date('活动日期', { control: 'monthdatepicker' }),
  hdjsrq: text('结束日期', { placeholder: '如：2025-05-07' }),
  hdcp: choice('产品名称', { items: products, control: 'cppicker' }),
  hdcp_id: hiddenKey(),
  dzmc: text('店长姓名'),
  sjh: text('手机号', { keyboard: 'tel' }),
  ...group('门店数据', {
    mdsl: figure('门店数量'),
    yye: figure('日营业额'),
    qrdxl: number('活动前日均动销量'),
    mbdxl: number('活动日目标动销量'),
    zzl: growth('qrdxl', 'mbdxl'),
    mdkc: figure('活动门店库存量'),
    bhsl: figure('活动门店备货数量'),
  }),
})

const storeActivity = (table: string, brand: Brand, lineChecks: readonly LineCheck[] = []) => ({
  table,
  sets: ['views'],
  fields: storeFields(brand),
  lists: { xsjgwglist: costLines(table, lineChecks) },
  ...seedsCosts,
  before: { next: brand.needsCosts ? requireCosts : [] },
  lock: { files: 'never' } as const,
  pages: { Apply: {}, Examine: {} },
})

const activityChecks = [
  ...headerChecks,
  ['zdmc', '请填写门店名称!'],
  ['hdrq', '请填写活动日期!'],
  ['hdcp', '请填写产品名称!'],
] as const

const salesChecks = [
  ['qrdxl', '请填写活动前日均动销量!', isUnset],
  ['mbdxl', '请填写活动日目标动销量!', isUnset],
] as const

export const application = (table: string, brand: Brand, lineChecks?: readonly LineCheck[]) => ({
  ...storeActivity(table, brand, lineChecks),
  checks: [
    ...activityChecks,
    ['dzmc', '请填写店长姓名!'],
    ['sjh', '请填写手机号!'],
    ['yye', '请填写日营业额!', isUnset],
    ...salesChecks,
    ['mdkc', '请填写活动门店库存量!', isUnset],
    ['bhsl', '请填写终活动门店备货数量!', isUnset],
  ] as const,
})

export const writeOff = (table: string, brand: Brand, lineChecks?: readonly LineCheck[]) => ({
  ...storeActivity(table, brand, lineChecks),
  checks: [...activityChecks, ...salesChecks] as const,
})

/** For pages whose lines are read-only once the request is submitted. */
export const linesLocked = { lock: { rows: 'submitted', files: 'never' } } as const

const priceNotice = [
  '1、按活动实际使用进行核销。',
  '2、澄羽试饮样品按“折后供终端价”购买并核销，其中澄羽12支：16.50元/盒；澄羽18支（省外）18.06元/盒；澄羽18支（浙江区域线）19.00元/盒，澄羽18支（浙江KA线）17.71元/盒。请勿填写错误！',
].join('\n')

/** A trial-drink write-off also has an activity type, and its prices are capped. */
export function trialWriteOff(table: string) {
  const form = writeOff(table, trialDrink, [(line, { record }) => djcheck(line, record.hdcp), isNamed])
  const fields = {
    hdlx: choice('活动类型', { items: ['“春风满巷”试饮活动', '群峰联动大型试饮活动'], control: 'hdpicker' }),
    ...form.fields,
    zysx: display('注意事项', { initial: priceNotice, saved: false, group: '核销说明' }),
  }
  return { ...form, fields }
}
