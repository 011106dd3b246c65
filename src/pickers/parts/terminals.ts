import { pickerPage, joinTexts } from '../engine/definition'
import { fromLegacyServer, fromFunction } from '../engine/sources'

interface Source {
  /** The sales data function, and the type of its text parameters. */
  qelselect: [name: string, type: 'text' | 'varchar']
  /** The legacy server's endpoint. */
  select: string
}

/** A picker of the terminals that a post serves. */
export const terminalPicker = (callback: string, { qelselect: [name, type], select }: Source) =>
  pickerPage({
    title: '选择终端',
    rows: {
      qelselect: fromFunction('funclistquery_xspg_url', name, {
        in_dep_station_id: type,
        in_py: [type, () => ''],
        in_flag: ['integer', () => 1],
      }),
      select: fromLegacyServer(`Common/${select}`, ({ in_dep_station_id }) => ({ in_dep_station_id })),
    },
    filterBy: 'unit_name',
    text: ({ unit_name }) => joinTexts(unit_name),
    note: ({ cur_level }) => joinTexts(cur_level),
    groupBy: 'unit_id',
    loadErrorMessage: '获取终端列表失败！',
    required: '请选择终端！',
    callback,
  })

export const terminals: Source = {
  qelselect: ['getunitbydepstationid_xs', 'varchar'],
  select: 'GetZDList',
}
