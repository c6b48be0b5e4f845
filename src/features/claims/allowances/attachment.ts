import { textMessages } from '#base/texts'
import type { AnyView } from '#frame/view'
import { Attachments } from '#ui/attachments'
import { downloadBill, uploadBill } from '../core/bills'
import { photo } from '../form/variants'

interface Options {
  label: string
  /** Says what to attach, where the label doesn't. */
  hint?: string
  claimTypeId: () => string
  hasBearer?: boolean
}

/** One document of a form. It shows under its stored name, which downloads it. */
export class ClaimAttachment {
  readonly #files: Attachments<string>
  readonly #claimTypeId: () => string

  constructor(host: AnyView, { label, hint, claimTypeId, hasBearer }: Options) {
    const { errorTitle: refusalTitle } = textMessages.messageTitle
    const folder = 'ClaimManagementSystem/tempfiles'
    const upload = (file: File) => uploadBill(file, { folder, hasBearer, refusalTitle })
    this.#claimTypeId = claimTypeId
    this.#files = new Attachments(host, upload, {
      label,
      hint,
      photo,
      nameOf: name => name,
      open: this.#open,
    })
  }

  #open = (name: string) => {
    const type = this.#claimTypeId()
    return downloadBill(name, { ClaimTypeID: type, ClaimSubTypeID: 0, ClaimID: type })
  }

  /** Empty while there is none. */
  get name() {
    return this.#files.data[0] ?? ''
  }

  get isChanged() {
    return !!this.name
  }

  /** Holds the stored file of this name, or none. */
  reset(name = '') {
    this.#files.set(name ? [{ name, data: name, open: () => this.#open(name) }] : [])
  }

  show(shown?: Parameters<Attachments<string>['show']>[0]) {
    return this.#files.show(shown)
  }
}
