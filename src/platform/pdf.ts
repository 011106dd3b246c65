// Transpiled like the app's own code: the published worker has syntax that older web views can't parse.
// eslint-disable-next-line import/default
import worker from 'pdfjs-dist/legacy/build/pdf.worker.min.mjs?worker&url'

/** A PDF that is rendered on the phone. */
export interface PdfDocument {
  pages: number
  /** The aspect ratio (width / height) of the first page; most documents keep to it. */
  shape: number
  /** Renders a page, counted from 1, at the given scale. */
  draw(page: number, canvas: HTMLCanvasElement, scale: number): Promise<void>
  close(): void
}

/** Assets that some documents need: character maps for Chinese, symbol fonts, decoders for scanned pages. */
const files = import.meta.glob<string>(
  [
    '/node_modules/pdfjs-dist/cmaps/*GB*.bcmap',
    '/node_modules/pdfjs-dist/standard_fonts/Foxit{Symbol,Dingbats}.pfb',
    '/node_modules/pdfjs-dist/wasm/{jbig2,openjpeg}.wasm',
    '/node_modules/pdfjs-dist/wasm/openjpeg_nowasm_fallback.js',
  ],
  { query: '?url', import: 'default', eager: true },
)

/** The URL of a bundled asset. */
function assetUrl(name: string): string {
  const [, address] = Object.entries(files).find(([file]) => file.endsWith(`/${name}`)) ?? []
  if (!address) throw new Error(`${name} does not come with the app`)
  return address
}

class BundledAssets {
  async fetch({ filename }: { filename: string }): Promise<Uint8Array> {
    return new Uint8Array(await (await fetch(assetUrl(filename))).arrayBuffer())
  }
}

const isClonePolyfilled = !('structuredClone' in globalThis)

/** Opens the document at an address; rejects when it cannot be read. */
export async function openPdf(url: string): Promise<PdfDocument> {
  // @ts-expect-error The package has no types, and exports nothing that is used here.
  if (isClonePolyfilled) await import('core-js/actual/structured-clone')
  const { getDocument, GlobalWorkerOptions } = await import('pdfjs-dist/legacy/build/pdf.mjs')
  GlobalWorkerOptions.workerSrc = worker
  const loading = getDocument({
    url,
    BinaryDataFactory: BundledAssets,
    // Where WebAssembly fails, as on iOS before 16.4, the worker appends the name of a JPEG 2000 decoder to this
    // and imports the result. After a # the name has no effect, so the bundled file is found.
    wasmUrl: `${assetUrl('openjpeg_nowasm_fallback.js')}#/`,
    isEvalSupported: false,
    // The polyfill can't clone the bitmaps that an offscreen canvas makes.
    ...(isClonePolyfilled && { isOffscreenCanvasSupported: false }),
  })
  const file = await loading.promise.catch((reason: unknown) => {
    void loading.destroy()
    throw reason
  })
  const { width, height } = (await file.getPage(1)).getViewport({ scale: 1 })
  return {
    pages: file.numPages,
    shape: width / height,
    async draw(number, canvas, scale) {
      const page = await file.getPage(number)
      const viewport = page.getViewport({ scale })
      Object.assign(canvas, { width: viewport.width, height: viewport.height })
      await page.render({ canvas, viewport }).promise
    },
    close: () => void loading.destroy(),
  }
}
