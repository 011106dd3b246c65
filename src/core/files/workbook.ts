import { utils, write } from '@e965/xlsx'

/** The format holds no more rows and columns, and the library never finishes a much longer text. */
const most = { rows: 65_536, columns: 256, letters: 4000 }

const fits = (row: readonly string[]) =>
  row.length <= most.columns && row.every(({ length }) => length <= most.letters)

/**
 * An .xls file with one worksheet; nothing when the rows are more than it holds.
 * Every cell is a text, so that nothing from outside is taken for a formula.
 */
export function workbook(name: string, rows: string[][]): Blob | undefined {
  if (rows.length > most.rows || !rows.every(fits)) return
  const sheetName = name.replace(/[\\/?*[\]:']/g, '').slice(0, 31)
  const book = utils.book_new(utils.aoa_to_sheet(rows), sheetName)
  // Without a table of texts each would be cut after 255 letters.
  const bytes = write(book, { bookType: 'xls', type: 'array', bookSST: true })
  return new Blob([bytes], { type: 'application/vnd.ms-excel' })
}
