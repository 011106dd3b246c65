/*
 * Puts the terminal's key and name ahead of a report's own columns; a column of the same name
 * passed by the caller wins, being spread last.
 */
import type { TypeName } from '../../../core/api/procedures'
import { ownReport } from '../../parts/ownReport'

/** A report on new business at a terminal. */
export const terminalReport = (table: string, columns: Record<string, TypeName>) =>
  ownReport(table, { unit_id: 'integer', unit_name: 'varchar', ...columns })

export const terminalOptions = { control: 'zdmc', opener: 'openmCtr048', noKey: 0 } as const

export const terminalCheck = ['unit_name', '请选择核心终端名称！'] as const

export const noPictureMessage = '请上传确认图片！！'
