import { multiply, sumOf } from '../../../core/utils/money'
import {
  textarea,
  hiddenKey,
  number,
  product,
  recordRows,
  rowList,
  display,
  text,
  type Field,
} from '../../engine'
import { requiredChecksOf } from '../../parts/requiredChecks'

/** The row lists of an agreement. A form may override `store`, `actions` or `controls`. */

const store = recordRows({ parent: 'oa_client_qy_id', ordered: true })

export const controlsOf = (name: string) => [`add${name}`, `add${name}concel`, `add${name}save`] as const

const productField = (control: string, { needsProduct = true } = {}) =>
  product(
    '产品规格',
    { cp_jc: 'cp_jc', cp_id: 'cp_id' },
    { control, required: needsProduct ? '产品规格不能为空，请选择!' : undefined },
  )

const requiredInput = (label: string) => ({ required: `${label}不能为空，请录入!` })

/** A figure that is stored as typed. Only one that is calculated with has to be a number. */
const figure = (label: string, required?: string) => text(label, { keyboard: 'decimal', required })
const requiredFigure = (label: string) => figure(label, requiredInput(label).required)
const amount = (label: string) => number(label, requiredInput(label))

/** 库存 (stock): the server creates a row for each product together with the agreement. */
export const stock = rowList({
  title: '库存约定',
  table: 'oa_client_qy_kc',
  fields: {
    cp_jc: display('产品规格'),
    cp_id: hiddenKey(0),
    kc_yd: figure('库存约定'),
  },
  actions: ['update', 'remove'],
  store,
})

/** 库存金额: the agreed stock value. */
export const stockAmounts = (required = '库存约定数量(元)不能为空，请选择!') =>
  rowList({
    title: '库存金额',
    table: 'oa_client_qy_kcje',
    fields: { kcydje: figure('库存约定金额(元)', required) },
    controls: controlsOf('kcje'),
    store,
  })

/** 铺货: the initial stock that a distributor is given. */
export const stocking = rowList({
  title: '铺底货',
  table: 'oa_client_qy_ph',
  fields: { ...productField('cppicker1'), ph_js: requiredFigure('铺底货数量（件）') },
  updateChecks: [
    ['cp_jc', '产品规格不能为空，请录入!'],
    ['ph_js', requiredInput('铺底货数量（件）').required],
  ],
  lockChoicesOnEdit: true,
  controls: controlsOf('ph'),
  store,
})

const discountFields = {
  hk_fs: text('回款方式', { required: '回款方式不能为空，请选择!' }),
  xkhh_num: requiredFigure('先款后货'),
  xszk7_num: requiredFigure('货到7天内付款'),
  xszk30_num: requiredFigure('货到30天内付款'),
}

/** 销售折扣: sales discounts by payment term. */
export const discounts = rowList({
  title: '销售折扣',
  table: 'oa_client_qy_xszk',
  fields: discountFields,
  updateChecks: [['hk_fs', requiredInput('回款方式').required], ...requiredChecksOf(discountFields)],
  controls: controlsOf('xszk'),
  store,
})

const quartersOf = <F extends Field>(field: (label: string) => F) => ({
  jh1: field('1季度进货'),
  jh2: field('2季度进货'),
  jh3: field('3季度进货'),
  jh4: field('4季度进货'),
})

/** The purchases of a year: the sum of its quarters. */
export const yearTotal = display('全年进货', {
  computed: { from: ['jh1', 'jh2', 'jh3', 'jh4'], value: sumOf },
})

const quarters = { ...quartersOf(amount), year_jh: yearTotal }

/** For plans whose total is typed instead of summed. */
export const typedQuarters = { ...quartersOf(requiredFigure), year_jh: figure('全年进货') }

const quarterly = {
  updateChecks: requiredChecksOf(quarters),
  store,
} as const

const planned = {
  ...quarterly,
  title: '进货计划',
  table: 'oa_client_qy_jh',
  lockChoicesOnEdit: true,
  controls: controlsOf('jh'),
}

/** 进货: how much of a product is to be bought in each quarter. The contracts name no unit. */
export const plan = ({ unit = '', needsProduct = true } = {}) =>
  rowList({
    ...planned,
    fields: {
      ...productField('cppicker', { needsProduct }),
      ...(unit && { dw: text('单位', { initial: unit }) }),
      ...quarters,
    },
  })

export const pricedPlan = rowList({
  ...planned,
  fields: {
    ...productField('cppicker', { needsProduct: false }),
    dw: text('单位', { initial: '盒' }),
    ...quarters,
    tj_level: text('推荐层级'),
    dj: number('单价(元)'),
    hj_je: display('金额(元)', { computed: { from: ['year_jh', 'dj'], value: multiply } }),
  },
})

/** 进货金额: the purchase plan in yuan, across all products. */
export const planAmounts = rowList({
  ...quarterly,
  title: '进货额约定',
  table: 'oa_client_qy_jhje',
  fields: quarters,
  controls: controlsOf('jhe'),
})

const recommended = {
  tj_level: text('推荐层级', requiredInput('推荐层级')),
  jl_num: text('店员奖励', requiredInput('店员奖励')),
}

/** 推荐: the level at which shop clerks recommend a product, and their reward. */
export const recommendations = rowList({
  title: '推荐奖励',
  table: 'oa_client_qy_tj',
  fields: { ...productField('cppicker1'), ...recommended },
  updateChecks: requiredChecksOf(recommended),
  lockChoicesOnEdit: true,
  controls: controlsOf('tj'),
  store,
})

/** 价格: the invoice price and the discounted price of each product. */
export const prices = rowList({
  title: '价格',
  table: 'oa_client_qy_jg',
  fields: { ...productField('cppicker3'), kp_dj: figure('开票单价'), zk_j: requiredFigure('折扣价') },
  lockChoicesOnEdit: true,
  controls: controlsOf('gj'),
  store,
})

const rewarded = { jl_num: requiredFigure('折扣价') }

export const rewards = rowList({
  title: '产品奖励',
  table: 'oa_client_qy_xcf',
  fields: { ...productField('cppicker2'), ...rewarded },
  updateChecks: requiredChecksOf(rewarded),
  lockChoicesOnEdit: true,
  controls: controlsOf('jg'),
  store,
})

/** 折扣标准: discount terms as free text. */
export const discountStandards = rowList({
  title: '折扣标准',
  table: 'oa_client_qy_zkjf',
  fields: { ...productField('cppicker1'), zkjf_bz: textarea('折扣标准') },
  lockChoicesOnEdit: true,
  controls: controlsOf('tj'),
  store,
})
