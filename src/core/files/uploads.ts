import { alert, choose, during } from '../../platform/dialogs'
import { compress, pickPhoto, takePhoto } from '../../platform/camera'
import { plainName } from '../../platform/files'
import type { Answer } from '../api/answers'
import { sendSigned, type ApiClient } from '../api/apiClient'
import type { Outcome } from '../api/transport'

/** The record that a photo belongs to, and how the file service stores it. */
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

/**
 * The upload variants: the URL, the form parts in order, and the width that a gallery photo is scaled to
 * (null keeps its size).
 */
const variants = {
  uploadImage: { url: 'newuploadserverurl', parts: [...attachmentParts, ...flags], galleryWidth: null },
  uploadImageWithWaterMark: {
    url: 'newuploadserverurl',
    parts: [...attachmentParts, 'watermark_address', ...flags],
    galleryWidth: 600,
  },
  uploadZuzarImage: { url: 'newuploadXunhuserverurl', parts: ['file_clienttype'], galleryWidth: 600 },
} as const

type UploadVariant = keyof typeof variants

const isStored = (answer: Answer) => answer.success === true

/** The stored name: the picked one with the photo's time before its extension. */
export const storedName = ({ name, lastModified }: File) =>
  `${name.split('.')[0]}${lastModified}.${name.split('.').at(-1)}`

const renamed = (photo: File) =>
  new File([photo], `${Math.floor(Math.random() * 1e8)}${photo.name}`, { type: photo.type })

export const galleryWidthOf = (variant: UploadVariant) => variants[variant].galleryWidth

/** Lets the user take or pick one photo, and compresses it; undefined if cancelled or failed. */
export async function choosePhoto({
  gallery,
  galleryWidth = 600,
}: {
  gallery: boolean
  galleryWidth?: number | null
}) {
  const sources = [{ text: '拍照' }, ...(gallery ? [{ text: '从相册选择' }] : [])]
  const source = await choose(sources, { title: '选择照片' })
  if (!source) return
  const fromGallery = source !== sources[0]
  const picked = await (fromGallery ? pickPhoto() : takePhoto()).catch(() => void alert('选择照片失败！'))
  if (!picked) return
  const width = fromGallery ? galleryWidth : 600
  const plain = new File([picked], plainName(picked.name), { type: picked.type })
  // An unscaled picture gets a unique name, because gallery names repeat.
  return during('', () =>
    compress(width ? plain : renamed(plain), { width: width ?? undefined, quality: 80 }),
  ).catch((error: unknown) => void alert(`照片压缩失败${String(error)}`))
}

export function upload(
  api: ApiClient,
  variant: UploadVariant,
  params: Partial<UploadParams>,
  photo: File,
): Promise<Outcome> {
  const { url, parts } = variants[variant]
  const form = new FormData()
  const values = { ...params, file_clienttype: api.settings.mobile_sc_lx }
  for (const part of parts) form.append(part, String(values[part] ?? (part.startsWith('is_') ? false : '')))
  form.append('file_name', storedName(photo))
  form.append('uploadkey', photo, photo.name)
  return sendSigned(api.settings[url], form, isStored)
}

/** The error message for a failed upload; undefined if it succeeded. */
export function uploadErrorOf(outcome: Outcome): string | undefined {
  if (outcome.is === 'accepted') return
  const [status, reason] =
    outcome.is === 'lost' ? [outcome.status, '请稍后重试'] : [200, (outcome.answer as { msg?: string }).msg]
  return `上传失败，status：${status}，错误信息：${reason ?? ''}`
}
