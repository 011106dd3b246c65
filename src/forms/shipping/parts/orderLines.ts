import type { Row } from '../../../core/answers'
import { commonOpeners, newcommonOpeners } from '../../../core/pickeropeners'
import { keptKey, number, picked, shown } from '../../engine'

/** Order lines are added and deleted, never changed. */
export const orderLines = { title: '订货', table: 'oa_fhd_dtl', can: ['add', 'remove'] } as const

export const packing = { goodstype: shown('规格'), packingsize: shown('包装规格'), goodsunit: shown('单位') }

interface ProductOptions<Sets extends string> {
  first?: boolean
  /** The buying unit that the picker is told of. */
  unit?(request: Row): unknown
  /** What else the page takes of the product. */
  takes(product: Row): Record<Sets, unknown>
}

export const orderLineFields = <Sets extends string>({ first, unit, takes }: ProductOptions<Sets>) => ({
  t_cp_name: picked(
    '通用名',
    {
      opener: (first ? commonOpeners : newcommonOpeners).openmCtr002,
      asks: (_, { owner }) => [unit?.(owner), 'cptym', 0],
      takes: ([product]) => ({
        goodsid: product.cp_id,
        t_cp_name: product.cp_mc,
        goodstype: product.cp_gg,
        packingsize: product.bz_size,
        goodsunit: product.bz_dw,
        ht_dj: product.t_pfj,
        ...takes(product),
      }),
    },
    { control: 'cptym' },
  ),
  goodsid: keptKey(0),
  ...packing,
  fh_sq_num: number('订货数量'),
  ht_dj: shown('含税单价'),
  zkh_dj: shown('折扣后单价'),
  ht_je: keptKey(),
  cp_main_code: keptKey(),
})
