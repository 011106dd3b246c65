import { Capacitor } from '@capacitor/core'
import { pickFiles } from './files'

/** Takes a photo; undefined if the user cancels. */
export const takePhoto = () => picture('camera')
/** Lets the user pick a picture from the gallery; undefined if the user cancels. */
export const pickPhoto = () => picture('gallery')

async function picture(from: 'camera' | 'gallery'): Promise<File | undefined> {
  if (!Capacitor.isNativePlatform()) return fileFromBrowser(from === 'camera')
  const { Camera } = await import('@capacitor/camera')
  try {
    const photo =
      from === 'camera'
        ? await Camera.takePhoto({ correctOrientation: true })
        : (await Camera.chooseFromGallery({ limit: 1 })).results[0]
    if (!photo?.webPath) return undefined
    const data = await (await fetch(photo.webPath)).blob()
    return new File([data], (photo.uri ?? photo.webPath).split('/').at(-1) ?? 'photo.jpg', {
      type: data.type,
    })
  } catch (error) {
    if (/cancel/i.test(String(error))) return undefined
    throw error
  }
}

/** Browsers use the file dialog, which on a phone offers the camera. */
async function fileFromBrowser(camera: boolean): Promise<File | undefined> {
  const [file] = await pickFiles({ accept: 'image/*', ...(camera && { capture: 'environment' }) })
  return file
}

const jpeg = 'image/jpeg'

/** The formats that a canvas can encode, by file extension. */
const formats: Record<string, string> = { jpg: jpeg, jpeg, png: 'image/png', webp: 'image/webp' }

/** Compresses a picture, scaled to `width` if given. If the format has to change, so does the file extension. */
export async function compress(
  photo: File,
  { width, quality }: { width?: number; quality: number },
): Promise<File> {
  const [, stem, extension = ''] = /^(.*?)(?:\.(\w+))?$/s.exec(photo.name) ?? []
  const originalType = formats[extension.toLowerCase()]
  const type = originalType ?? (/^(gif|avif)$/i.test(extension) ? formats.png : jpeg)
  const picture = await createImageBitmap(photo)
  const scale = width ? width / picture.width : 1
  const canvas = document.createElement('canvas')
  canvas.width = Math.round(picture.width * scale)
  canvas.height = Math.round(picture.height * scale)
  const context = canvas.getContext('2d')!
  // JPEG has no transparency, and would make it black.
  context.fillStyle = type === jpeg ? 'white' : 'transparent'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.drawImage(picture, 0, 0, canvas.width, canvas.height)
  picture.close()
  const data = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, type, quality / 100))
  // iOS has little memory for canvases and frees it late.
  canvas.width = 0
  if (!data) throw new Error('照片无法压缩')
  const name = data.type === originalType ? photo.name : `${stem}.${data.type === jpeg ? 'jpg' : 'png'}`
  return new File([data], name, { type: data.type })
}
