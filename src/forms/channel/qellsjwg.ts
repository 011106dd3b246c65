import type { Row } from '../../core/api/answers'
import {
  choice,
  headerChecks,
  isEmptyOrZero,
  hiddenKey,
  number,
  recordRows,
  requestForm,
  rowList,
  text,
} from '../engine'
import { requireOffences, hasProduct, offenceList } from './parts/prices'

/** Limit prices for an offer of one box (`yh`) and of any other number (`dh`). Only a price up to its limit is an offence. */
const products = [
  { value: 330, text: '青岫安36s', yh: 28.41, dh: 25.42 },
  { value: 201, text: '青岫安48s', yh: 35.06, dh: 31.37 },
  { value: 379, text: '青岫安60s', yh: 37.91, dh: 33.92 },
  { value: 321, text: '青岫安80s', yh: 53.84, dh: 48.17 },
  { value: 370, text: '澄羽12支', yh: 33.15, dh: 29.66 },
  { value: 375, text: '澄羽18支', yh: 42.75, dh: 38.25 },
  { value: 372, text: '柏霁宁10mg*14s', yh: 38.24, dh: 34.21 },
  { value: 13, text: '柏霁宁20mg*14s', yh: 58.15, dh: 52.03 },
]

const limitOf = ({ cp_id, num }: Row) =>
  products.find(({ value }) => value === Number(cp_id))?.[Number(num) === 1 ? 'yh' : 'dh']

/** One check for each limit, so that its message is shown at the price field. */
const limitChecks = products
  .flatMap(({ yh, dh }) => [yh, dh])
  .map((limit) => {
    const exceeds = (price: unknown, row: Row) => limitOf(row) === limit && Number(price) > limit
    return ['price', `不能大于${limit}`, exceeds] as const
  })

/** B2C平台零售价违规: online shops that undercut the limit prices. It has only rows, no fields. */
export default requestForm({
  title: 'B2C平台零售价违规',
  table: 'oa_xs_lsjwg',
  sets: ['views'],
  fields: {},
  checks: headerChecks,
  lists: {
    xsjgwglist: rowList({
      ...offenceList,
      table: 'oa_xs_lsjwg_dtl',
      fields: {
        cp_name: choice('产品规格', {
          control: 'cppicker',
          initial: '请选择',
          items: products,
          storesText: true,
          toValues: ({ value }) => ({ cp_id: value }),
        }),
        cp_id: hiddenKey(0),
        platform: choice('平台', {
          control: 'ptpicker',
          initial: '请选择',
          items: ['天猫', '京东', '拼多多', '美团（发全国）'],
        }),
        num: number('盒数'),
        price: number('每盒价格', { initial: 0 }),
        shop: text('店铺名称'),
        shoplink: text('店铺链接'),
      },
      checks: [
        hasProduct,
        ['num', '盒数不能为0!', isEmptyOrZero],
        ['price', '价格不能为0!', isEmptyOrZero],
        ...limitChecks,
      ],
      updateChecks: limitChecks,
      store: recordRows({ parent: 'oa_xs_lsjwg_id' }),
    }),
  },
  before: { next: requireOffences },
  countersign: 'next',
  pages: { Apply: {}, Examine: {} },
})
