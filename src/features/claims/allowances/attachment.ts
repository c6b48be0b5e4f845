import { textMessages } from '#frame/texts'
import type { AnyView } from '#frame/view'
import { Attachments } from '#ui/attachments'
import { downloadBill, uploadBill } from '../core/bills'
import { photo } from '../form/variants'

interface Options {
  label: string
  claimTypeId: () => string
  hasBearer?: boolean
}

/** One document of a form. It shows under its stored name, which downloads it. */
export class ClaimAttachment {
  readonly #files: Attachments<string>
  readonly #claimTypeId: () => string

  constructor(host: AnyView, { label, claimTypeId, hasBearer }: Options) {
    const { errorTitle: refusalTitle } = textMessages.messageTitle
    const folder = 'ClaimManagementSystem/tempfiles'
    const upload = (file: File) => uploadBill(file, { folder, hasBearer, refusalTitle })
    this.#claimTypeId = claimTypeId
    this.#files = new Attachments(host, upload, { label, photo, onChange: () => this.reset(this.name) })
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
    const type = this.#claimTypeId()
    const open = () => downloadBill(name, { ClaimTypeID: type, ClaimSubTypeID: 0, ClaimID: type })
    this.#files.set(name ? [{ name, data: name, open }] : [])
  }

  show() {
    return this.#files.show()
  }
}
