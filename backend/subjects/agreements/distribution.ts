import type { Row, Tables } from '../../server/tables'

/** Distribution activities (分销活动). */

const [table, key] = ['oa_fxhd_qysq', 'oa_fxhd_qysq_id']

export function addPromotionPolicy(tables: Tables) {
  tables.insert('pub_class', 'class_id', {
    class_kind: 'OA|FXHD',
    class_code: '1',
    class_name: '活动期间单次进货满50盒，每盒奖励0.5元。',
  })
}

const [lineTable, lineKey] = [`${table}_dtl`, `${table}_dtl_id`]

const productIds = (activity?: Row) => String(activity?.cp_ids ?? '').split(',')
const without = (ids: string[], others: string[]) => ids.filter((id) => !others.includes(id)).join()

/** The pages that name products on the record add no lines: each product has one as long as it is chosen. */
export function updateRewardLines(activity: Row, tables: Tables, before?: Row) {
  const [ids, former] = [productIds(activity), productIds(before)]
  const dropped = tables.select(lineTable, [
    { FieldName: key, OP: '=', Value: Number(activity[key]) },
    { FieldName: 'cp_id', OP: 'in', Value: without(former, ids) },
  ])
  for (const line of dropped) tables.remove(lineTable, lineKey, Number(line[lineKey]))
  const added = tables.select('xs_cp', [{ FieldName: 'cp_id', OP: 'in', Value: without(ids, former) }])
  for (const { cp_id = 0, cp_jc = '', bz_size } of added) {
    tables.insert(lineTable, lineKey, {
      [key]: Number(activity[key]),
      cp_id,
      cp_name: cp_jc,
      mjbz: `${bz_size}盒/件`,
      cxjl: '',
    })
  }
}

/** An activity must not aim below what was sold before it. */
export function validateActivity(id: number, tables: Tables): string | undefined {
  tables.get(table, key, id)
  const line = tables
    .select(`${table}_cx_dtl`, [{ FieldName: key, OP: '=', Value: id }])
    .find(({ last_selnum, goal_selnum }) => goal_selnum !== '' && Number(goal_selnum) < Number(last_selnum))
  return line && `${line.product_name}的目标销量不能低于前期销量`
}
