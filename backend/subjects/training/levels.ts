/*
 * Tells an employee whether a new level challenge may begin, and defines how one is saved.
 * currentLevel reads the running flows rather than the stored rows, and offers the fixed stage if
 * nothing stands in the way. The demo's items hang on that stage by its hr_level_dtl_id.
 */
import { serverFunction } from '../../server/functions/function'
import { tableProcedure } from '../../server/functions/tables'
import type { Firm } from '../../server/service'
import { isEnded } from '../../server/workflow/instance'

/** Everybody in the demo firm is at the same stage. */
const stage = {
  hr_level_id: 1,
  hr_level_name: '初级代表',
  hr_level_dtl_id: 4,
  dtl_item_name: '第二关 独立开发',
  dtl_ordrer: 2,
  next_mb: '带教一名新同事',
}

/**
 * Answers with a code: -1 for one open challenge, -2 for several, -3 if none is open but one has
 * finished, and 1 together with the stage otherwise.
 */
export const currentLevel = serverFunction(
  { in_employee_id: 'int', in_dep_station_id: 'int' },
  ({ in_employee_id }, { flows }) => {
    const own = flows.instances.filter(
      ({ version, creator }) => version.table === 'oa_hr_level' && creator.employee_id === in_employee_id,
    )
    const open = own.filter((challenge) => !isEnded(challenge))
    // Open challenges are looked at first, so somebody with one finished and one open gets -1, not
    // -3.
    if (open.length) return [{ result: open.length > 1 ? -2 : -1 }]
    // HR reviews an ended challenge outside the app.
    return [own.some(({ status }) => status === '结束') ? { result: -3 } : { result: 1, ...stage }]
  },
)

export const saveChallenge = tableProcedure('oa_hr_level', {
  in_oa_hr_level_id: 'int',
  in_dep_id: 'int',
  in_dep_name: 'varchar',
  in_dep_code: 'varchar',
  in_employee_id: 'int',
  in_employee_no: 'varchar',
  in_employee_name: 'varchar',
  in_dep_station_id: 'int',
  in_dep_station_name: 'varchar',
  in_hr_level_id: 'int',
  in_hr_level_name: 'varchar',
  in_hr_level_dtl_id: 'int',
  in_hr_level_dtl_name: 'varchar',
  in_hr_level_order: 'int',
  in_hr_level_memo: 'varchar',
  in_level_memo: 'varchar',
  in_str1: 'varchar',
  in_str2: 'varchar',
  in_str3: 'varchar',
  in_next_mb: 'varchar',
})

/**
 * Each entry is order number, kind and text. The first two stand out of order, so a reader has to
 * sort by hr_level_item_order.
 */
const items = [
  [2, '冲关目标', '季度回款三十万元'],
  [1, '冲关目标', '新开发终端五家'],
  [3, '规则', '三个月内完成'],
  [4, '反馈', '每月向上级汇报一次'],
] as const

export function addLevelItems({ tables }: Firm) {
  for (const [hr_level_item_order, hr_level_item_lx, hr_level_item_name] of items) {
    const item = { hr_level_item_order, hr_level_item_lx, hr_level_item_name }
    tables.insert('pub_hr_level_item', 'hr_level_item_id', {
      hr_level_dtl_id: stage.hr_level_dtl_id,
      ...item,
    })
  }
}
