/*
 * Draws the same scanned page with and without the WebAssembly decoder and compares one pixel, so
 * both decoders must yield the same colour.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { scannedPdf } from '../../tests/scannedPdf'
import { openPdf } from './pdf'

test.each(['with', 'without'])('a page scanned as JPEG 2000 is drawn %s WebAssembly', async (mode) => {
  if (mode === 'without') {
    const { fetch } = globalThis
    // BundledAssets calls the global fetch, so rejecting just the .wasm URLs forces the script
    // decoder while other requests pass.
    vi.stubGlobal('fetch', (url: string) =>
      url.includes('.wasm') ? Promise.reject(new TypeError('refused')) : fetch(url),
    )
    onTestFinished(() => void vi.unstubAllGlobals())
  }
  const pdf = await openPdf(URL.createObjectURL(new Blob([scannedPdf])))
  onTestFinished(pdf.close)
  const canvas = document.createElement('canvas')
  await pdf.draw(1, canvas, 1)
  expect([...canvas.getContext('2d')!.getImageData(8, 8, 1, 1).data]).toEqual([204, 28, 28, 255])
})
