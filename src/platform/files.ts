import { Capacitor } from '@capacitor/core'
import type { FileInfo } from '@capacitor/filesystem'
import { toast } from './dialogs'

/** Sanitizes an untrusted file name: strips folders and illegal characters, and shortens what is too long. */
export function plainName(name: string): string {
  const last = name.split(/[/\\]/).at(-1) ?? ''
  // eslint-disable-next-line no-control-regex
  return shortened(last.replace(/[\u0000-\u001f:*?"<>|]/g, '').replace(/^\.+$/, '') || '未命名文件')
}

/** Phones store names of up to 255 bytes, or 85 Chinese characters. The extension is kept. */
function shortened(name: string): string {
  const extension = /\.[^.]{1,10}$/.exec(name)?.[0] ?? ''
  const characters = Array.from(name.slice(0, name.length - extension.length))
  const shortName = () => characters.join('') + extension
  while (new Blob([shortName()]).size > 255) characters.pop()
  return shortName()
}

/** The public folders of the phone. A browser keeps its own, which only the app sees. */
export const publicFolders = { documents: '本应用保存的文件', downloads: '手机的下载文件夹' }

export type SavedFile = Pick<FileInfo, 'name' | 'type' | 'size' | 'mtime'>

/** Loads the filesystem plugin, and resolves a path that begins with a public folder. */
async function locate(path: string) {
  const { Filesystem, Directory } = await import('@capacitor/filesystem')
  const [folder, ...segments] = path.split('/')
  const place =
    folder === 'documents'
      ? { directory: Directory.Documents, path: segments.join('/') }
      : { directory: Directory.ExternalStorage, path: ['Download', ...segments].join('/') }
  return { Filesystem, place }
}

/** Lists a folder; empty if the folder doesn't exist yet. */
export async function filesIn(folder: string): Promise<SavedFile[]> {
  const { Filesystem, place } = await locate(folder)
  try {
    return (await Filesystem.readdir(place)).files
  } catch (error) {
    if (/not exist/.test(String(error))) return []
    throw error
  }
}

/** Downloads a file in a browser, where displayed content could run scripts in the app's origin. */
function downloadInBrowser(name: string, data: Blob) {
  const link = document.createElement('a')
  link.href = URL.createObjectURL(data)
  link.download = name
  link.click()
  // Not at once: the browser may first ask the user whether to download the file.
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
}

/** Opens a file in the phone's viewer. A browser downloads it instead. */
export async function openFile(path: string) {
  const { Filesystem, place } = await locate(path)
  if (!Capacitor.isNativePlatform())
    return downloadInBrowser(path.split('/').at(-1) ?? '', (await Filesystem.readFile(place)).data as Blob)
  const { FileViewer } = await import('@capacitor/file-viewer')
  const { uri } = await Filesystem.getUri(place)
  return FileViewer.openDocumentFromLocalPath({ path: uri })
}

/** Saves a file in the app's documents under its sanitized name, and opens it if the phone can. */
export async function saveAndOpen(name: string, data: Blob) {
  const isNative = Capacitor.isNativePlatform()
  const path = `documents/${plainName(name)}`
  const { Filesystem, place } = await locate(path)
  try {
    await Filesystem.writeFile({ ...place, data: isNative ? await base64(data) : data })
  } catch {
    // A browser without room for the app's own copy can still download the file.
    if (!isNative) return downloadInBrowser(plainName(name), data)
    return toast('文件没有保存成功，请检查手机的存储空间', 'long')
  }
  await openFile(path).catch(() => undefined)
}

export function base64(data: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.addEventListener('load', () => resolve(String(reader.result).split(',')[1] ?? ''))
    reader.addEventListener('error', () => reject(reader.error))
    reader.readAsDataURL(data)
  })
}

/** Lets the user pick files; empty if the user cancels. */
export function pickFiles(options: {
  multiple?: boolean
  accept?: string
  capture?: string
}): Promise<File[]> {
  const input = Object.assign(document.createElement('input'), { type: 'file', hidden: true }, options)
  return new Promise((resolve) => {
    const finish = () => {
      removeEventListener('pointerdown', finish, true)
      input.remove()
      resolve([...(input.files ?? [])])
    }
    input.addEventListener('change', finish)
    input.addEventListener('cancel', finish)
    // Older web views send no `cancel`; the next touch of the page shows that the dialog is closed. That of a double tap comes
    // before it has opened.
    setTimeout(() => addEventListener('pointerdown', finish, true), 500)
    document.body.append(input)
    input.click()
  })
}
