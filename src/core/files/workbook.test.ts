/*
 * Writes workbooks and reads them back to check that text survives, then tries data just past each
 * limit.
 */
import { read, utils } from '@e965/xlsx'
import { expect, test } from 'vitest'
import { workbook } from './workbook'

test('cells stay untruncated text, and the worksheet gets a valid name', async () => {
  // As a formula or number the first two would change; 4000 characters is exactly the limit.
  const rows = [['=1+1', '007', '长'.repeat(4000)]]
  const { Sheets } = read(await workbook('动销[1/2]', rows)?.arrayBuffer())
  expect(utils.sheet_to_json(Sheets.动销12!, { header: 1 })).toEqual(rows)
})

test('data that exceeds the format is rejected, not truncated', () => {
  // Each entry breaks one limit only: characters, columns, then rows.
  const tooMuch = [[['长'.repeat(5000)]], [Array(257).fill('宽')], Array(65_537).fill(['多'])]
  expect(tooMuch.map((rows) => workbook('清单', rows))).toEqual([undefined, undefined, undefined])
})
