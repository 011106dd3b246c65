import type { BarcodeFormat } from 'barcode-detector/ponyfill'
import engine from 'zxing-wasm/reader/zxing_reader.wasm?url'

export type CodeKind = Extract<BarcodeFormat, 'qr_code' | 'code_128' | 'ean_8' | 'ean_13'>

/** The phone's camera, looking for codes. */
export interface Scanner {
  /** The next code in sight; nothing once the scanner has been closed. */
  next(): Promise<string | undefined>
  /** Switches the camera's torch, where it has one. */
  torch?(on: boolean): Promise<void>
  close(): void
}

/** The engine that reads codes comes from the app itself; its package would fetch it from another host. */
const overrides = { locateFile: () => engine }

async function codeReader(formats: CodeKind[]) {
  const { BarcodeDetector, prepareZXingModule } = await import('barcode-detector/ponyfill')
  await prepareZXingModule({ overrides, fireImmediately: true })
  return new BarcodeDetector({ formats })
}

/** Shows what the camera sees and looks for codes in it; rejects where the app has no camera. */
export async function openScanner(picture: HTMLVideoElement, kinds: CodeKind[]): Promise<Scanner> {
  const stream = await navigator.mediaDevices.getUserMedia({
    video: { facingMode: 'environment', width: { ideal: 1280 }, height: { ideal: 720 } },
  })
  const camera = stream.getVideoTracks()[0]!
  const isOpen = () => camera.readyState === 'live'
  const lightUp = (torch: boolean) =>
    camera.applyConstraints({ advanced: [{ torch } as MediaTrackConstraintSet] })
  try {
    picture.srcObject = stream
    const [reader] = await Promise.all([codeReader(kinds), picture.play()])
    return {
      async next() {
        while (isOpen()) {
          const [code] = await reader.detect(picture)
          if (code && isOpen()) return code.rawValue
          await new Promise((resolve) => setTimeout(resolve, 100))
        }
      },
      torch: 'torch' in camera.getCapabilities() ? lightUp : undefined,
      close: () => camera.stop(),
    }
  } catch (error) {
    camera.stop()
    throw error
  }
}
