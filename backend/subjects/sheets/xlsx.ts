import { refuse } from '../../server/responses'

/** Reads the first worksheet of an untrusted .xlsx file: all sizes are bounded, and no formula is evaluated. */

const most = { bytes: 1_000_000, unpacked: 4_000_000, rows: 1000 }

const unreadable = () => refuse('文件不是有效的 .xlsx 表格')

/** The size that the archive declares is not trusted. */
async function unpacked(packed: Blob, isDeflated: boolean): Promise<string> {
  const stream = isDeflated
    ? packed.stream().pipeThrough(new DecompressionStream('deflate-raw'))
    : packed.stream()
  const reader = stream.getReader()
  const parts: Uint8Array<ArrayBuffer>[] = []
  for (let size = 0; size <= most.unpacked; size += parts.at(-1)!.length) {
    const { value } = await reader.read().catch(unreadable)
    if (!value) return new Blob(parts).text()
    parts.push(value)
  }
  await reader.cancel()
  return refuse('表格内容太大')
}

/** One file of the archive, located through the directory at its end. */
async function member(archive: ArrayBuffer, wanted: string): Promise<string | undefined> {
  const view = new DataView(archive)
  const number = (at: number, bytes: 2 | 4) =>
    at < 0 || at + bytes > view.byteLength
      ? unreadable()
      : view[bytes === 2 ? 'getUint16' : 'getUint32'](at, true)
  let end = view.byteLength - 22
  while (number(end, 4) !== 0x06054b50) end--
  for (let at = number(end + 16, 4); number(at, 4) === 0x02014b50;) {
    const nameEnd = at + 46 + number(at + 28, 2)
    if (new TextDecoder().decode(archive.slice(at + 46, nameEnd)) === wanted) {
      const header = number(at + 42, 4)
      const start = header + 30 + number(header + 26, 2) + number(header + 28, 2)
      return unpacked(new Blob([archive.slice(start, start + number(at + 20, 4))]), number(at + 10, 2) === 8)
    }
    at = nameEnd + number(at + 30, 2) + number(at + 32, 2)
  }
}

/** What follows the name of each such element, up to its end. Splitting takes the same time whatever the text is. */
const elements = (xml: string, name: string) =>
  xml
    .split(new RegExp(`<${name}(?=[\\s>/])`))
    .slice(1)
    .map((rest) => rest.split(`</${name}>`, 1)[0] ?? '')

const entities: Record<string, string> = { amp: '&', lt: '<', gt: '>', quot: '"', apos: "'" }

const textIn = (xml: string, name: string) =>
  elements(xml, name)
    .map((element) => element.slice(element.indexOf('>') + 1).split('<', 1)[0])
    .join('')
    .replace(
      /&(?:#(\d{1,6})|(amp|lt|gt|quot|apos));/g,
      (_, code, entity) => entities[entity] ?? String.fromCodePoint(Number(code)),
    )

/** The rows, each with its texts by the letters of their columns. */
export async function rowsOfXlsx(file: Blob): Promise<Record<string, string>[]> {
  if (file.size > most.bytes) refuse('文件不能大于 1 MB')
  const archive = await file.arrayBuffer()
  const rows = elements((await member(archive, 'xl/worksheets/sheet1.xml')) ?? unreadable(), 'row')
  if (rows.length > most.rows) refuse(`表格不能多于 ${most.rows} 行`)
  const shared = elements((await member(archive, 'xl/sharedStrings.xml')) ?? '', 'si').map((item) =>
    textIn(item, 't'),
  )
  const cell = (xml: string) => {
    if (elements(xml, 'f').length) refuse('表格不能含有公式')
    const value = textIn(xml, 'v')
    return [
      / r="([A-Z]{1,3})/.exec(xml)?.[1] ?? unreadable(),
      xml.includes(' t="s"') ? shared[Number(value)] : value || textIn(xml, 't'),
    ]
  }
  return rows.map((row) => Object.fromEntries(elements(row, 'c').map(cell)))
}
