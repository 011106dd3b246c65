/*
 * Turns a notice's HTML into lines of plain text and draws them either as SVG pictures or as a PDF
 * file. pagesOf does the shared work of dividing pages and wrapping lines, so both forms break at
 * the same places. pictureOf then draws one page with the reader's name, while pdfOf writes all
 * pages into one file without it. A page ends where the next heading begins, not when it is full.
 */
import type { Row } from '../../server/tables'

/** A notice as a printed document. Its measures are those of a sheet of A4 paper in points. */

const [width, height] = [595, 842]
const margin = 64
const fontSize = 14
const lineHeight = 26
/**
 * Chinese characters are as wide as the font size, so (595 - 128) / 14 = 33.36 gives 33 to a line.
 * A paragraph of 70 characters becomes lines of 33, 33 and 4.
 */
const lettersInLine = Math.floor((width - 2 * margin) / fontSize)

/**
 * Block ends must be split off before this runs, since it removes the tags that mark them.
 */
const plain = (html: string) => html.replace(/<[^>]+>/g, '').trim()

/** The lines of each page. Headings begin a new one. */
export function pagesOf({ msg_title, msg_content }: Row): string[][] {
  // The lookahead splits in front of a heading without consuming it, so the heading stays with its
  // chapter. Blank text before the first heading makes a piece of its own, which the later filter
  // removes.
  const chapters = String(msg_content).split(/(?=<h3>)/)
  const pages = chapters
    .map((chapter) =>
      chapter
        .split(/<\/(?:h3|p|tr)>/)
        .map(plain)
        .filter(Boolean),
    )
    .filter((paragraphs) => paragraphs.length)
  // Added after empty chapters are gone, so the title heads the first page that has text. Content
  // without text gives no pages, and the title is then left out as well.
  pages[0]?.unshift(String(msg_title))
  return pages.map((paragraphs) =>
    paragraphs.flatMap((text) => text.match(new RegExp(`.{1,${lettersInLine}}`, 'gu')) ?? []),
  )
}

/**
 * Numeric references keep text from being read as markup: < becomes &#60; and & becomes &#38;.
 */
const escaped = (text: string) => text.replace(/[<&]/g, (sign) => `&#${sign.charCodeAt(0)};`)

/** One page as a picture, with its reader's name across it. */
export function pictureOf(lines: string[], reader: string): string {
  // y is the baseline of a line, so the first is at 64 + 26 = 90 and the next at 116.
  const text = lines.map(
    (line, at) => `<text x="${margin}" y="${margin + (at + 1) * lineHeight}">${escaped(line)}</text>`,
  )
  // Three copies down the page, each turned about its own anchor; turning about the origin would
  // move them away from their places.
  const marks = [0.25, 0.55, 0.85].map(
    (place) =>
      `<text x="${width / 2}" y="${height * place}" transform="rotate(-30 ${width / 2} ${height * place})" text-anchor="middle" font-size="34" fill="#0001">${escaped(reader)}</text>`,
  )
  // The viewBox keeps the coordinates in points while the outer size is doubled. The marks come
  // last and so lie over the text.
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width * 2}" height="${height * 2}" font-family="sans-serif" font-size="${fontSize}"><rect width="100%" height="100%" fill="#fff"/>${text.join('')}${marks.join('')}</svg>`
}

/** Text as a PDF writes it in the encoding of its font. */
const encoded = (text: string) =>
  Array.from({ length: text.length }, (_, at) => text.charCodeAt(at).toString(16).padStart(4, '0')).join('')

/**
 * Builds the file by hand: objects first, then the table of their offsets, then the trailer. Text
 * is written as hexadecimal, so the file is pure ASCII and string lengths equal byte counts, on
 * which the offsets and /Length depend.
 */
export function pdfOf(notice: Row): Blob {
  const pages = pagesOf(notice)
  // PDF measures y from the bottom edge, so the top margin is at 842 - 64 = 778. T* steps down
  // before each line is shown, which puts the first baseline at 752.
  const top = height - margin
  const contents = pages.map(
    (lines) =>
      `BT /F ${fontSize} Tf ${lineHeight} TL ${margin} ${top} Td ${lines.map((line) => `T* <${encoded(line)}> Tj`).join(' ')} ET`,
  )
  // Objects 1 to 5 are the catalogue, page tree and font. Another object ahead of the pages would
  // need this number raised.
  const firstPage = 6
  // A page takes two numbers, its own and that of its content: 6 and 7 for the first, 8 and 9 for
  // the second.
  const pageNumber = (at: number) => firstPage + at * 2
  // The font comes with the reader, as is usual for Chinese documents.
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    `<< /Type /Pages /Count ${pages.length} /Kids [${pages.map((_, at) => `${pageNumber(at)} 0 R`).join(' ')}] >>`,
    '<< /Type /Font /Subtype /Type0 /BaseFont /STSong-Light /Encoding /UniGB-UCS2-H /DescendantFonts [4 0 R] >>',
    '<< /Type /Font /Subtype /CIDFontType0 /BaseFont /STSong-Light /DW 1000 /CIDSystemInfo << /Registry (Adobe) /Ordering (GB1) /Supplement 2 >> /FontDescriptor 5 0 R >>',
    '<< /Type /FontDescriptor /FontName /STSong-Light /Flags 6 /FontBBox [-25 -254 1000 880] /ItalicAngle 0 /Ascent 880 /Descent -120 /CapHeight 880 /StemV 93 >>',
    ...contents.flatMap((content, at) => [
      `<< /Type /Page /Parent 2 0 R /MediaBox [0 0 ${width} ${height}] /Resources << /Font << /F 3 0 R >> >> /Contents ${pageNumber(at) + 1} 0 R >>`,
      `<< /Length ${content.length} >>\nstream\n${content}\nendstream`,
    ]),
  ]
  let file = '%PDF-1.4\n'
  const places = objects.map((object, at) => {
    // The offset must be taken before the object is appended, as it points to the object's first
    // byte.
    const place = file.length
    file += `${at + 1} 0 obj\n${object}\nendobj\n`
    return `${String(place).padStart(10, '0')} 00000 n \n`
  })
  // The table also counts the reserved entry 0, hence one more than there are objects.
  const size = objects.length + 1
  const table = `xref\n0 ${size}\n0000000000 65535 f \n${places.join('')}`
  // startxref is the length of the file so far, because the table follows directly after the
  // objects.
  const end = `trailer\n<< /Size ${size} /Root 1 0 R >>\nstartxref\n${file.length}\n%%EOF\n`
  return new Blob([file, table, end], { type: 'application/pdf' })
}
