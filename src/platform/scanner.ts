import type { BarcodeFormat } from 'barcode-detector/ponyfill'
import decoderUrl from 'zxing-wasm/reader/zxing_reader.wasm?url'

export type CodeKind = Extract<BarcodeFormat, 'qr_code' | 'code_128' | 'ean_8' | 'ean_13'>

/** A running camera that scans for codes. */
export interface Scanner {
  /** The next code that enters the frame; undefined once the scanner is closed. */
  next(): Promise<string | undefined>
  /** Lets a code be read again although it is still in the frame. */
  forget(code: string): void
  /** Switches the camera's torch, where it has one. */
  torch?(on: boolean): Promise<void>
  close(): void
}

/** Uses the bundled decoder; by default its package would fetch it from a CDN. */
const overrides = { locateFile: () => decoderUrl }

async function codeReader(formats: CodeKind[]) {
  const { BarcodeDetector, prepareZXingModule } = await import('barcode-detector/ponyfill')
  await prepareZXingModule({ overrides, fireImmediately: true })
  return new BarcodeDetector({ formats })
}

/**
 * Copies the part of the video inside the frame, assuming `object-fit: cover`. Returns false while it is
 * hidden.
 */
function crop(video: HTMLVideoElement, frame: Element, canvas: HTMLCanvasElement): boolean {
  const [box, inner] = [video.getBoundingClientRect(), frame.getBoundingClientRect()]
  const { videoWidth, videoHeight } = video
  if (!inner.width || !box.width || !videoWidth) return false
  const scale = Math.min(videoWidth / box.width, videoHeight / box.height)
  const left = videoWidth / 2 + (inner.left - box.left - box.width / 2) * scale
  const top = videoHeight / 2 + (inner.top - box.top - box.height / 2) * scale
  canvas.width = inner.width * scale
  canvas.height = inner.height * scale
  canvas.getContext('2d', { willReadFrequently: true })!.drawImage(video, -Math.round(left), -Math.round(top))
  return true
}

/** A code counts as gone after this many scans without it, so that a few blurred images don't report it twice. */
const scansUntilGone = 8

/** Shows the camera image and scans for codes inside the frame; rejects if no camera is available. */
export async function openScanner(
  picture: HTMLVideoElement,
  frame: Element,
  kinds: CodeKind[],
): Promise<Scanner> {
  const stream = await navigator.mediaDevices.getUserMedia({
    video: { facingMode: 'environment', width: { ideal: 1280 }, height: { ideal: 720 } },
  })
  const camera = stream.getVideoTracks()[0]!
  const isOpen = () => camera.readyState === 'live'
  const setTorch = (torch: boolean) =>
    camera.applyConstraints({ advanced: [{ torch } as MediaTrackConstraintSet] })
  try {
    picture.srcObject = stream
    const [reader] = await Promise.all([codeReader(kinds), picture.play()])
    const canvas = document.createElement('canvas')
    /** For each code, the number of the last scan that saw it. */
    const lastSeen = new Map<string, number>()
    let scans = 0
    const isStillThere = (code: string) => scans - (lastSeen.get(code) ?? -Infinity) <= scansUntilGone

    async function scan() {
      if (!crop(picture, frame, canvas)) return
      const codes = (await reader.detect(canvas)).map(({ rawValue }) => rawValue)
      scans++
      const fresh = codes.find((code) => !isStillThere(code))
      for (const code of codes) if (code === fresh || isStillThere(code)) lastSeen.set(code, scans)
      return fresh
    }

    return {
      async next() {
        while (isOpen()) {
          const code = await scan()
          if (code && isOpen()) return code
          await new Promise((resolve) => setTimeout(resolve, 100))
        }
      },
      forget: (code) => lastSeen.delete(code),
      torch: 'torch' in camera.getCapabilities() ? setTorch : undefined,
      close: () => camera.stop(),
    }
  } catch (error) {
    camera.stop()
    throw error
  }
}
