import { read, utils } from '@e965/xlsx'
import { expect, test } from 'vitest'
import { workbook } from './workbook'

test('texts stay whole and stay texts, on a worksheet with a name that it may have', async () => {
  const rows = [['=1+1', '007', '长'.repeat(4000)]]
  const { Sheets } = read(await workbook('动销[1/2]', rows)?.arrayBuffer())
  expect(utils.sheet_to_json(Sheets.动销12!, { header: 1 })).toEqual(rows)
})

test('what the file would not hold is not cut off', () => {
  const tooMuch = [[['长'.repeat(5000)]], [Array(257).fill('宽')], Array(65_537).fill(['多'])]
  expect(tooMuch.map((rows) => workbook('清单', rows))).toEqual([undefined, undefined, undefined])
})
