import { headerChecks, hidden, number, product, recordRows, rowList, text, type Fields } from '../../engine'
import {
  activityDates,
  chainType,
  datesRequired,
  dealer,
  dealerRequired,
  feeOwner,
  invoiceRequired,
  ownerAndTypeRequired,
  shop,
  shopRequired,
} from './fields'
import { lineProduct, productLines } from './lines'

/** Shared by the request for a discount in gift medicine and its cash-out. */

export const giftFields = {
  ...shop(),
  ...activityDates,
  ...dealer(),
  ...feeOwner,
  unit_lx: chainType(['连锁', '单店', '经销商', '分销商']),
}

export const giftRequest = {
  sets: ['views'],
  checks: [
    ...headerChecks,
    shopRequired,
    ...datesRequired,
    dealerRequired,
    ...ownerAndTypeRequired,
    invoiceRequired,
  ],
  periods: [['start_date', 'end_date']],
} as const

export const rewardPolicy = { jlzc: text('奖励政策') }

/** What the store buys and what it gets free. `gift` holds the fields of the gift product, `more` any further ones. */
export const giftLines = (table: string, gift: Fields, more: Fields = {}) =>
  rowList({
    ...productLines,
    table: `${table}_dtl`,
    fields: {
      cp: hidden(''),
      ...lineProduct,
      // The server gets this placeholder where no reward product is chosen.
      ...product(
        '奖励产品',
        { jlcp: 'cp_jc', jlcp_id: 'cp_id' },
        { control: 'cppicker2', initial: '请选择' },
      ),
      jh_num: number('进货数量', { initial: 0 }),
      ...gift,
      zy_num: number('赠药数量', { initial: 0 }),
      zy_je: number('赠药金额(元)', { initial: 0 }),
      ...more,
    } as Fields,
    carryOver: ['jh_num', ...Object.keys(gift)],
    store: recordRows({ parent: `${table}_id` }),
  })
