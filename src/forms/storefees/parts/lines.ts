import { product, text } from '../../engine'

/** Options shared by the product lines of all store fee requests. */

export const productLines = {
  title: '产品明细',
  lockChoicesOnEdit: true,
  controls: ['adddxfa', 'adddxfaconcel', 'adddxfasave'],
} as const

export const productChoice = { control: 'cppicker', required: '产品规格不能为空，请选择!' }

export const lineProduct = product('产品规格', { cp_jc: 'cp_jc', cp_id: 'cp_id' }, productChoice)

/** A quantity or amount that the server stores as text. */
export const figure = (label: string, required?: string) => text(label, { keyboard: 'decimal', required })

export const sales = { ...lineProduct, zx_num: figure('动销量', '动销量不能为空，请录入!') }

export const sponsorship = {
  fee_je2: figure('赞助数量(元)', '赞助数量(元)不能为空，请录入!'),
  fee_je1: figure('其他费用(元)'),
}
