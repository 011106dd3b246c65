import {
  textarea,
  date,
  group,
  number,
  products,
  recordRows,
  rowList,
  display,
  terminal,
  text,
  type Formula,
} from '../../engine'
import { growthOf, formatRate } from '../../parts/growth'

/** Shared by the store award application and its payout requests. */

/** Who is awarded, and for what. */
export const awarded = (noKey: string | number) => ({
  ...terminal('终端名称', { unit_name: 'unit_name', unit_id: 'unit_id' }, { control: 'zdmc', noKey }),
  ...products('产品规格', { cp_name: 'cp_jc', cp_id: 'cp_id' }, { control: 'cpsel', noKey }),
})

export const awardedChecks = [
  ['unit_name', '请填写终端名称!'],
  ['cp_name', '产品规格不能为空，请选择!'],
] as const

/** A calculated figure, stored unrounded. */
export const calculated = (label: string, unit: string, computed: Formula) =>
  display(label, { computed, format: (value) => formatRate(value, unit) })

/** The fee rows of a record in `table`. */
export const feesOf = (table: string) =>
  rowList({
    title: '费用明细',
    table: `${table}_dtl`,
    fields: { xm: text('项目'), fee: text('费用(元)', { keyboard: 'decimal' }) },
    controls: ['addtj', 'addtjconcel', 'addtjsave'],
    store: recordRows({ parent: `${table}_id`, keyless: true }),
  })

/** The figures of an award activity, submitted once before it and again after it. */
export const activity = {
  ...awarded(0),
  zy_md: number('直营门店数'),
  jm_md: number('加盟门店数'),
  hd_kssj: date('活动开始', { control: 'startdatepicker' }),
  hd_jssj: date('活动结束', { control: 'enddatepicker' }),
  ...group('店教', {
    xxdj: text('店教场次', { keyboard: 'numeric' }),
    dj_kssj: date('店教开始', { control: 'ybstartpicker' }),
    dj_jssj: date('店教结束', { control: 'ybendpicker' }),
  }),
  ...group('动销', {
    sy_dxl: number('上月动销量'),
    mb_dxl: number('目标动销量'),
    zzl: calculated('环比增长率', '%', { from: ['sy_dxl', 'mb_dxl'], value: growthOf }),
  }),
  ...group('奖励', {
    gzz_md: number('高增长门店数'),
    gxs_md: number('高销售门店数'),
    mddxj: number('动销奖(元)'),
    bgmdj: number('标杆奖(元)'),
    jlzc: textarea('动销奖政策'),
  }),
}

export const activityChecks = [
  ['hd_kssj', '开始时间不能为空，请选择!'],
  ['hd_jssj', '结束时间不能为空，请选择!'],
  ['mddxj', '门店动销奖费用不能为空，请填写!'],
  ['bgmdj', '标杆门店奖费用不能为空，请填写!'],
  ['jlzc', '门店动销奖政策不能为空，请填写!'],
] as const

/** Options shared by both forms with these figures, apart from fields and checks. */
export const activityForm = {
  table: 'oa_xs_dxhdxb',
  sets: ['views'],
  columns: [
    'cp_id',
    'cp_name',
    'unit_id',
    'unit_name',
    'zy_md',
    'jm_md',
    'hd_kssj',
    'hd_jssj',
    'xxdj',
    'dj_kssj',
    'dj_jssj',
    'sy_dxl',
    'mb_dxl',
    'zzl',
    'gzz_md',
    'gxs_md',
    'jlzc',
    'mddxj',
    'bgmdj',
  ],
  periods: [
    ['hd_kssj', 'hd_jssj'],
    ['dj_kssj', 'dj_jssj'],
  ],
  lock: { rows: 'submitted', untilSaved: true },
  pages: { Apply: {}, Examine: {} },
} as const
