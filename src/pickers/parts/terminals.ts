import { picker, joinTexts } from '../engine/definition'
import { fromLegacyServer, fromFunction } from '../engine/sources'

interface Source {
  /** The function of the sales data, and the type of its texts. */
  qelselect: [name: string, type: 'text' | 'varchar']
  /** The service of the first generation. */
  select: string
}

/** A picker of the terminals that a post serves. */
export const terminalPicker = (callback: string, { qelselect: [name, type], select }: Source) =>
  picker({
    title: '选择终端',
    rows: {
      qelselect: fromFunction('funclistquery_xspg_url', name, ({ extras: { in_dep_station_id } }) => [
        ['in_dep_station_id', type, in_dep_station_id],
        ['in_py', type, ''],
        ['in_flag', 'integer', 1],
      ]),
      select: fromLegacyServer(`Common/${select}`, ({ extras: { in_dep_station_id } }) => ({
        in_dep_station_id,
      })),
    },
    filters: 'unit_name',
    text: ({ unit_name }) => joinTexts(unit_name),
    note: ({ cur_level }) => joinTexts(cur_level),
    together: 'unit_id',
    refused: '获取终端列表失败！',
    required: '请选择终端！',
    callback,
  })

export const terminals: Source = {
  qelselect: ['getunitbydepstationid_xs', 'varchar'],
  select: 'GetZDList',
}
