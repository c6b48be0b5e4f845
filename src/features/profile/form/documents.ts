import { getCompanyCode, getEmployeeCode } from '#base/identity'
import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { sessionVars } from '#base/vars'
import { chooseFile, endingOf } from '#device/chosenFiles'
import { openFile, saveDocument } from '#device/files'
import { loading } from '#frame/loader'
import { confirm } from '#frame/popups'
import { ajaxErrorCall, RequestError } from '#server/errors'
import { getClaimSasURL, uploadImgPdfFile } from '#server/storedFiles'

declare global {
  interface SessionVars {
    /** Where the phone's copy of a document lies, by its name with "-" for each blank. */
    _fileDocPath: Record<string, string>
  }
}

export interface DocumentOptions {
  /** The endings that a field takes, in capitals. */
  documentTypes?: string[]
  /** The record keeps its documents' names in lower case. */
  hasLowerCaseDocuments?: boolean
}

const usualTypes = ['JPG', 'JPEG', 'PNG', 'DOC', 'DOCX', 'PDF']

export const copyName = (name: string) => name.replaceAll(' ', '-')

export function localCopies() {
  sessionVars._fileDocPath ??= {}
  return sessionVars._fileDocPath
}

/**
 * The phone has one file of a name: a new one takes the place of any other. `copies` are those from before the download,
 * which may outlast the login.
 */
export function keepCopy(copies: Record<string, string>, key: string, path: string) {
  for (const [other, kept] of Object.entries(copies)) if (kept === path) delete copies[other]
  copies[key] = path
}

/** The profile's documents lie in a folder of their own within the company's. */
export const documentAddress = (link: string, company: string) =>
  link.replace(company.toLowerCase(), '$&/Documents/ED')

/** Nothing after a failure, which is told. */
async function getSasURL(name: string) {
  try {
    return documentAddress(await getClaimSasURL(name).finally(loading()), getCompanyCode())
  } catch (error) {
    if (!(error instanceof RequestError)) throw error
    await ajaxErrorCall(error)
  }
}

/** Attaches, shows and removes the documents of a form. */
export class ProfileDocuments {
  /** Of those that were attached here. */
  readonly #addresses = new Map<string, string>()
  readonly #options: () => DocumentOptions

  constructor(options: () => DocumentOptions) {
    this.#options = options
  }

  get #types() {
    return this.#options().documentTypes ?? usualTypes
  }

  get hint() {
    return t('Valid Types: {types} (Max Limit : 5MB)', { types: this.#types.join(', ') })
  }

  #kept(name: string) {
    return this.#options().hasLowerCaseDocuments ? name.toLowerCase() : name
  }

  /** Gives the name under which the chosen file is stored; nothing where none was chosen, or a wrong one. */
  async uploadDocument() {
    const file = await chooseFile({ endings: [...new Set(this.#types.map(endingOf))] })
    if (!file) return
    const { name, address } = await uploadImgPdfFile(file, {
      folder: 'ED',
      name: file.name,
      part: 'FileObject',
      fields: {},
      headers: { data: 'multipart/form-data', EmployeeCode: getEmployeeCode(), TokenValue: getCompanyCode() },
    })
    this.#addresses.set(this.#kept(name), address)
    return this.#kept(name)
  }

  async viewDocument(name: string) {
    const copies = localCopies()
    const path = copies[copyName(name)] ?? (await this.#downloadDoc(name))
    if (!path) return
    keepCopy(copies, copyName(name), path)
    await openFile(path, name)
  }

  async #downloadDoc(name: string) {
    const address = this.#addresses.get(name) || (await getSasURL(this.#kept(name)))
    return address && saveDocument({ address, name })
  }

  /** Asks the user; true where the document is to go. */
  async closeDocument(name: string) {
    const isAgreed = await confirm({
      title: t(textMessages.messageTitle.ohSnapTitle),
      message: t('Are you sure you want to remove this document'),
      btnText: t('Remove'),
      isDanger: true,
    })
    if (isAgreed) delete localCopies()[copyName(name)]
    return !!isAgreed
  }
}
