/*
 * Defines the order lines' fields, which the pages adapt through options. Picking a product fills
 * its key, name, packing and price together, so these are hidden or display fields, while the
 * quantity is typed. The packing fields stand apart because the shipment lines show them too.
 */
import type { Row } from '../../../core/api/answers'
import { commonOpeners, newcommonOpeners } from '../../../core/navigation/pickerOpeners'
import { hiddenKey, number, picker, display } from '../../engine'

/** Order lines are added and deleted, never changed. */
export const orderLines = { title: '订货', table: 'oa_fhd_dtl', actions: ['add', 'remove'] } as const

export const packing = {
  goodstype: display('规格'),
  packingsize: display('包装规格'),
  goodsunit: display('单位'),
}

interface ProductOptions<Extra extends string> {
  legacy?: boolean
  /** The buying unit that is passed to the picker. */
  unit?(request: Row): unknown
  /** Further values that the page copies from the product. */
  extraValues(product: Row): Record<Extra, unknown>
}

export const orderLineFields = <Extra extends string>({
  legacy,
  unit,
  extraValues,
}: ProductOptions<Extra>) => ({
  t_cp_name: picker(
    '通用名',
    {
      opener: (legacy ? commonOpeners : newcommonOpeners).openmCtr002,
      // Without `unit` the picker receives undefined in the unit's place.
      args: (_, { owner }) => [unit?.(owner), 'cptym', 0],
      // `extraValues` comes last, so a page can replace a common value such as `ht_dj`.
      toValues: ([product]) => ({
        goodsid: product.cp_id,
        t_cp_name: product.cp_mc,
        goodstype: product.cp_gg,
        packingsize: product.bz_size,
        goodsunit: product.bz_dw,
        ht_dj: product.t_pfj,
        ...extraValues(product),
      }),
    },
    { control: 'cptym' },
  ),
  goodsid: hiddenKey(0),
  ...packing,
  fh_sq_num: number('订货数量'),
  ht_dj: display('含税单价'),
  zkh_dj: display('折扣后单价'),
  ht_je: hiddenKey(),
  cp_main_code: hiddenKey(),
})
