/*
 * Shows a transfer request to its approver, who can pick another letter, attach files, and approve
 * or reject. `read` fetches the request and sets the form to its letter. The chosen letter's path
 * is then derived from form and request, and drives both the preview and the download button.
 * Either decision carries what `edits` finds changed.
 */
import { trackInitialized } from '#device/analytics'
import { saveAndOpen } from '#device/files'
import { approve, askAndReject, type Edits } from '#features/approvals/decide'
import type { ApprovalRecord } from '#features/approvals/record'
import { RequestPopup, required } from '#features/approvals/requestPopup'
import { html, nothing, t } from '#frame/view'
import { quiet } from '#server/servers'
import { uploadImgPdfFile } from '#server/storedFiles'
import { Attachments, attachmentRow } from '#ui/attachments'
import { select } from '#ui/choices'
import { dayText } from '#ui/dayName'
import { facts } from '#ui/facts'
import { fold } from '#ui/fold'
import { Following } from '#ui/following'
import { Form } from '#ui/form'
import { PdfPages } from '#ui/pdfPages'
import { noDocument } from '#ui/storedAttachment'
import { transferFileRules } from '../files'
import { getTransferRequest, getTransferSasUrl, type RequestedTransfer } from './approval.server'

/**
 * An empty value is shown as NA, so that its row keeps its place instead of looking forgotten.
 */
const orNA = (values: Record<string, string>) =>
  facts(Object.fromEntries(Object.entries(values).map(([label, value]) => [label, value || 'NA'])))

/** An employee's move to another place or position, with the letter that goes with it. */
export default class TransferApproverPopup extends RequestPopup<RequestedTransfer> {
  protected readonly heading = 'Transfer'
  private form = new Form(this, { letterId: '' })
  /**
   * Uploading gives each file a stored name, and it is these names that go with the decision, not
   * the files themselves.
   */
  private files = new Attachments(
    this,
    async file => (await uploadImgPdfFile(file, { folder: 'TransferManagement/tempfiles' })).name,
    transferFileRules(),
  )
  private pages = new PdfPages(this)
  /**
   * The path is what is followed: choosing another letter changes it and brings up that letter's
   * pages. Anything but a PDF yields no path here and so no preview, though `body` still offers it
   * for download. Without an address there is nothing to read.
   */
  protected override readonly letter = new Following(
    this,
    () => /\.pdf$/i.test(this.letterPath ?? '') && this.letterPath,
    async path => {
      const address = await getTransferSasUrl(this.record, path, quiet)
      return address ? this.pages.read(address) : undefined
    },
  )

  override init() {
    trackInitialized('Transfer_Approvals')
  }

  protected async read(record: ApprovalRecord) {
    const transfer = required(await getTransferRequest(record))
    // Starting from the letter on record is what lets `edits` recognise a change. Left at '', the
    // form would differ from any letter already set, and an untouched request would count as
    // edited.
    this.form.reset({ letterId: transfer.applicableLetterId })
    return transfer
  }

  /**
   * Undefined until the request has been read, and also where the chosen id is not among its
   * letters.
   */
  private get letterPath() {
    const { letterId } = this.form.values
    return this.details.value?.letters.find(({ LetterId }) => LetterId === letterId)?.LetterPath
  }

  /** Another letter and own documents go with the decision. */
  private edits({ applicableLetterId }: RequestedTransfer): Edits {
    const files = this.files.data
    const { letterId } = this.form.values
    // With nothing changed the decision goes out without edits. Otherwise both values are sent,
    // even if only one changed: letter '1' changed to '3' with no file gives
    // {"letterId":"3","files":[]}.
    if (!files.length && letterId === applicableLetterId) return {}
    return { XMLVariable1: JSON.stringify({ letterId, files }) }
  }

  protected override approve(transfer: RequestedTransfer) {
    return approve(this.record, { edits: this.edits(transfer) })
  }

  /**
   * A rejection carries the letter and the files just as an approval does.
   */
  protected override reject(transfer: RequestedTransfer) {
    return askAndReject(this.record, { edits: this.edits(transfer) })
  }

  /**
   * `stored` finds the file on the server, while `name` is what it is saved as. A letter passes
   * only its path, which then serves as both.
   */
  private async download(stored: string, name = stored) {
    if (!navigator.onLine) this.close()
    const address = await getTransferSasUrl(this.record, stored)
    // No address means that there is nothing to save, and the user is told so.
    if (address) await saveAndOpen({ address, name })
    else noDocument()
  }

  protected body(transfer: RequestedTransfer) {
    const { letterPath } = this
    const { attributes, letters, attachments, history } = transfer
    // The name and the person who raised the request are repeated on the attributes, so the first
    // one speaks for all. A request without attributes leaves these two rows out.
    const [first] = attributes
    // The entry "None" is passed to the list only while no letter is chosen.
    const { letterId } = this.form.values
    return html`
      ${first ? orNA({ 'Employee name': first.EmployeeName, 'Raised by': first.InitiatedBy }) : nothing}
      ${facts({
        Action: transfer.action,
        'Initiated by': transfer.initiator,
        'Effective date': dayText(transfer.effectiveDate),
        Reason: transfer.reason,
      })}
      ${attributes.map(({ Attribute, CurrentAttribute, RecommendedAttribute }) =>
        fold(Attribute || 'NA', orNA({ 'Old value': CurrentAttribute, 'New value': RecommendedAttribute })),
      )}
      <div class="form my-3">
        ${select({
          label: t('Applicable letter'),
          ...this.form.bind('letterId'),
          isDisabled: !this.isOpen,
          empty: letterId ? undefined : t('None'),
          choices: letters.map(({ LetterId, LetterName }) => ({ value: LetterId, label: LetterName })),
        })}
        ${this.letter.show(this.pages.show, { failed: t('The letter did not load') })}
        ${
          letterPath
            ? html`<button class="btn btn-link justify-content-start" @click=${() => this.download(letterPath)}>
                <i class="bi bi-download"></i>${t('Download the letter')}
              </button>`
            : nothing
        }
        ${attachments.map(({ FileName, StoredName }) =>
          attachmentRow({
            name: FileName || StoredName,
            open: () => this.download(StoredName, FileName || StoredName),
          }),
        )}
        ${this.isOpen ? this.files.show() : nothing}
      </div>
      ${
        history.length
          ? fold(
              t('History'),
              history.map(
                ({ EmployeeName, CreatedDate, InitiatedBy, Remark }) =>
                  html`<div class="mb-3">
                  ${orNA({
                    'Employee name': EmployeeName,
                    'Date created': CreatedDate,
                    'Initiated by': InitiatedBy,
                    Remarks: Remark,
                  })}
                </div>`,
              ),
              false,
            )
          : nothing
      }`
  }
}
