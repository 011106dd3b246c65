import type { Row } from '../../core/api/answers'
import { cellOf, type NamedColumn } from './columns'

/** The font size of a table, in pixels. */
export const em = 13

/** Minimum width of a column, in pixels. Numbers don't wrap, so the longest must fit. */
export function minWidthOf(column: NamedColumn, rows: readonly Row[]): number {
  const { type, width = type === 'number' ? 6 : 7 } = column
  if (type !== 'number') return width * em
  const longest = rows.reduce((most, row) => Math.max(most, cellOf(column, row).text.length), 0)
  return Math.max(width, longest * 0.55 + 1.1) * em
}

const sum = (widths: readonly number[]) => widths.reduce((all, width) => all + width, 0)

/**
 * Shares a table's width among its columns, of which the first `leading` are pinned, and the last one where there is room.
 * The others scroll in steps of whole columns: an amount that is partly covered would read as a smaller one.
 */
export function tableLayout(minWidths: readonly number[], leading: number, available: number) {
  const total = sum(minWidths)
  const start = sum(minWidths.slice(0, leading))
  if (total <= available) {
    const widths = minWidths.map((width) => (width * available) / total)
    return { widths, start, scrolls: false, pinsLast: false }
  }
  const last = minWidths.at(-1) ?? 0
  const pinsLast = start + Math.max(...minWidths.slice(leading, -1)) + last <= available
  const end = minWidths.length - (pinsLast ? 1 : 0)
  const room = available - start - (pinsLast ? last : 0)
  const widest = Math.max(...minWidths.slice(leading, end))
  const step = Math.max(widest, room / Math.max(1, Math.floor(room / widest)))
  const widths = minWidths.map((width, at) => (at >= leading && at < end ? step : width))
  return { widths, start, scrolls: true, pinsLast }
}
