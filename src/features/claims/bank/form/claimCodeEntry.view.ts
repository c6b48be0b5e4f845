/*
 * Shows the fields of one voucher, new or stored, and hands the finished voucher to `onDone`. The
 * fields load for the chosen sub-type, `begin` builds a `CodeDraft` and its `VoucherChanges` from
 * them, and what the user enters passes through those two. Both the form's own button and the
 * claim's buttons end in `add`, which waits for all that is still under way before it checks the
 * form. The claim's buttons get there through `finish`, left on the shared `codeClaim`.
 */
import { unsentIn } from '#frame/entered'
import { loading } from '#frame/loader'
import { alert, askToStartAnew, mayDiscard, tellError } from '#frame/popups'
import { html, nothing, t, View } from '#frame/view'
import { failureText } from '#server/servers'
import { Attachments } from '#ui/attachments'
import { submitting } from '#ui/form'
import { sum } from '#ui/money'
import { emptyState, Fetched, failedLine } from '#ui/states'
import { downloadBill, uploadBill } from '../../core/bills'
import { fieldControl, fieldRows } from '../../core/fieldControls'
import type { ClaimField } from '../../core/fields'
import { claimMoney } from '../../core/money'
import type { Voucher } from '../../core/vouchers'
import { photo } from '../../form/variants'
import { formOf } from '../../form/voucherDraft'
import { remarksLimit } from '../filters'
import { gstLabel } from '../gstLabel'
import { limitReached } from '../limit'
import { CodeDraft } from './codeDraft'
import { isWithin } from './dates'
import type { Entering } from './entryLookups'
import { gstinLength, typingOf } from './typing'
import { VoucherChanges } from './voucherChanges'

interface Options extends Entering {
  /** The form of the type that is chosen now has yet to come. */
  isOfOtherType: boolean
  /** What a new voucher starts with. */
  start?: Voucher
  onDone: (voucher: Voucher) => unknown
  /** Missing where there is nothing but this voucher. */
  onCancel?: () => void
}

interface Entry {
  voucher: CodeDraft
  changes: VoucherChanges
}

const figuresOnly = ['MobileNumber', 'ImeiNumber']

/** The fields of one voucher. Those that another sub-type has too stay where they are. */
export default class ClaimCodeEntry extends View<Options> {
  /**
   * Reads the draft through `entry` at each use, so the same form goes on when `begin` puts
   * another draft in its place.
   */
  private form = formOf(this, () => this.entry?.voucher.draft)
  private entry?: Entry
  /**
   * What the last update was drawn for, kept to notice another claim set-up or sub-type.
   */
  private of?: Entering

  private fields = new Fetched(
    this,
    async () => {
      const { codeClaim, subType } = this.options
      // The days that a voucher may bear decide on the date that it starts with.
      const [fields] = await Promise.all([
        codeClaim.fieldsOf(subType.claimSubTypeId),
        codeClaim.period.answered,
      ])
      return fields
    },
    { isOnce: true, onAnswer: fields => this.begin(fields) },
  )

  /**
   * The draft holds just the name of the first file; taking the file away enters an empty name.
   */
  private bill: Attachments<string> = new Attachments(this, file => uploadBill(file), {
    photo,
    label: t('Attach the bill'),
    nameOf: name => name,
    onChange: () => this.entry?.voucher.draft.enter('FilePath', this.bill.data[0] ?? ''),
  })

  /**
   * The first update finds no `of` and so asks for no reload. After that, another `codeClaim` or
   * sub-type object loads the fields anew. `finish` is set at each update because a new set-up
   * brings a new `codeClaim`, which has to know it too.
   */
  override willUpdate() {
    const { codeClaim, subType, stored } = this.options
    if (this.of && (this.of.codeClaim !== codeClaim || this.of.subType !== subType)) this.fields.load()
    this.of = { codeClaim, subType, stored }
    codeClaim.finishEntry = this.finish
  }

  private begin(fields: ClaimField[]) {
    const { codeClaim, subType, stored } = this.options
    // What a further voucher starts with is of the sub-type before.
    const start = (!this.entry && this.options.start) || {}
    // `before` has to be read while `entry` still holds the draft of the sub-type before.
    const place = { form: this.form, before: this.entry?.voucher }
    const voucher = new CodeDraft(this, { codeClaim, subType, stored }, fields, place)
    const changes = new VoucherChanges(voucher)
    // Must come before the form is filled, since the form finds its draft through `entry`.
    this.entry = { voucher, changes }
    // The date is held apart from the rest. If it lies outside the claim period, or this sub-type
    // shows no date, the other values are still filled in without it.
    const { ClaimDate = '', ...kept } = start
    const { startdate, enddate } = codeClaim.boundsFor()
    const isOpen = voucher.shows('ClaimDate') && isWithin(ClaimDate, startdate, enddate)
    // What has come back was entered over it.
    if (!this.form.isChanged) this.form.preset(isOpen ? start : kept)
    voucher.draft.takeOver()
    changes.takeChoices()
    // A date that comes along is checked like one that is picked.
    const date = voucher.draft.values.ClaimDate
    // A stored voucher's unchanged date is left alone; entering it again would set off all that
    // follows from a picked date.
    if (date && date !== stored?.ClaimDate) changes.enter('ClaimDate', date)
    const { FilePath: name = '' } = voucher.draft.values
    const named = codeClaim.claim.named(subType.claimSubTypeId)
    // The same name leaves the attachment as it is, so a bill stays through a change of sub-type
    // when the draft still has it.
    if (name !== (this.bill.data[0] ?? ''))
      this.bill.set(name ? [{ name, data: name, open: () => downloadBill(name, named) }] : [])
  }

  /** For the claim's own buttons: adds what was entered. True once nothing here waits to be added. */
  private finish = async () => {
    // An untouched entry is closed without adding anything if the claim has other vouchers. With
    // no `onCancel` this is the claim's only voucher, so even an untouched one goes on to `add`
    // and its checks.
    const { onCancel } = this.options
    if (this.fields.isLoading) await this.fields.answered?.finally(loading())
    if (onCancel && !unsentIn([this]).length) {
      onCancel()
      return true
    }
    if (!this.fields.error) return this.add()
    await tellError(failureText(this.fields.error, { isRead: true }))
    return false
  }

  private add = async () => {
    // Leaving a field settles its amount, and takes the keyboard away.
    if (document.activeElement instanceof HTMLInputElement) document.activeElement.blur()
    // The form's own button comes here without passing through `finish`, so the wait is needed in
    // both.
    if (this.fields.isLoading) await this.fields.answered?.finally(loading())
    if (!this.entry || this.fields.error) return false
    const { voucher, changes } = this.entry
    // The order matters: amounts settle first, then the eligibility, and only then is it known
    // whether a refusal has taken the entry away. The form is checked last, on the final values.
    await changes.settle().finally(loading())
    await this.options.codeClaim.eligibility.settled()
    if (this.options.codeClaim.refusals.hides('entry')) return false
    if (!(await voucher.lookups.areAnswered())) {
      await alert({ title: t('Your device did not load') })
      return false
    }
    // The user may have left during the waits above, and then nothing is added.
    if (this.signal.aborted || !voucher.draft.form.check()) return false
    await this.options.onDone(voucher.voucher)
    return true
  }

  /**
   * Saying no to a new start redraws the field from the draft, which still has the old service.
   * Saying yes may empty the bill's name in the draft; the attachment is then cleared before the
   * wait for whatever else follows.
   */
  private async enter({ voucher, changes }: Entry, key: string, value: string) {
    if (key === 'ServiceName' && value && changes.wouldLose && !(await askToStartAnew()))
      return this.requestUpdate()
    const entered = changes.enter(key, value)
    if (key === 'ServiceName' && !voucher.draft.values.FilePath) this.bill.clear()
    await entered
  }

  private chooseAnotherDate({ voucher }: Entry) {
    voucher.clear(['ClaimDate'])
    this.options.codeClaim.refusals.lift()
  }

  private control(entry: Entry, field: ClaimField) {
    const { key, kind, isEditable } = field
    const { voucher, changes } = entry
    const { codeClaim, stored } = this.options
    if (kind === 'file') return this.bill.show(voucher.draft.form.bind(key))
    const { lists } = voucher.draft
    // Lists that failed share one line, at the first field that lacks its list.
    if (key === lists.firstMissing) return failedLine(lists, t('Some lists did not load'))
    const value = voucher.draft.valueOf(key)
    const isLocked = voucher.locked.includes(key)
    const bounds = key === 'ClaimDate' ? codeClaim.boundsFor(stored) : undefined
    const isVerified = key === 'GSTINOfVendor' ? voucher.lookups.isVendorGstVerified : undefined
    const bound = voucher.draft.form.bind(key)
    // A field's own error goes before the note on its limit.
    const limit =
      key === 'ClaimAmount' &&
      !bound.error &&
      limitReached(
        voucher.draft.values,
        voucher.limitFor(voucher.draft.values),
        voucher.isLimitOfDay(voucher.draft.values),
      )
    // Of the notes, the one on a kept value goes first, then this count, then the limit. A remark
    // of 12 characters starts its note with "(12 /".
    const longest = kind === 'remark' ? remarksLimit : key === 'GSTINOfVendor' && gstinLength
    const isForeign = key === 'BillAmount' && ['ExchangeRate', 'OtherTax'].every(one => voucher.shows(one))
    return html`${fieldControl(field, {
      ...bound,
      value: value || (key === 'TelephoneNo' && !isEditable ? t('N.A.') : ''),
      choices: kind === 'list' ? voucher.choicesOf(key) : undefined,
      typing: typingOf(field, codeClaim.rules, () => changes.decimalsOf(key)),
      inputMode: figuresOnly.includes(key) ? 'numeric' : undefined,
      note: voucher.keeps(key)
        ? t('To change it, delete this voucher and add another.')
        : longest
          ? `(${value.length} / ${longest})`
          : limit ||
            voucher.draft.childNote(key) ||
            voucher.shares(key) ||
            (isForeign && t('In its own currency, with the tax')) ||
            undefined,
      isLocked,
      waitsFor: voucher.waitsFor(key),
      min: bounds?.startdate,
      max: bounds?.enddate,
      onInput: entered => this.enter(entry, key, entered),
      onLeave: kind === 'amount' ? () => changes.leave(key) : undefined,
    })}
    ${isVerified === undefined ? nothing : html`<p class="mb-0" role="status">${gstLabel(isVerified)}</p>`}`
  }

  /** What may help where the claim is refused. */
  private wayOn(entry: Entry) {
    // Where a refusal has both, changing the answer is offered and not the date.
    const { isOfDate, answerAgain } = this.options.codeClaim.refusals.current ?? {}
    const way = (label: string, go: () => unknown) =>
      html`<button class="btn btn-light" type="button" @click=${go}>${label}</button>`
    if (answerAgain) return way(t('Change the answer'), answerAgain)
    return isOfDate ? way(t('Choose another date'), () => this.chooseAnotherDate(entry)) : html``
  }

  private showFields(entry: Entry) {
    const { codeClaim, stored, onCancel } = this.options
    const { voucher } = entry
    const { draft, lookups, fields } = voucher
    const { ClaimAmount, AgentCharges } = draft.values
    // Comes before the refusal, as a sub-type without fields has nothing to go back to.
    if (!fields.length) return emptyState({ title: t('Nothing can be claimed under this sub category') })
    if (codeClaim.refusals.hides('entry')) return this.wayOn(entry)
    return html`
      <div class="head"><h2>${t(stored ? 'Edit Voucher' : 'New Voucher')}</h2></div>
      ${lookups.showLostDevice()}
      ${fieldRows(fields, field => this.control(entry, field))}
      ${
        voucher.shows('AgentCharges')
          ? html`<p class="box justify-content-between" role="status">${t('Claimed total')} <b>${claimMoney(sum([ClaimAmount, AgentCharges]))}</b></p>`
          : nothing
      }
      ${lookups.showDayBalance(draft.voucher, voucher.others)}
      <div class="d-flex gap-2">
        ${onCancel ? html`<button class="btn btn-light" type="button" @click=${async () => (await mayDiscard(this)) && onCancel()}>${t('Cancel')}</button>` : nothing}
        <button class="btn btn-primary flex-fill" ?disabled=${this.options.isOfOtherType}>${t(stored ? 'Update Voucher' : 'Add Voucher')}</button>
      </div>
      ${failedLine(codeClaim.period, t('The claim period did not load'))}`
  }

  override render() {
    // The add button has no handler of its own: a button without a type submits its form, and so
    // does the Enter key. `this.entry!` relies on `begin` having run by the time the fields are
    // shown.
    return html`<form class="form claim-fields" novalidate @submit=${submitting(this.add)}>
      ${this.fields.show(() => this.showFields(this.entry!))}
    </form>`
  }
}
