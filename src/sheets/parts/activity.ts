import type { Row } from '../../core/api/answers'
import { day } from '../../core/utils/dates'
import { functionCall } from '../../core/api/procedures'
import { hiddenKey, isEmptyOrZero } from '../../fields'
import type { FieldOptions } from '../../fields/field'
import { during } from '../../platform/dialogs'
import { DateDiff, perPage, qel_buztable_select, required, rowsAt, searchField, type Check } from '../engine'

/** Shared by the sheets for activities with a pharmacy chain. */

export const chain = (
  label: string,
  picker: string,
  toValues: (row: Row, record: Row) => Row,
  options?: FieldOptions<string>,
) =>
  searchField(label, { picker, title: '连锁名称选择', toValues }, { ...required, maxLength: 100, ...options })

/** A chain that is saved by its name. If another client has stored its key too, a new choice replaces both. */
export const unit = (label: string, others: (row: Row) => Row = () => ({})) => ({
  unit_id_mc: chain(label, 'kaw_zdxz_ntrc_selector', (row, record) => ({
    unit_id_mc: row.unit_name,
    ...(!isEmptyOrZero(record.unit_id) && { unit_id: row.unit_id ?? '' }),
    ...others(row),
  })),
  unit_id: hiddenKey(),
})

const dataSource = perPage(() =>
  during('正在获取产品信息......', () => rowsAt('funclistquery_xspg_url', functionCall('GetCPinfo', []))),
)

export const product = (label: string) =>
  qel_buztable_select(
    'cp_id',
    label,
    { dataSource, value: 'cp_id', display: 'cp_jc' },
    { required: `请选择${label}` },
  )

/** 活动时间检查: the end must be at least a day after the start. Empty dates pass. */
export const cus_hdsj_jc = <Name extends string>(start: Name, end: Name) =>
  [start, end].map((name): Check<Record<Name, string>> => [
    name,
    '活动开始时间不能等于大于活动结束时间',
    (_, record) => DateDiff(day(record[start]), day(record[end]), 'days') <= 1,
  ])
