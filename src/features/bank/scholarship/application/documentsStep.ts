/*
 * Keeps the step of a draft in which its documents are attached, reused, replaced, viewed or
 * removed. The list of document types is fetched for the transaction's id, and what the user
 * changes afterwards is laid over it from a map, so the fetched list itself is left as it came. A
 * change awaits the server's reply and then goes through one setter, which also asks the host to
 * redraw. The check works on the same overlaid list as the rows, so both agree on what is missing.
 */
import { dotted } from '#base/lines'
import { chooseFile, photosAndPdfs } from '#device/chosenFiles'
import { toastAlert } from '#frame/toast'
import { type AnyView, html, t } from '#frame/view'
import type { Id } from '#server/read'
import { askToRemove } from '#ui/attachments'
import { faultText } from '#ui/field'
import { Following } from '#ui/following'
import { documentRow, viewDocument } from '../requests/documents'
import {
  type DocumentType,
  deleteDocument,
  getDocuments,
  type StoredDocument,
  storeDocument,
  tieDocument,
} from './application.server'

const isAttached = ({ fileActualname, blobFileName }: StoredDocument) => !!(fileActualname || blobFileName)

const nameOf = (type: DocumentType) => type.tranTypeDescription || type.tranTypeCode || t('Document')

/** The documents of a draft. Each change is made on the server first. */
export class DocumentsStep {
  /** What was attached or removed since the list came, by the types' ids. */
  readonly #changed = new Map<number, StoredDocument>()
  /**
   * Stays set after the first check, so a required row that is emptied later is marked at once.
   */
  #isChecked = false
  readonly #types
  readonly #host: AnyView
  readonly #transactionId: () => Id | undefined
  readonly #earlier: () => DocumentType[] | undefined

  /** `earlier` are those of a request that came to nothing. */
  constructor(host: AnyView, transactionId: () => Id | undefined, earlier: () => DocumentType[] | undefined) {
    this.#earlier = earlier
    this.#host = host
    this.#transactionId = transactionId
    this.#types = new Following(host, transactionId, getDocuments)
  }

  /**
   * A type without an entry in the map comes out as fetched, since spreading undefined adds
   * nothing. It is an arrow field because `check` hands it bare to `map`, where a method would
   * lose `this`.
   */
  #asItStands = (type: DocumentType) => ({ ...type, ...this.#changed.get(type.tranTypeId) })

  #set({ tranTypeId }: DocumentType, stored: StoredDocument) {
    this.#changed.set(tranTypeId, stored)
    this.#host.requestUpdate()
  }

  async #attach(type: DocumentType) {
    const file = await chooseFile({ endings: photosAndPdfs, title: 'Warning' })
    // Without a chosen file nothing is sent. If storing fails, `#set` isn't reached and the row
    // keeps its former state.
    if (file) this.#set(type, await storeDocument(this.#transactionId()!, type.tranTypeId, file))
  }

  async #reuse(type: DocumentType, earlier: DocumentType) {
    this.#set(type, await tieDocument(this.#transactionId()!, type.tranTypeId, earlier))
  }

  async #remove(type: DocumentType) {
    if (!(await askToRemove())) return
    const message = await deleteDocument(this.#transactionId()!, type.tranTypeId)
    if (message) toastAlert(t(message))
    // Both names are emptied, because `isAttached` takes either one as the sign of a file. The
    // entry stays in the map to cover the fetched names.
    this.#set(type, { fileActualname: '', blobFileName: '' })
  }

  /** True where each required document is attached; otherwise it marks those that are not. */
  async check() {
    // Without an answer `isMissing` is undefined, so the result also asks for `types`. An empty
    // list passes, as nothing in it is missing.
    const types = await this.#types.answer()
    const isMissing = types?.map(this.#asItStands).some(one => one.isMandatory && !isAttached(one))
    this.#isChecked = true
    this.#host.requestUpdate()
    // The marks are in the page only after this redraw; without the wait the query below would
    // find none on the first check.
    await this.#host.updateComplete
    this.#host.querySelector('.invalid-feedback')?.scrollIntoView({ block: 'center' })
    return !!types && !isMissing
  }

  #row(type: DocumentType, isNewFileFixed: boolean) {
    const attach = () => this.#attach(type)
    if (!isAttached(type)) {
      const isMissed = this.#isChecked && type.isMandatory
      const earlier = this.#earlier()?.find(one => one.tranTypeId === type.tranTypeId && one.blobFileName)
      const need = t(type.isMandatory ? 'Required' : 'Optional')
      return html`
        ${documentRow(nameOf(type), dotted(need, earlier && t('Sent before'), earlier?.fileActualname), {
          Attach: attach,
          'Use it again': !!earlier && (() => this.#reuse(type, earlier)),
        })}
        ${faultText(isMissed ? `${t('Please attach')}: ${nameOf(type)}` : undefined)}`
    }
    // Only attached types get this far, so an entry in the map means a file stored since the list
    // came, not a removal.
    const isFixed = isNewFileFixed && this.#changed.has(type.tranTypeId)
    return documentRow(
      nameOf(type),
      html`<i class="bi bi-check-circle-fill text-success-emphasis"></i> ${type.fileActualname || t('Attached')}`,
      {
        View: !isFixed && (() => viewDocument(type.blobFileName)),
        Replace: !isFixed && attach,
        Remove: () => this.#remove(type),
      },
    )
  }

  /** With `isNewFileFixed` a file that was just attached can only be removed. */
  show(isNewFileFixed: boolean) {
    return this.#types.show(
      types => html`<small>${t('PDF, JPEG or PNG, up to 5 MB')}</small>
        ${types.map(type => this.#row(this.#asItStands(type), isNewFileFixed))}`,
      { empty: { title: t('No documents are needed') } },
    )
  }
}
