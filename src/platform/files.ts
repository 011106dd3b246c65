import { Capacitor } from '@capacitor/core'

/** The name of a file without any folder, whatever others have written into it. */
export function plainName(name: string): string {
  const last = name.split(/[/\\]/).at(-1) ?? ''
  // eslint-disable-next-line no-control-regex
  return last.replace(/[\u0000-\u001f:*?"<>|]/g, '').replace(/^\.+$/, '') || '未命名文件'
}

/** Saves a file among the app's documents and shows it with the phone's viewer for its type. */
export async function saveAndOpen(name: string, data: Blob) {
  if (!Capacitor.isNativePlatform()) {
    const link = document.createElement('a')
    link.href = URL.createObjectURL(data)
    link.download = name
    link.click()
    return
  }
  const [{ Filesystem, Directory }, { FileViewer }] = await Promise.all([
    import('@capacitor/filesystem'),
    import('@capacitor/file-viewer'),
  ])
  const { uri } = await Filesystem.writeFile({
    path: name,
    data: await base64(data),
    directory: Directory.Documents,
  })
  await FileViewer.openDocumentFromLocalPath({ path: uri })
}

function base64(data: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.addEventListener('load', () => resolve(String(reader.result).split(',')[1] ?? ''))
    reader.addEventListener('error', () => reject(reader.error))
    reader.readAsDataURL(data)
  })
}
