/*
 * Shows one line of a claim and keeps what the approver enters for it. The line stays as it was
 * read, while the boxes live in one form that starts from firstEntry. What is approved is not
 * stored: approvedOf works it out from the line and the typed text whenever it is needed, here for
 * the display and the remark rule, and again by the card's owner, who reads the entry for totals
 * and sending and calls the check before an approval.
 */
import { textMessages } from '#base/texts'
import { tell, tellError } from '#frame/popups'
import { type AnyView, html, nothing, t } from '#frame/view'
import { select } from '#ui/choices'
import { facts } from '#ui/facts'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { type Currency, sum, zero } from '#ui/money'
import { numeric } from '#ui/numeric'
import { noDocument } from '#ui/storedAttachment'
import { bankField, voucherInWords } from '../../bank/fields'
import { calculateEndMonth, monthText, shownMonth } from '../../bank/instalments'
import { labelledAmount } from '../../bank/read/claimParts'
import { downloadBill } from '../../core/bills'
import { fieldValues } from '../../core/fieldControls'
import type { ClaimField } from '../../core/fields'
import { claimMoney, currencyNamed } from '../../core/money'
import { summaryKeys } from '../../core/voucherCard'
import { type Voucher, valuesFrom } from '../../core/vouchers'
import {
  approvedOf,
  type DecidedEntry,
  type DecidedLine,
  decimalsOf,
  type EnteredLine,
  firstEntry,
  foreignRateOf,
} from './lines'

export const tooHigh = 'Approved Amount can not be greater than Claim Amount.'

const noBill = (isRefused: boolean) =>
  isRefused ? tell('File Not Available!', textMessages.messageTitle.sorry) : noDocument()

interface Start {
  claimId: string
  line: DecidedLine
  fields: ClaimField[]
  /** Of the choices that the line names by their ids alone. */
  names: Voucher
}

/** One line of a claim: what it says, and what the approver makes of it. */
export class LineCard implements EnteredLine {
  readonly line: DecidedLine
  readonly #fields: Pick<ClaimField, 'key' | 'label' | 'kind'>[]
  readonly #names: Voucher
  readonly #claimId: string
  readonly #form: Form<DecidedEntry>

  constructor(host: AnyView, { claimId, line, fields, names }: Start) {
    this.line = line
    this.#names = names
    // A sub-type for which no fields are set up still shows something: the fields of summaryKeys.
    this.#fields = fields.length ? fields : summaryKeys.map(bankField)
    this.#claimId = claimId
    this.#form = new Form(host, firstEntry(line), ({ amount, remark }) => ({
      remark: this.#isLowered(amount) && !remark.trim() && 'Please enter remarks!',
    }))
  }

  get entry() {
    return this.#form.values
  }

  /** Whoever gets less is told why. */
  check() {
    return this.#form.check()
  }

  /**
   * Compares with what the line came with, not with the claim, once an approver has set an amount.
   * Of 5000 claimed and 4200 left, 4200 needs no remark from the next approver, but 4100 does.
   * Text that is too high or no amount falls back to the line's own figures, and so does not count
   * as lowered.
   */
  #isLowered(typed: string) {
    const { ActionAmount, ClaimedAmount } = this.line
    return approvedOf(this.line, typed).base.lt(ActionAmount ?? ClaimedAmount)
  }

  #values(currency: Currency) {
    const { line } = this
    const { voucher, ClaimTypeID, ClaimSubTypeID, ForeignCurrencyCode, BillAmount } = line
    const rate = foreignRateOf(line)
    // A foreign bill is no sum of rupees.
    const readable = this.#fields.filter(({ key }) => !(rate && ['BillAmount', 'ExchangeRate'].includes(key)))
    const onDownload = (name: string) =>
      downloadBill(name, { ClaimTypeID, ClaimSubTypeID, ClaimID: this.#claimId }, noBill)
    const others = {
      'Bill amount': rate && BillAmount && `${ForeignCurrencyCode} ${BillAmount.toFixed(decimalsOf(line))}`,
      'Exchange rate': rate?.toString(),
      'Approver Remark': line.ActionRemarks,
    }
    return html`
      ${fieldValues(readable, valuesFrom(readable, voucherInWords({ ...voucher, ...this.#names })), { onDownload, currency })}
      ${Object.values(others).some(Boolean) ? facts(others, { isInPairs: true }) : nothing}`
  }

  /** A foreign amount that is too high becomes 0. */
  #amountLeft = async () => {
    // In the base currency an amount that is too high stays in the box under its error, to be
    // corrected. A foreign one is told and replaced by 0. An amount within the limits is written
    // out with its decimals, so 120.5 becomes 120.50 and an empty box 0.00.
    const { line, entry } = this
    const { isTooHigh } = approvedOf(line, entry.amount)
    if (isTooHigh && !foreignRateOf(line)) return
    if (isTooHigh) await tellError(tooHigh)
    this.#form.set({ amount: (isTooHigh ? zero : sum([entry.amount])).toFixed(decimalsOf(line)) })
  }

  /**
   * A foreign line is typed in the bill's currency, with the base amount shown below. That amount
   * is withheld while the typed one is too high, because approvedOf then returns the line's former
   * figures, which do not belong to what stands in the box.
   */
  #amount(baseCurrency: string, currency: Currency) {
    const { line, entry } = this
    const { base, isTooHigh } = approvedOf(line, entry.amount)
    const isForeign = !!foreignRateOf(line)
    const inCurrency = (code: string) => `${t('Approved Amount')}${code ? ` (${code})` : ''}`
    return html`
      ${field({
        label: inCurrency(isForeign ? line.ForeignCurrencyCode || t('foreign currency') : ''),
        inputMode: 'decimal',
        typing: numeric({ whole: 9, decimals: decimalsOf(line) }),
        ...this.#form.bind('amount'),
        note: isForeign ? undefined : `${t('Claimed')} ${claimMoney(line.ClaimedAmount, currency)}`,
        error: isTooHigh ? t(tooHigh) : undefined,
        onLeave: this.#amountLeft,
      })}
      ${isForeign ? labelledAmount(inCurrency(baseCurrency), isTooHigh ? undefined : base, currency) : nothing}`
  }

  #instalments(isDisabled: boolean) {
    const { DeductionMonths, DeductionStartDate, MaxEMI, NoOfEMI } = this.line
    if (!DeductionMonths.length) return nothing
    // The month that was asked for may not be among those on offer, so it is added, and the set
    // drops it where it is there twice. Days are written year first, so sorting them as text puts
    // them in order of time.
    const months = [...new Set([DeductionStartDate ?? [], DeductionMonths].flat())].sort()
    // The count that was asked for stays a choice even above the maximum: with MaxEMI 48 and
    // NoOfEMI 60 the list runs from 1 to 60.
    const counts = Array.from({ length: Math.max(MaxEMI, NoOfEMI) }, (_, at) => String(at + 1))
    const common = { empty: t('Select'), isDisabled }
    const isChanged = !!NoOfEMI && this.entry.instalments !== String(NoOfEMI)
    return html`
      ${select({
        label: t('Deduction start month'),
        choices: months.map(value => ({ value, label: shownMonth(monthText(value)) })),
        ...common,
        ...this.#form.bind('start'),
      })}
      ${select({
        label: t('Number of instalments'),
        choices: counts.map(value => ({ value, label: value })),
        ...common,
        ...this.#form.bind('instalments'),
        note: isChanged ? t('Asked for: {count}', { count: NoOfEMI }) : undefined,
      })}
      <p class="box d-block py-2 small" role="status">
        ${t('Deduction end month')} <b class="fs-6">${shownMonth(calculateEndMonth(this.entry)) || '–'}</b>
      </p>`
  }

  /**
   * When the claim is only read, the boxes for amount and remark go, but the instalments stay in
   * view, disabled.
   */
  show(baseCurrency: string, readMode: boolean) {
    const { ClaimDesc } = this.line
    const currency = currencyNamed(baseCurrency)
    const note = this.#isLowered(this.entry.amount) ? t('Please say why it is less') : undefined
    return html`
      ${ClaimDesc ? html`<small>${t(ClaimDesc)}</small>` : nothing} ${this.#values(currency)}
      <div class="form mt-2">
        ${readMode ? nothing : this.#amount(baseCurrency, currency)} ${this.#instalments(readMode)}
        ${readMode ? nothing : field({ label: t('Remark'), ...this.#form.bind('remark'), note })}
      </div>`
  }
}
