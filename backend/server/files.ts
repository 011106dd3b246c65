import { timeText } from './dates'
import { refuse } from './responses'

export interface StoredFile {
  file_id: number
  file_realname: string
  form_id: string
  form_type: string
  /** From what kind of device it came; 2 is a phone. */
  file_clienttype: number
  make_date: string
  content: Blob
}

export const fileRow = ({ content, ...file }: StoredFile) => ({ ...file, file_size: content.size })

/** The file service: attachments by their owner and kind, and the files of messages, which have no owner. */
export class Files {
  private files: StoredFile[] = []
  private lastId = 5000

  add(form: FormData, parts: string[]): StoredFile {
    for (const part of [...parts, 'file_clienttype', 'file_name', 'uploadkey']) {
      if (!form.get(part)) refuse(`上传缺少 ${part}`)
    }
    const content = form.get('uploadkey')
    if (!(content instanceof Blob)) return refuse('uploadkey 应为文件')
    return this.keep(content, String(form.get('file_name')), {
      form_id: String(form.get('form_id') ?? ''),
      form_type: String(form.get('form_type') ?? ''),
      file_clienttype: Number(form.get('file_clienttype')),
    })
  }

  /** Keeps a file whose owner may be named later. */
  keep(
    content: Blob,
    file_realname: string,
    owner = { form_id: '', form_type: '', file_clienttype: 2 },
  ): StoredFile {
    const file = { file_id: ++this.lastId, file_realname, ...owner, make_date: timeText(new Date()), content }
    this.files.push(file)
    return file
  }

  of(formId: string, formType: string): StoredFile[] {
    return this.files.filter((file) => file.form_id === formId && file.form_type === formType)
  }

  /** What is known of each file, without its content. */
  list() {
    return this.files.map(fileRow)
  }

  find(fileId: number): StoredFile | undefined {
    return this.files.find(({ file_id }) => file_id === fileId)
  }

  remove(fileId: number): void {
    const file = this.find(fileId) ?? refuse('附件不存在')
    this.files = this.files.filter((other) => other !== file)
  }
}
