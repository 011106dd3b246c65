import { utils, write } from '@e965/xlsx'

/** Rows and columns are limits of the .xls format; the library hangs on much longer texts. */
const limits = { rows: 65_536, columns: 256, characters: 4000 }

const fits = (row: readonly string[]) =>
  row.length <= limits.columns && row.every(({ length }) => length <= limits.characters)

/**
 * Builds an .xls file with one worksheet; undefined if the data exceeds the limits. Every cell is text, so
 * that untrusted input is never evaluated as a formula.
 */
export function workbook(name: string, rows: string[][]): Blob | undefined {
  if (rows.length > limits.rows || !rows.every(fits)) return
  const sheetName = name.replace(/[\\/?*[\]:']/g, '').slice(0, 31)
  const book = utils.book_new(utils.aoa_to_sheet(rows), sheetName)
  // Without a shared string table each text would be cut off after 255 characters.
  const bytes = write(book, { bookType: 'xls', type: 'array', bookSST: true })
  return new Blob([bytes], { type: 'application/vnd.ms-excel' })
}
