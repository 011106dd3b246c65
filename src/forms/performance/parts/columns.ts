import type { Row } from '../../../core/api/answers'

/** The columns shown in a check sheet's rows, which depend on its plan type. */
export interface Columns {
  /** 周, 月 or 季, as in 本周目标. */
  unit: string
  /** The title of the enclosing period's target, where the sheet tracks progress towards one. */
  enclosing?: string
  scored?: boolean
}

export const allColumns: Columns = { unit: '周', enclosing: '月度目标', scored: true }

export const isLeadersMonth = ({ plan_lx, leader_flag }: Row) =>
  plan_lx === '月绩效检查表' && Number(leader_flag) === 1

/** Returns undefined if the plan type has no columns of its own. */
export function columnsOf(sheet: Row): Columns | undefined {
  if (sheet.plan_lx === '周绩效检查表') return { unit: '周', enclosing: '月度目标' }
  if (isLeadersMonth(sheet)) return { unit: '月', enclosing: '季度目标' }
  if (sheet.plan_lx === '月绩效检查表') return { unit: '月', scored: true }
  if (sheet.plan_lx === '季绩效检查表') return { unit: '季', scored: true }
}
