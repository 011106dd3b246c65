import engine from 'pdfjs-dist/legacy/build/pdf.worker.min.mjs?url'

/** A document that is drawn on the phone. */
export interface PdfDocument {
  pages: number
  /** Width of the first page by its height; most documents keep to it. */
  shape: number
  /** Draws a page, counted from 1, so many times its natural size. */
  draw(page: number, surface: HTMLCanvasElement, scale: number): Promise<void>
  close(): void
}

/** What the engine needs for some documents: Chinese fonts that are not in the file, signs and scanned pages. */
const supplies = import.meta.glob<string>(
  [
    '/node_modules/pdfjs-dist/cmaps/*GB*.bcmap',
    '/node_modules/pdfjs-dist/standard_fonts/Foxit{Symbol,Dingbats}.pfb',
    '/node_modules/pdfjs-dist/wasm/{jbig2,openjpeg}.wasm',
  ],
  { query: '?url', import: 'default', eager: true },
)

/** They come from the app itself. */
class Supplies {
  async fetch({ filename }: { filename: string }): Promise<Uint8Array> {
    const [, address] = Object.entries(supplies).find(([file]) => file.endsWith(`/${filename}`)) ?? []
    if (!address) throw new Error(`${filename} does not come with the app`)
    return new Uint8Array(await (await fetch(address)).arrayBuffer())
  }
}

/** Opens the document at an address; rejects when it cannot be read. */
export async function openPdf(url: string): Promise<PdfDocument> {
  const { getDocument, GlobalWorkerOptions } = await import('pdfjs-dist/legacy/build/pdf.mjs')
  GlobalWorkerOptions.workerSrc = engine
  const loading = getDocument({ url, BinaryDataFactory: Supplies, isEvalSupported: false })
  const file = await loading.promise
  const { width, height } = (await file.getPage(1)).getViewport({ scale: 1 })
  return {
    pages: file.numPages,
    shape: width / height,
    async draw(number, surface, scale) {
      const page = await file.getPage(number)
      const viewport = page.getViewport({ scale })
      Object.assign(surface, { width: viewport.width, height: viewport.height })
      await page.render({ canvas: surface, viewport }).promise
    },
    close: () => void loading.destroy(),
  }
}
