/*
 * Takes an appellant through the three steps of an appeal or review and turns the answers into the
 * object to be sent. The answers live in one form and the attachment in a case file, while the
 * user's details, the case numbers and the details of the chosen case are fetched. The case and
 * its kind are worked out from the form together with the fetched lists, so the checks, the screen
 * and the sent object use the worked-out values, not the raw ones. A stored request has to be
 * resumed first, since its case stays selectable only through what is remembered then.
 */
import { repeat } from 'lit/directives/repeat.js'
import { today } from '#base/days'
import { type AnyView, html, nothing, t } from '#frame/view'
import { radios, select } from '#ui/choices'
import { countedText } from '#ui/countedText'
import { faultText, field } from '#ui/field'
import { Following } from '#ui/following'
import { Form } from '#ui/form'
import { failedLine } from '#ui/states'
import { button, isConfirmed } from '../../staffButtons'
import { rowBinder, withKey } from '../boundRows'
import { CaseFile } from '../caseFile'
import { caseFacts, formPart } from '../caseParts'
import { type AppealStep, appellantFacts, caseBlock, tenureName } from './appealFacts'
import {
  type AppealValues,
  branchRule,
  emptyAppeal,
  emptyTenure,
  groundsRule,
  scaleRule,
  stepFaults,
  type TenureBlock,
} from './appealForm'
import {
  type Appeal,
  deleteTenureById,
  getAppealOrReviewCaseIds,
  getCaseDetailsById,
  getEmployeeDetails,
  type WrittenAppeal,
} from './appeals.server'

/**
 * This only takes the Add button away; a stored request with more tenures would still show them
 * all.
 */
const mostTenures = 3

/**
 * The order matters: the fetched lists of case numbers are matched to these words by position.
 */
const kinds = ['Appeal', 'Review']

const choicesOf = (...words: string[]) => words.map(value => ({ value, label: t(value) }))

/**
 * An id of 0 and empty strings count as nothing, so a fresh row is unfilled. A stored row stays
 * filled through its id, even when its texts have been cleared.
 */
const isFilled = ({ tenureId, scale, branch, fromDate, toDate }: TenureBlock) =>
  [tenureId, scale, branch, fromDate, toDate].some(Boolean)

/** The three steps as the appellant fills them. It asks for nothing while it isn't in use. */
export class AppealEditor {
  readonly form: Form<AppealValues>
  /**
   * Kept apart from the form, whose values change as the user picks another case.
   */
  #stored = { caseId: '', kind: '' }
  readonly #file: CaseFile
  readonly #own
  readonly #casesByKind
  readonly #caseDetails

  constructor(host: AnyView, { step, isInUse }: { step: () => AppealStep; isInUse: () => boolean }) {
    this.#file = new CaseFile(host)
    // The check gets the worked-out case and kind, so a case that is on none of the lists counts
    // as not selected.
    this.form = new Form(host, emptyAppeal(), values =>
      stepFaults(step(), { ...values, caseId: this.#caseId, kind: this.#kind }, this.#file.list.length > 0),
    )
    this.#own = new Following(host, isInUse, getEmployeeDetails)
    // Both lists come together in the order of the kinds; if either request fails, neither list is
    // there.
    this.#casesByKind = new Following(host, isInUse, () => Promise.all(kinds.map(getAppealOrReviewCaseIds)))
    // Yields false or an empty string until the editor is in use with a valid case, and then the
    // number to look up.
    this.#caseDetails = new Following(host, () => isInUse() && this.#caseId, getCaseDetailsById)
  }

  resume({
    tenures,
    kind,
    caseId,
    isSuspended,
    suspensionDate,
    revocationDate,
    grounds,
    attachment,
  }: Appeal) {
    this.#stored = { caseId, kind }
    this.#file.startWith(attachment)
    // Every stored tenure gets a key for its row, and a request without tenures starts with one
    // blank row. Whether there is a document isn't stored as an answer, so it follows from the
    // attachment.
    this.form.reset({
      tenures: tenures.length ? tenures.map(withKey) : [emptyTenure()],
      kind,
      caseId,
      isSuspended,
      suspensionDate,
      revocationDate,
      grounds,
      hasDocument: attachment ? 'Yes' : '',
    })
  }

  /** The server no longer lists the case that the stored request has taken. */
  get #caseIds(): string[] {
    // Each list counts as empty until it has loaded.
    const open = [this.#own.value?.caseIdList ?? [], ...(this.#casesByKind.value ?? [])].flat()
    // The stored case comes first, a number on several lists appears once, and the empty one of a
    // new request drops out.
    return [...new Set([this.#stored.caseId, ...open])].filter(Boolean)
  }

  /**
   * Empty while the chosen number is on none of the lists, for instance before they have loaded.
   */
  get #caseId(): string {
    const { caseId } = this.form.values
    return this.#caseIds.includes(caseId) ? caseId : ''
  }

  /** What the case is open to, where that leaves no choice. */
  get #onlyKind() {
    const caseId = this.#caseId
    if (caseId && caseId === this.#stored.caseId) return this.#stored.kind
    // A case on the review list alone gives 'Review'. One on both lists, or on neither, gives an
    // empty string, and the user is asked.
    const [only, ...others] = kinds.filter((_, at) => this.#casesByKind.value?.[at]?.includes(caseId))
    return others.length ? '' : (only ?? '')
  }

  get #kind() {
    // The fixed kind comes first, because the form may still hold an answer given for another
    // case.
    return this.#onlyKind || this.form.values.kind
  }

  /**
   * Blank rows and the rows' keys are left out. Suspension dates typed before the answer changed
   * to No are sent as empty.
   */
  get written(): WrittenAppeal {
    const { tenures, isSuspended, suspensionDate, revocationDate, grounds } = this.form.values
    return {
      submittingappealreview: this.#kind,
      casE_ID: this.#caseId,
      tenures: tenures.filter(isFilled).map(({ key: _, ...tenure }) => tenure),
      isSuspended,
      suspensionDate: isSuspended === 'Yes' ? suspensionDate : '',
      revocationDate: isSuspended === 'Yes' ? revocationDate : '',
      grounds,
      ...this.#file.sent,
    }
  }

  /**
   * An arrow function, like the two below, because it is handed on as a value and must keep its
   * object.
   */
  #tenures = () => this.form.values.tenures
  #store = (tenures: TenureBlock[]) => this.form.set({ tenures })

  async #remove({ key, tenureId }: TenureBlock) {
    if (!(await isConfirmed('Are you sure you want to delete this tenure of the appellant?'))) return
    // A blank row has id 0 and needs no request. A refused deletion ends here, so the row stays.
    if (tenureId) await deleteTenureById(tenureId)
    // The rows are read after the waiting, so edits made meanwhile survive. The key tells them
    // apart, as all new rows share the id 0.
    const tenures = this.#tenures().filter(other => other.key !== key)
    // Where nothing else has changed, nothing is left to save.
    if (tenureId && !this.form.isUnsent) this.form.preset({ tenures })
    else this.#store(tenures)
  }

  #tenure = (tenure: TenureBlock, index: number) => {
    const bind = rowBinder(this.form, this.#tenures, this.#store)
    const date = (label: string, name: 'fromDate' | 'toDate', note?: string) =>
      html`<div class="col-6">${field({ label: t(label), type: 'date', max: today(), note, ...bind(tenure, name) })}</div>`
    return formPart(
      tenureName(index),
      () => this.#remove(tenure),
      html`
        ${countedText(scaleRule, { label: t('Scale'), type: 'text', ...bind(tenure, 'scale') })}
        ${countedText(branchRule, { label: t('Branch'), type: 'text', ...bind(tenure, 'branch') })}
        <div class="row">${date('From', 'fromDate')} ${date('To', 'toDate', t('Today, if you still work there.'))}</div>`,
    )
  }

  #appellantStep() {
    const own = this.#own
    const tenures = this.#tenures()
    // The tenures can be filled in even when the user's own details have failed to load.
    return html`
      ${own.error ? failedLine(own, t('Your details did not load')) : own.show(({ empList }) => appellantFacts(empList))}
      <p class="mb-0">${t('Where have you worked in the bank so far?')}</p>
      ${repeat(tenures, ({ key }) => key, this.#tenure)} ${faultText(this.form.error('tenures'))}
      ${tenures.length < mostTenures ? button('Add tenure', () => this.#store([...tenures, emptyTenure()])) : nothing}`
  }

  #caseStep() {
    const { form } = this
    const choices = this.#caseIds.map(value => ({ value, label: value }))
    const date = (label: string, name: 'suspensionDate' | 'revocationDate') =>
      field({ label: t(label), type: 'date', max: today(), ...form.bind(name) })
    // States the kind where the case settles it, and asks only where it doesn't.
    const kind = () =>
      this.#onlyKind
        ? caseFacts({ 'I am submitting': t(this.#onlyKind) })
        : radios({
            label: t('I am submitting'),
            choices: [
              { value: 'Appeal', label: t('Appeal'), detail: t('against a penalty') },
              { value: 'Review', label: t('Review'), detail: t('of an earlier decision') },
            ],
            ...form.bind('kind'),
          })
    // In the select, the value stands after the spread binding and so overrides it: a case that is
    // no longer on offer shows as nothing selected.
    return html`
      ${failedLine(this.#casesByKind, t('The cases did not load'))}
      ${select({ label: t('Case ID'), choices: [{ value: '', label: t('Select'), isDisabled: true }, ...choices], ...form.bind('caseId'), value: this.#caseId })}
      ${caseBlock(this.#caseDetails)} ${this.#caseId ? kind() : nothing}
      ${radios({ label: t('Were you suspended?'), isInline: true, choices: choicesOf('Yes', 'No'), ...form.bind('isSuspended') })}
      ${
        form.values.isSuspended === 'Yes'
          ? [date('Suspension date', 'suspensionDate'), date('Revocation date', 'revocationDate')]
          : nothing
      }`
  }

  #groundsStep() {
    const { form } = this
    // Changing the answer about the document clears the file, so the binding is also told how many
    // files would be lost.
    return html`
      ${countedText(groundsRule, { label: t('Grounds'), ...form.bind('grounds') })}
      ${radios({
        label: t('Do you wish to upload a document?'),
        isInline: true,
        choices: choicesOf('Yes', 'No'),
        ...form.bind('hasDocument', {
          changed: () => this.#file.clear(),
          loses: () => this.#file.list.length,
        }),
      })}
      ${form.values.hasDocument === 'Yes' ? [this.#file.show(), faultText(form.error('file'))] : nothing}`
  }

  show(step: AppealStep) {
    if (step === 'Appellant') return this.#appellantStep()
    return step === 'Case' ? this.#caseStep() : this.#groundsStep()
  }
}
