/*
 * Shows a request to change an employee's records and takes the approver's decision on it. The
 * read fetches either nominees or a change, depending on the sub-module, and the body draws
 * whichever came. Beside it a second fetch looks for a letter, which is drawn as PDF pages and can
 * be saved. Files that the approver attaches travel with both approval and rejection through the
 * same edits.
 */
import './dossier.css'
import { endingOf, pictures } from '#device/chosenFiles'
import { saveAndOpen } from '#device/files'
import { noteSection } from '#features/approvals/approvalSheet'
import { approve, askAndReject, type Edits } from '#features/approvals/decide'
import { type ApprovalRecord, isOneOf } from '#features/approvals/record'
import { RequestPopup, required } from '#features/approvals/requestPopup'
import { tell } from '#frame/popups'
import { html, nothing, state, t } from '#frame/view'
import { uploadImgPdfFile } from '#server/storedFiles'
import { checkSessionAliveAPICall } from '#session/idle'
import { Attachments } from '#ui/attachments'
import { type ComparedFields, comparison, fieldList, recordTable } from '#ui/comparison'
import { documentButton } from '#ui/documents'
import { PdfPages } from '#ui/pdfPages'
import { Fetched } from '#ui/states'
import { storedAt } from '#ui/storedAttachment'
import { type Customer, customerFacts, verifyCIFNumber } from '../records/bankCustomer'
import {
  type DossierChange,
  getEmpDossData,
  getEmpDossNominationsData,
  getLetter,
  getPassportCertificateRequestID,
} from './dossier.server'

/**
 * The read sets just one of the two, and the body shows the one that is there.
 */
interface Dossier {
  change?: DossierChange
  nominees?: ComparedFields[]
}

/** What the record keeps for the servers alone, or what is shown in its own way. */
const hidden = ['ActionType', 'EmployeeCode', 'StagingId', 'RejectRemarks', 'UploadedDocument']

/** Where the letters come from, by the request's sub-module and the kind of letter. */
const letters: Record<string, Record<string, string>> = {
  passportcertificatedetails: {
    NOC: 'getEmployeeNOCPdf',
    IdentityCertificate: 'getEmployeeIdentityCertificatePdf',
    PriorIntimationLetter: 'getEmployeePriorIntimationLetterPdf',
    PrivateVisitAbroad: 'getEmployeePrivateVisitToAbroadPdf',
  },
  nominationdetails: { Gratuity: 'getEmployeeGratuityForm' },
}

/**
 * For an addition the new record stands in the place of the earlier one, so both the action and
 * the values are read from there. A missing action counts as a change.
 */
const isAdded = ({ before }: DossierChange) => isOneOf(String(before.ActionType ?? ''), 'add')

/** The record as it is to be. */
const wanted = (change: DossierChange) => (isAdded(change) ? change.before : change.after)

/**
 * The number may stand under either of two keys. Where both are empty the result is '', and then
 * no button to validate it appears.
 */
const customerNumber = (change: DossierChange) => {
  const record = wanted(change)
  return String(record.CIFNumber || record['CIF Number'] || '').trim()
}

/** A change of an employee's records: what is added, or what becomes of each changed field. */
export default class EmployeeDossierPopup extends RequestPopup<Dossier> {
  protected readonly heading = 'Employee Details'
  @state() private customer?: Customer
  private files = new Attachments(
    this,
    async file => (await uploadImgPdfFile(file, { folder: 'EmployeeDossier/tempfiles' })).name,
  )
  private pages = new PdfPages(this)
  /**
   * Takes the place of the base class's letter. As the dossier tests show, Approve waits for it to
   * come or to fail twice.
   */
  protected override readonly letter = new Fetched(this, () => this.readLetter())

  override init() {
    checkSessionAliveAPICall()
  }

  protected async read(record: ApprovalRecord): Promise<Dossier> {
    if (isOneOf(record.subModuleCode, 'nominationdetails'))
      return { nominees: required(await getEmpDossNominationsData(record)) }
    return { change: required(await getEmpDossData(record)) }
  }

  /** The approver's own documents go with the decision. */
  private get edits(): Edits {
    // Without files the decision carries no XMLVariable1 at all, rather than one with an empty
    // list.
    const files = this.files.data
    return files.length ? { XMLVariable1: JSON.stringify({ files }) } : {}
  }

  protected override approve() {
    return approve(this.record, { edits: this.edits })
  }

  protected override reject() {
    return askAndReject(this.record, { edits: this.edits })
  }

  private async validateCIF(cifNumber: string) {
    // Set before the check, so a number that finds nobody also clears the customer shown from an
    // earlier press.
    this.customer = await verifyCIFNumber(cifNumber)
    if (!this.customer) await tell('No data found')
  }

  /**
   * The sub-module picks a set of letters, and the kind of letter picks the request within it. For
   * instance, passportcertificatedetails with NOC and StagingId 7104 asks getEmployeeNOCPdf and
   * names the file "NOC 7104.pdf". Undefined means that there is no letter: the sub-module has
   * none, the kind is unknown, or the file came back empty. An error thrown on the way shows as a
   * failed load instead.
   */
  private async readLetter() {
    const keys = letters[this.record.subModuleCode.toLowerCase()]
    if (!keys) return
    const letter = await getPassportCertificateRequestID(this.record)
    const key = keys[letter.TypeOfCertificate]
    const file = key && (await getLetter(key, letter))
    if (!file) return
    // Holds the whole file, so drawing and downloading need no further request.
    const address = `data:application/pdf;base64,${file}`
    const name = `${letter.TypeOfCertificate} ${letter.StagingId}.pdf`
    return { address, name, pdf: await this.pages.read(address, name) }
  }

  protected body({ change, nominees }: Dossier) {
    return html`
      ${nominees ? this.nominees(nominees) : nothing} ${change ? this.change(change) : nothing}
      ${this.letter.show(
        ({ address, name, pdf }) => html`<div class="mt-3">${this.pages.show(pdf)}</div>
          <button class="btn btn-link" @click=${() => saveAndOpen({ address, name })}>
            <i class="bi bi-file-earmark-pdf"></i>${t('Download the letter')}
          </button>`,
        { failed: t('The letter did not load') },
      )}
      ${this.isOpen ? html`<div class="form my-3">${this.files.show()}</div>` : nothing}`
  }

  private nominees(nominees: ComparedFields[]) {
    // Nominees without a form are dropped here. The table hides this column, since each form gets
    // its own button below.
    const forms = nominees.map(({ UploadedDocument }) => UploadedDocument).filter(Boolean)
    return html`${recordTable(nominees, { hidden })} ${forms.map(path => this.document(String(path)))}`
  }

  private change(change: DossierChange) {
    const { before, after, labels } = change
    const naming = { labels, hidden }
    const document = wanted(change).UploadedDocument
    // An added record shows any document it has; a changed one shows it only if its path differs
    // from the earlier one.
    const hasNewDocument = document && (isAdded(change) || document !== before.UploadedDocument)
    // On one's own request the number is left blank, which also removes the button to validate it.
    const number = this.isOwn ? '' : customerNumber(change)
    return html`
      ${isAdded(change) ? fieldList(before, naming) : comparison(before, after, naming)}
      ${hasNewDocument ? this.document(String(document)) : nothing}
      ${noteSection(t('Reason for the rejection'), String(before.RejectRemarks ?? ''))}
      ${
        number
          ? html`<button class="btn btn-light w-100 mt-3" @click=${() => this.validateCIF(number)}>
              ${t('Validate CIF')}
            </button>`
          : nothing
      }
      ${
        this.customer ? html`<div class="mt-3" role="status">${customerFacts(this.customer)}</div>` : nothing
      }`
  }

  private document(path: string) {
    // Keeps what follows the last "../": from "../../EmployeeDossier/scan.png" the place is
    // "EmployeeDossier/scan.png" and the name "scan.png". A path without "../" stays whole.
    const place = path.split('../').pop()!
    const name = place.split('/').pop()!
    // Only picture endings get a preview; the button below is there for every kind of file.
    const picture = pictures.includes(endingOf(name))
      ? html`<img class="dossier-picture" src=${storedAt(place)} alt=${name} />`
      : nothing
    return html`<div class="mt-3">
      ${picture} ${documentButton(storedAt(place), name)}
    </div>`
  }
}
