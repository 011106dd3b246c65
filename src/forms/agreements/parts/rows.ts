import { productOf, sumOf } from '../../../core/utils/money'
import {
  textarea,
  hiddenKey,
  number,
  product,
  recordRows,
  rowList,
  display,
  text,
  type Fields,
  type Values,
} from '../../engine'

/** The kinds of rows under an agreement. A form may lay its own `store`, `can` or `controls` over one. */

const store = recordRows({ parent: 'oa_client_qy_id', ordered: true })

export const controlsOf = (name: string) => [`add${name}`, `add${name}concel`, `add${name}save`] as const

const chosen = (control: string, { needsProduct = true } = {}) =>
  product(
    '产品规格',
    { cp_jc: 'cp_jc', cp_id: 'cp_id' },
    { control, required: needsProduct ? '产品规格不能为空，请选择!' : undefined },
  )

const entered = (label: string) => ({ required: `${label}不能为空，请录入!` })
const amount = (label: string) => number(label, entered(label))

/** A row keeps its product, so a change is checked for what is typed alone. */
const filledIn = <F extends Fields>(fields: F) =>
  Object.entries(fields).flatMap(([name, { required }]) =>
    required ? [[name as keyof F & string, required] as const] : [],
  )

/** 库存: the server makes a row for each product together with the agreement. */
export const stock = rowList({
  title: '库存约定',
  table: 'oa_client_qy_kc',
  fields: {
    cp_jc: display('产品规格'),
    cp_id: hiddenKey(0),
    kc_yd: text('库存约定', { keyboard: 'decimal' }),
  },
  actions: ['update', 'remove'],
  store,
})

/** 库存金额 */
export const stockAmounts = (required = '库存约定数量(元)不能为空，请选择!') =>
  rowList({
    title: '库存金额',
    table: 'oa_client_qy_kcje',
    fields: { kcydje: number('库存约定金额(元)', { required }) },
    controls: controlsOf('kcje'),
    store,
  })

/** 铺货: what a distributor is given to begin with. */
export const stocking = rowList({
  title: '铺底货',
  table: 'oa_client_qy_ph',
  fields: { ...chosen('cppicker1'), ph_js: amount('铺底货数量（件）') },
  updateChecks: [
    ['cp_jc', '产品规格不能为空，请录入!'],
    ['ph_js', entered('铺底货数量（件）').required],
  ],
  lockChoicesOnEdit: true,
  controls: controlsOf('ph'),
  store,
})

const discount = (label: string) => text(label, { keyboard: 'decimal', ...entered(label) })

const discountFields = {
  hk_fs: text('回款方式', { required: '回款方式不能为空，请选择!' }),
  xkhh_num: discount('先款后货'),
  xszk7_num: discount('货到7天内付款'),
  xszk30_num: discount('货到30天内付款'),
}

/** 销售折扣, by how soon is paid. */
export const discounts = rowList({
  title: '销售折扣',
  table: 'oa_client_qy_xszk',
  fields: discountFields,
  updateChecks: [['hk_fs', entered('回款方式').required], ...filledIn(discountFields)],
  controls: controlsOf('xszk'),
  store,
})

const quarters = {
  jh1: amount('1季度进货'),
  jh2: amount('2季度进货'),
  jh3: amount('3季度进货'),
  jh4: amount('4季度进货'),
  year_jh: display('全年进货'),
}

function addUpYear(row: Values<typeof quarters>) {
  row.year_jh = sumOf(row.jh1, row.jh2, row.jh3, row.jh4)
}

const quarterly = {
  calculate: addUpYear,
  updateChecks: filledIn(quarters),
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
      ...chosen('cppicker', { needsProduct }),
      ...(unit && { dw: text('单位', { initial: unit }) }),
      ...quarters,
    },
  })

export const pricedPlan = rowList({
  ...planned,
  fields: {
    ...chosen('cppicker', { needsProduct: false }),
    dw: text('单位', { initial: '盒' }),
    ...quarters,
    tj_level: text('推荐层级'),
    dj: number('单价(元)'),
    hj_je: display('金额(元)'),
  },
  calculate(row) {
    addUpYear(row)
    row.hj_je = productOf(row.year_jh, row.dj)
  },
})

/** 进货金额: the same in yuan, whatever the product. */
export const planAmounts = rowList({
  ...quarterly,
  title: '进货额约定',
  table: 'oa_client_qy_jhje',
  fields: quarters,
  controls: controlsOf('jhe'),
})

const recommended = {
  tj_level: text('推荐层级', entered('推荐层级')),
  jl_num: text('店员奖励', entered('店员奖励')),
}

/** 推荐: how warmly the clerks recommend a product, and what they get for it. */
export const recommendations = rowList({
  title: '推荐奖励',
  table: 'oa_client_qy_tj',
  fields: { ...chosen('cppicker1'), ...recommended },
  updateChecks: filledIn(recommended),
  lockChoicesOnEdit: true,
  controls: controlsOf('tj'),
  store,
})

/** 价格 */
export const prices = rowList({
  title: '价格',
  table: 'oa_client_qy_jg',
  fields: { ...chosen('cppicker3'), kp_dj: number('开票单价'), zk_j: amount('折扣价') },
  lockChoicesOnEdit: true,
  controls: controlsOf('gj'),
  store,
})

const rewarded = { jl_num: amount('折扣价') }

export const rewards = rowList({
  title: '产品奖励',
  table: 'oa_client_qy_xcf',
  fields: { ...chosen('cppicker2'), ...rewarded },
  updateChecks: filledIn(rewarded),
  lockChoicesOnEdit: true,
  controls: controlsOf('jg'),
  store,
})

/** 折扣标准, in words. */
export const discountStandards = rowList({
  title: '折扣标准',
  table: 'oa_client_qy_zkjf',
  fields: { ...chosen('cppicker1'), zkjf_bz: textarea('折扣标准') },
  lockChoicesOnEdit: true,
  controls: controlsOf('tj'),
  store,
})
