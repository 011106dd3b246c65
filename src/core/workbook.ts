/** Writes rows of texts as an .xls file. Every cell is a text, so that nothing from outside is taken for a formula. */

type Bytes = number[]

const short = (...numbers: number[]): Bytes =>
  numbers.flatMap((number) => [number & 255, (number >> 8) & 255])
const long = (...numbers: number[]): Bytes => numbers.flatMap((number) => short(number, number >> 16))
const wide = (text: string): Bytes => text.split('').flatMap((unit) => short(unit.charCodeAt(0)))
const padded = (bytes: Bytes, length: number, filler = 0): Bytes =>
  bytes.concat(Array(length - bytes.length).fill(filler))

const kinds = {
  begin: 0x809,
  end: 0x0a,
  codePage: 0x42,
  bookWindow: 0x3d,
  font: 0x31,
  format: 0xe0,
  style: 0x293,
  sheet: 0x85,
  texts: 0xfc,
  more: 0x3c,
  size: 0x200,
  cell: 0xfd,
  sheetWindow: 0x23e,
}
const record = (kind: keyof typeof kinds, ...parts: Bytes[]): Bytes => {
  const body = parts.flat()
  return short(kinds[kind], body.length).concat(body)
}

const most = { rows: 65_536, columns: 256, letters: 32_767, recordBytes: 8224, lettersOfRecord: 4000 }
const isWide = 1

/** All texts of the cells. One that is too long for a record goes on in the next, which says again that it is wide. */
function textTable(texts: readonly string[]): Bytes {
  const bodies = [long(texts.length, texts.length)]
  for (const text of texts) {
    const piece = (from: number) => [isWide].concat(wide(text.slice(from, from + most.lettersOfRecord)))
    const first = short(text.length).concat(piece(0))
    if (bodies.at(-1)!.length + first.length > most.recordBytes) bodies.push([])
    bodies.at(-1)!.push(...first)
    for (let from = most.lettersOfRecord; from < text.length; from += most.lettersOfRecord)
      bodies.push(piece(from))
  }
  return bodies.flatMap((body, at) => record(at ? 'more' : 'texts', body))
}

const begin = (what: number) => record('begin', short(0x600, what, 0x0dbb, 0x07cc), long(0, 6))
const shortText = (text: string) => [text.length, isWide, ...wide(text)]
const times = (count: number, bytes: Bytes) => Array<Bytes>(count).fill(bytes).flat()

/** Programs expect four fonts and fifteen formats of styles before the first format of a cell. */
const cellFormat = 15
const format = (flags: number) => record('format', short(0, 0, flags, 0x20, 0), long(0, 0), short(0x20c0))

function book(name: string, rows: readonly (readonly string[])[], columns: number): Bytes {
  const cells = rows.flatMap((row, down) =>
    row.flatMap((text, across) => (text ? { text, down, across } : [])),
  )
  const head = [
    begin(0x05),
    record('codePage', short(1200)),
    record('bookWindow', short(0, 0, 0x4000, 0x2000, 0x38, 0, 0, 1, 600)),
    times(4, record('font', short(220, 0, 0x7fff, 400, 0, 0, 134), shortText('宋体'))),
    times(cellFormat, format(0xfff5)),
    format(1),
    record('style', short(0x8000, 0xff00)),
  ].flat()
  const tail = [textTable(cells.map(({ text }) => text.slice(0, most.letters))), record('end')].flat()
  const sheetAt = (offset: number) => record('sheet', long(offset), short(0), shortText(name))
  return [
    head,
    sheetAt(head.length + sheetAt(0).length + tail.length),
    tail,
    begin(0x10),
    record('size', long(0, rows.length), short(0, columns, 0)),
    cells.flatMap(({ down, across }, at) => record('cell', short(down, across, cellFormat), long(at))),
    record('sheetWindow', short(0x6b6, 0, 0), long(64), short(0, 0), long(0)),
    record('end'),
  ].flat()
}

const sector = 512
const [free, chainEnd, tableSector] = [-1, -2, -3]

const entry = (name: string, type: number, child: number, start: number, size: number) =>
  [
    padded(wide(name), 64),
    short(name ? name.length * 2 + 2 : 0),
    [type, 1],
    long(free, free, child),
    padded([], 36),
    long(start, size, 0),
  ].flat()

/** The container around a workbook: a header, the content, its directory and the table of their sectors. */
function contained(content: Bytes): Bytes | undefined {
  // Shorter content would have to lie in sectors of another size.
  const count = Math.max(8, Math.ceil(content.length / sector))
  const tables = Math.ceil((count + 1) / (sector / 4 - 1))
  const tablePlaces = Array.from({ length: tables }, (_, at) => long(count + 1 + at))
  const header = [
    long(0xe011cfd0, 0xe11ab1a1, 0, 0, 0, 0),
    short(0x3e, 3, 0xfffe, 9, 6, 0, 0, 0),
    long(0, tables, count, 0, 4096, chainEnd, 0, chainEnd, 0),
    ...tablePlaces,
  ].flat()
  if (header.length > sector) return
  const chain = Array.from({ length: count - 1 }, (_, at) => long(at + 1))
  const table = [...chain, long(chainEnd, chainEnd), times(tables, long(tableSector))].flat()
  return [
    padded(header, sector, 255),
    padded(content, count * sector),
    entry('Root Entry', 5, 1, chainEnd, 0),
    entry('Workbook', 2, free, 0, count * sector),
    times(2, entry('', 0, free, 0, 0)),
    padded(table, tables * sector, 255),
  ].flat()
}

/** A workbook with one worksheet; nothing when the rows are more than such a file holds. */
export function workbook(name: string, rows: readonly (readonly string[])[]): Blob | undefined {
  const columns = rows.reduce((widest, { length }) => Math.max(widest, length), 0)
  if (rows.length > most.rows || columns > most.columns) return
  const sheetName = name.replace(/[\\/?*[\]:']/g, '').slice(0, 31) || 'Sheet1'
  const bytes = contained(book(sheetName, rows, columns))
  return bytes && new Blob([Uint8Array.from(bytes)], { type: 'application/vnd.ms-excel' })
}
