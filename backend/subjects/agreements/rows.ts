/*
 * Generates the child rows of an agreement, such as stock, prices and discounts, each sort in its
 * own table. A shared factory turns a table suffix and a row maker into a function that flows can
 * run on start or that a passed check can trigger.
 */
import type { Row, Tables } from '../../server/tables'
import { key, table } from './record'

/** Rows that the server generates, once per agreement. */

const add = (kind: string, rows: (tables: Tables) => Row[]) => (agreement: Row, tables: Tables) => {
  // For the suffix `kc` and agreement 7, the rows go to `oa_client_qy_kc` with `oa_client_qy_id`
  // 7, and their own key is `oa_client_qy_kc_id`.
  const [name, id] = [`${table}_${kind}`, Number(agreement[key])]
  // A single existing row is enough to stop, so rows edited since then are kept.
  if (tables.find(name, key, id)) return
  for (const row of rows(tables)) tables.insert(name, `${name}_id`, { [key]: id, ...row })
}

/**
 * Uses the first three products in table order, or fewer if there are fewer. The products are read
 * when the rows are generated, not when the module loads.
 */
const forMainProducts = (values: (product: Row) => Row) => (tables: Tables) =>
  tables
    .rows('xs_cp')
    .slice(0, 3)
    .map((product) => ({ cp_id: product.cp_id ?? 0, cp_jc: product.cp_jc ?? '', ...values(product) }))

export const addStock = add(
  'kc',
  forMainProducts(({ bz_size }) => ({ kc_yd: String(bz_size) })),
)

export const addPrices = add(
  'jg',
  forMainProducts(({ t_pfj, zkh_dj }) => ({ kp_dj: String(t_pfj), zk_j: String(zkh_dj) })),
)

export const addStocking = add(
  'ph',
  forMainProducts(() => ({ ph_js: '2' })),
)

const addRecommendations = add(
  'tj',
  forMainProducts(() => ({ tj_level: '首推', jl_num: '1' })),
)

export const addDiscounts = add('xszk', () => [
  { hk_fs: '电汇', xkhh_num: '3', xszk7_num: '2', xszk30_num: '1' },
  { hk_fs: '银行汇票', xkhh_num: '2', xszk7_num: '1', xszk30_num: '0' },
])

/**
 * Looked up by the stored kind, so the keys must match the flow names exactly; a kind that isn't
 * listed gets no rows.
 */
const terms: Record<string, typeof addPrices> = {
  商供连锁合作协议书: addPrices,
  直供连锁合作协议书: addPrices,
  黄金单品合作申请: addPrices,
  单店控销合作申请: addRecommendations,
}

/** The rows generated once an agreement has passed its check. */
export const addTerms = (agreement: Row, tables: Tables) =>
  terms[String(agreement.qy_class)]?.(agreement, tables)
