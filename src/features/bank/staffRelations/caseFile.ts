import { dataAddressOf } from '#base/checks'
import { openFile } from '#device/files'
import { type AnyView, nothing, t } from '#frame/view'
import { map, type Read, record, text } from '#server/read'
import { Attachments, attachmentRow } from '#ui/attachments'
import { fileNameIn } from '#ui/documents'

/** A file that the server keeps with a case; nothing where there is none. */
export const storedFile = map(record({ fileName: text, filePath: text }), ({ fileName, filePath }) =>
  filePath ? { name: fileName, address: filePath } : undefined,
)

type StoredFile = Read<typeof storedFile>

/** `filepath` carries the content as Base64. A name without a content keeps the stored file. */
export interface SentFile {
  filename: string
  filepath: string
}

const shown = ({ name, address }: NonNullable<StoredFile>) => ({
  name: name || t('Attachment'),
  open: () => openFile(address, name || fileNameIn(address)),
})

export const storedFileRow = (file: StoredFile) => (file ? attachmentRow(shown(file)) : nothing)

async function encode(file: File): Promise<SentFile> {
  const address = await dataAddressOf(file)
  return { filename: file.name, filepath: address.slice(address.indexOf(',') + 1) }
}

/** The one file that travels within a form. */
export class CaseFile extends Attachments<SentFile> {
  constructor(host: AnyView) {
    super(host, encode)
  }

  get sent(): SentFile {
    return this.data[0] ?? { filename: '', filepath: '' }
  }

  startWith(file: StoredFile) {
    this.set(file ? [{ ...shown(file), data: { filename: shown(file).name, filepath: '' } }] : [])
  }
}
