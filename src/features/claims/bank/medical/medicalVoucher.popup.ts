/*
 * Shows the sheet in which one bill of a medical claim is entered or changed, and closes with the
 * finished voucher. willUpdate builds a draft before the first render; typed values, a read
 * invoice and an attached file then all write into that draft, and the controls show what it
 * holds. A bill day that is typed or read from an invoice goes to the shared exceptions object,
 * whose answer can empty fields or reduce the sheet to its date. apply waits for that answer and
 * for the draft to settle before it has the form checked and closes.
 */
import { isDay } from '#base/days'
import { settings } from '#base/settings'
import { textMessages } from '#base/texts'
import { loading } from '#frame/loader'
import { confirm } from '#frame/popups'
import { html, nothing, t, View } from '#frame/view'
import { Attachments } from '#ui/attachments'
import type { Choice } from '#ui/choices'
import { sheet } from '#ui/sheet'
import { failedLine } from '#ui/states'
import { uploadBill } from '../../core/bills'
import type { ClaimInHand } from '../../core/claimInHand'
import { fieldControl, fieldRows } from '../../core/fieldControls'
import type { ClaimField } from '../../core/fields'
import { type Voucher, voucherValue } from '../../core/vouchers'
import { photo } from '../../form/variants'
import { VoucherDraft } from '../../form/voucherDraft'
import { withinLimit } from '../form/amounts'
import { claimWithinLimit, type Limit, limitReached } from '../limit'
import type { Exceptions } from './exceptions'
import { addAtachmentFromOCR, type InvoiceSource } from './invoice'
import type { Expense } from './masters.server'
import type { DayBounds } from './treatment'
import { medicalTyping } from './typing'
import { expenseOf, medicalDraft, viewBill } from './vouchers'

interface Options {
  claim: ClaimInHand
  subTypeId: string
  fields: ClaimField[]
  expenses: Expense[]
  companyGstins: Choice[]
  bounds: DayBounds
  exceptions: Exceptions
  limit: Limit
  /** The voucher that is being changed. */
  stored?: Voucher
  /** What a new one starts with. */
  preset?: Voucher
}

const removeAttachment = async () =>
  !!(await confirm({
    title: t(textMessages.messageTitle.errorTitle),
    message: t('Are you sure you want to remove file?'),
    btnText: t('Remove'),
    isDanger: true,
  }))

/** Enters one bill of a medical claim, and gives its voucher. */
export default class MedicalVoucher extends View<Options, Voucher> {
  private draft!: VoucherDraft
  /** Whether the last check of the bill's day had its answer. */
  private dateChecked?: Promise<boolean>

  /**
   * Holds the bill's file beside the draft; the draft itself keeps only the path.
   */
  private bill: Attachments<string> = new Attachments(this, file => uploadBill(file), {
    photo,
    label: t('Attach the bill'),
    nameOf: name => name,
    mayRemove: removeAttachment,
    // Only the first file's data reaches the voucher, and removing it writes an empty path. The
    // draft is read when the callback runs, since this field is set up before willUpdate has made
    // one.
    onChange: () => this.draft.set({ FilePath: this.bill.data[0] ?? '' }),
  })

  /**
   * Runs its setup once: hasUpdated is false until the first update is done, so later updates
   * return at once and do not replace what the user has entered.
   */
  override willUpdate() {
    if (this.hasUpdated) return
    const { claim, subTypeId, expenses, companyGstins, bounds, limit, stored, preset } = this.options
    // The limit is added as the last of the rules and the first of the checks. New arrays are
    // built so that medicalDraft, which the whole module shares, stays as it is.
    const variant = {
      ...medicalDraft,
      rules: [...medicalDraft.rules, withinLimit(limit)],
      checks: [claimWithinLimit(limit), ...medicalDraft.checks],
    }
    const period = () => bounds
    const lists: Record<string, Choice[]> = {
      expensesId: expenses.map(({ expensesId: value, expenses: label }) => ({ value, label })),
      GSTINOFCOMP: companyGstins,
    }
    // What an empty list keeps from being chosen is not asked for.
    const fields = this.options.fields.map(field =>
      lists[field.key]?.length === 0 ? { ...field, isMandatory: false } : field,
    )
    this.draft = new VoucherDraft(this, { claim, variant, subTypeId, fields, stored, period })
    this.draft.lists.set(lists)
    if (preset) this.draft.set(preset)
    // The draft gets the stored voucher above; here its expense is set to the id of the matching
    // entry in the list, so that the select can show it. Without a match the stored id stays.
    if (stored) this.draft.set({ expensesId: expenseOf(stored, expenses)?.expensesId ?? stored.expensesId })
    this.draft.form.letGo()
    const name = stored && voucherValue(stored, 'FilePath')
    // A stored file counts as already uploaded: its path serves as name and as data, so onChange
    // would write the same path back.
    if (name) this.bill.set([{ name, data: name, open: () => viewBill(stored, claim.named(subTypeId)) }])
  }

  /**
   * The draft takes the value first, because checkDate reads the day from there. The result waits
   * for both, and for other keys the second entry is just false.
   */
  private enter(key: string, value: string) {
    const entered = this.draft.enter(key, value)
    return Promise.all([entered, key === 'ClaimDate' && this.checkDate()])
  }

  /** Whether the servers have something against the bill's day. No voucher is added before that is known. */
  private checkDate() {
    const date = this.draft.values.ClaimDate
    // Anything that is not a day asks nothing and gives undefined, which is why apply calls
    // finally with a question mark.
    if (!isDay(date)) return
    const checking = this.options.exceptions.check(date, this.signal).then(outcome => {
      // This outcome takes the day away, while the next one keeps the day and empties both
      // amounts.
      if (outcome === 'scp') this.draft.set({ ClaimDate: '' })
      if (outcome === 'sabbatical') this.draft.set({ BillAmount: '', ClaimAmount: '' })
      // render reads hidesForm and latest from exceptions, so it has to run again even when the
      // draft was not touched.
      this.requestUpdate()
    })
    // A failed check becomes false here, so waiting for it in apply does not throw. The promise
    // returned below still rejects, which tells the caller of the failure.
    this.dateChecked = checking.then(
      () => true,
      () => false,
    )
    return checking
  }

  /**
   * Fills the draft from an invoice; without a result the draft stays as it was.
   */
  private async scan(from: InvoiceSource) {
    const invoice = await addAtachmentFromOCR(from)
    if (!invoice) return
    const { file, read } = invoice
    // This sets the values directly and not through enter, so a day that was read needs its own
    // call of checkDate below.
    this.draft.set(read)
    // The file is attached only if the sub-type has a file field; otherwise just the values that
    // were read are used.
    const takesBill = this.options.fields.some(({ kind }) => kind === 'file')
    await Promise.all([takesBill && this.bill.add([file]), read.ClaimDate && this.checkDate()])
  }

  private apply = async () => {
    // Collects the last day check and the draft's pending work, so that neither can change a value
    // after the form was checked.
    const following = Promise.all([this.dateChecked, this.draft.settled()])
    // loading() is called at once, and what it returns runs when the wait ends, whether it
    // succeeds or fails.
    const [isChecked] = await following.finally(loading())
    // Only false asks again; undefined means that no day was checked since the sheet opened. A
    // second failure rejects, and the sheet stays open with its entries.
    if (isChecked === false) await this.checkDate()?.finally(loading())
    const { stored, expenses, exceptions } = this.options
    // Checked after the waiting, because an answer may just have hidden the form or emptied the
    // day or the amounts.
    if (exceptions.hidesForm || !this.draft.form.check()) return
    const entered = this.draft.voucher
    const expense = expenses.find(({ expensesId }) => expensesId === entered.expensesId)
    // Later spreads win: entered values replace stored ones, and the expense's name and code
    // follow the chosen id. If the path changes from a.pdf to b.pdf, blobPath is cleared, as it
    // belonged to the old file; with the same path it is left alone.
    this.close({
      ...stored,
      ...entered,
      ...(expense && { expenses: expense.expenses, medCode: expense.medCode }),
      ...(entered.FilePath && entered.FilePath !== stored?.FilePath && { blobPath: undefined }),
    })
  }

  private control = (field: ClaimField) => {
    const { key, kind, isEditable } = field
    const { draft } = this
    if (kind === 'file') return this.bill.show(draft.form.bind(key))
    // Only the field of the first missing list shows the failure, so one failed load is not
    // repeated at each select.
    if (key === draft.lists.firstMissing) return failedLine(draft.lists, t('Some lists did not load'))
    const { bounds, claim, limit } = this.options
    const bound = draft.form.bind(key)
    // An error on the claimed amount takes precedence over the note on the limit.
    const hasNote = key === 'ClaimAmount' && !bound.error
    return fieldControl(field, {
      ...bound,
      note: (hasNote && limitReached(draft.values, limit(draft.values))) || undefined,
      value: draft.valueOf(key) || (key === 'TelephoneNo' && !isEditable ? t('N.A.') : ''),
      choices: draft.choicesOf(key),
      typing: medicalTyping(field, claim.type?.claimCode),
      isLocked: draft.locked.includes(key),
      ...(key === 'ClaimDate' && { min: bounds.startdate, max: bounds.enddate }),
      // Stands after the spread of bound, so that input goes through enter and a new bill day gets
      // checked.
      onInput: value => this.enter(key, value),
    })
  }

  private scanner() {
    // Scanning is offered only with a parsing address in the settings, and no longer once a bill
    // is attached.
    if (!settings.invoiceParsingUrl || this.bill.list.length) return nothing
    return html`<div class="d-flex gap-2">
      <button class="btn btn-light btn-sm flex-fill" type="button" @click=${() => this.scan('camera')}>
        <i class="bi bi-upc-scan"></i>${t('Scan invoice')}
      </button>
      <button class="btn btn-light btn-sm flex-fill" type="button" @click=${() => this.scan('album')}>
        <i class="bi bi-image"></i>${t('Read a file')}
      </button>
    </div>`
  }

  override render() {
    const { fields, stored, exceptions } = this.options
    const { hidesForm, latest } = exceptions
    // Another date lifts the block.
    const shown = hidesForm ? fields.filter(({ key }) => key === 'ClaimDate') : fields
    // While the form is hidden there is no button, and apply refuses as well, so submitting in
    // another way adds nothing.
    return sheet(this, {
      title: t(stored ? 'Edit Voucher' : 'Add Voucher'),
      body: html`
        ${hidesForm ? html`<p class="box py-2">${t(latest!.message)}</p>` : this.scanner()}
        <div class="form claim-fields">${fieldRows(shown, this.control)}</div>`,
      foot: hidesForm
        ? undefined
        : html`<button class="btn btn-primary w-100">${t(stored ? 'Update' : 'Add')}</button>`,
      onSubmit: this.apply,
    })
  }
}
