import { alert, choose, waiting } from '../platform/dialogs'
import { compress, pickPhoto, takePhoto } from '../platform/camera'
import { plainName } from '../platform/files'
import type { Answer } from './answers'
import { sendSigned, type Office } from './office'

/** Whom a photo belongs to and how the file service keeps it. */
export interface UploadParams {
  form_id: string | number
  form_type: string
  save_type: string | number
  is_watermark?: boolean
  is_thumbnail?: boolean
  /** The address drawn into a watermark. */
  watermark_address?: string
}

const attachmentParts = ['save_type', 'form_type', 'form_id', 'file_clienttype'] as const
const flags = ['is_watermark', 'is_thumbnail'] as const

/** The three roads of a photo: where it goes, which parts travel in which order, and how wide a gallery photo becomes; null keeps its size. */
const roads = {
  uploadImage: { url: 'newuploadserverurl', parts: [...attachmentParts, ...flags], galleryWidth: null },
  uploadImageWithWaterMark: {
    url: 'newuploadserverurl',
    parts: [...attachmentParts, 'watermark_address', ...flags],
    galleryWidth: 600,
  },
  uploadZuzarImage: { url: 'newuploadXunhuserverurl', parts: ['file_clienttype'], galleryWidth: 600 },
} as const

export type UploadRoad = keyof typeof roads

const isStored = (answer: Answer) => answer.success === true

/** The stored name: the picked one with the time before its extension. */
export function storedName(name: string, now: number): string {
  return `${name.split('.')[0]}${now}.${name.split('.').at(-1)}`
}

/** Lets the user take or pick one photo and sends it while he waits; nothing when he has none to send. */
export async function sendPhoto<T>(
  { gallery, galleryWidth = 600 }: { gallery: boolean; galleryWidth?: number | null },
  sending: (photo: File) => Promise<T>,
): Promise<T | undefined> {
  const sources = [{ text: '拍照' }, ...(gallery ? [{ text: '从相册选择' }] : [])]
  const source = await choose(sources, { title: '选择照片' })
  if (!source) return
  const fromGallery = source !== sources[0]
  const picked = await (fromGallery ? pickPhoto() : takePhoto()).catch(() => void alert('选择照片失败！'))
  if (!picked) return
  const width = fromGallery ? galleryWidth : 600
  // A picture that keeps its size gets a name of its own, for those of the gallery repeat.
  const named = width ? picked : new File([picked], `${Math.floor(Math.random() * 1e8)}${picked.name}`)

  const done = waiting('')
  try {
    const photo = await compress(named, { width: width ?? undefined, quality: 80 }).catch(
      (error: unknown) => void alert(`照片压缩失败${String(error)}`),
    )
    if (!photo) return
    done('正在上传，请耐心等待！')
    return await sending(photo)
  } finally {
    done()
  }
}

/**
 * Uploads one photo of the user's.
 * Gives the file service's answer and the photo's own name; nothing when no photo was stored.
 */
export async function uploadPhoto(
  office: Office,
  road: UploadRoad,
  params: UploadParams | Record<string, never>,
  { gallery }: { gallery: boolean },
): Promise<{ answer: Answer & { fileId?: string }; name: string } | undefined> {
  const { url, parts, galleryWidth } = roads[road]
  const sent = await sendPhoto({ gallery, galleryWidth }, async (photo) => {
    const name = plainName(photo.name)
    const form = new FormData()
    const values: Partial<Record<(typeof parts)[number], unknown>> = {
      ...params,
      file_clienttype: office.settings.mobile_sc_lx,
    }
    for (const part of parts) {
      form.append(part, String(values[part] ?? (part.startsWith('is_') ? false : '')))
    }
    form.append('file_name', storedName(name, Date.now()))
    form.append('uploadkey', photo, name)
    return { name, outcome: await sendSigned(office.settings[url], form, isStored) }
  })
  if (!sent) return
  const { name, outcome } = sent
  if (outcome.is === 'accepted') {
    await alert('上传成功')
    return { answer: outcome.answer, name }
  }
  const [status, reason] =
    outcome.is === 'lost' ? [outcome.status, '请稍后重试'] : [200, (outcome.answer as { msg?: string }).msg]
  await alert(`上传失败，status：${status}，错误信息：${reason ?? ''}`)
}
