/*
 * Shows a month's allowances to the approver and sends the decision with an amount for each row.
 * What the approver alters is held as one Changes value in the form; while it is undefined, the
 * claimed amounts stand. The scale switch and the fuel box both write it through change(), and the
 * rows, the total, the reminder and the request all work their figures out from it with
 * payableInMonth and totalPayable, so that screen and booking agree. A lowered month can't be
 * approved without a remark.
 */
import { textMessages } from '#base/texts'
import type { ApprovalChoice } from '#features/approvals/approvals.server'
import { tell } from '#frame/popups'
import { html, nothing, t } from '#frame/view'
import { facts } from '#ui/facts'
import { field, tick } from '#ui/field'
import { Form } from '#ui/form'
import { amount, sum } from '#ui/money'
import { numeric } from '#ui/numeric'
import { getMonthlyClaimDetails, type MonthClaim } from '../../allowances/monthly/stored.server'
import { monthClaimDetails } from '../../allowances/monthly/storedMonth'
import { withLeaveTravel } from '../../allowances/monthly/withLeaveTravel'
import { acceptedDisclaimers } from '../../bank/disclaimers'
import { restrictSpecialChars } from '../../bank/filters'
import { claimHeading, labelledAmount } from '../../bank/read/claimParts'
import { claimMoney, decimals } from '../../core/money'
import { ClaimPopup, type WithHeader } from '../claimPopup'
import { decideAllowance } from '../decisions'
import { Remark } from '../remark'
import {
  type Changes,
  type DecidedRow,
  higherScale,
  isFuel,
  litresOf,
  namedRows,
  payableInMonth,
  totalPayable,
} from './monthAmounts'
import { getRtId } from './rootIds.server'

type Claim = MonthClaim & WithHeader

const { alert: alertTitle } = textMessages.messageTitle
const fuelMissing = 'Total Amount can not be empty.'

/** A month's allowances. The approver may take the higher scale away, and lower the fuel amount. */
export default class Claims5in1SummaryDetails extends ClaimPopup<Claim> {
  protected readonly layout = { title: 'Claim Details', hasEligibility: true }

  /**
   * The only state of the amounts. Nothing derived from it is stored, so no total can go stale.
   */
  private form = new Form(this, { changes: undefined as Changes | undefined })
  private remark = new Remark(this)
  protected override readonly setUp = this.followType(this.claimSubMaster)

  private get changes() {
    return this.form.values.changes
  }

  /**
   * True until the switch is turned off, also for a claim that has no higher scale. Callers that
   * tell of the scale therefore check HigherScalePost as well.
   */
  private get keepsScale() {
    return this.changes?.keepsScale ?? true
  }

  protected read() {
    // The check on the length is needed because every() holds for an empty list. A single row
    // without a claimed amount fails the whole month.
    return this.withHeader(
      getMonthlyClaimDetails,
      ({ rows }) => rows.length && rows.every(row => row.ClaimAmount),
    )
  }

  /** The journey and the higher scale are approved with the month, and stand far below. */
  protected override reminder() {
    // Reads the claim without a check, so it may only run once the claim has loaded.
    const { rows, LeaveTravel, HigherScalePost } = this.claim.value!
    const isHigher = !!HigherScalePost && this.keepsScale
    if (!LeaveTravel && !isHigher) return nothing
    return html`<div class="mb-2">
      ${t('Total Amount Payable')} <b>${claimMoney(totalPayable(rows, this.changes))}</b>
      ${isHigher ? html`<div>${t('Claiming at higher scale')}: <b>${HigherScalePost}</b></div>` : nothing}
      ${LeaveTravel ? withLeaveTravel(LeaveTravel) : nothing}
    </div>`
  }

  /**
   * Compares totals and not rows. A month claimed at 6,337 that now comes to 5,093 is lowered;
   * without changes both sums are the same and this is false.
   */
  private isLowered({ rows }: Claim) {
    return totalPayable(rows, this.changes).lt(totalPayable(rows))
  }

  protected async decide(choice: ApprovalChoice, claim: Claim) {
    const { record, remark, changes } = this
    // Any choice but approval sends the remark alone. Altered amounts are left out of it.
    if (choice !== '1') return remark.send(Remark => decideAllowance(record, choice, { Remark }))
    // The fuel row has to be looked for: in a claim without one, the scale switch also leaves fuel
    // as an empty string, and approval would be held up by a box that isn't there.
    if (claim.rows.some(isFuel) && changes?.fuel === '') {
      // It is marked already.
      this.querySelector<HTMLElement>('#TotalAmount')?.focus()
      return false
    }
    // A lowered month goes through remark.send, which asks for a remark. Otherwise the text is
    // passed on as it is, even when empty.
    return this.isLowered(claim)
      ? remark.send(Remark => this.approve(claim, Remark))
      : this.approve(claim, remark.text)
  }

  /**
   * The ids are awaited while the request is put together, one for each row, so decideAllowance
   * isn't called if they are refused. The changes are taken before that wait, and the rows and the
   * total rest on the same ones.
   */
  private async approve({ rows, ClaimTypeID, HigherScalePost }: Claim, Remark: string) {
    const { changes } = this
    return decideAllowance(this.record, '1', {
      Remark,
      IsHigherScale: !!HigherScalePost && this.keepsScale,
      Rows: rows.map(row => ({
        ClaimSubTypeID: row.claimSubTypeId,
        ActionAmount: payableInMonth(row, changes).toFixed(decimals()),
      })),
      TotalAmountPayable: totalPayable(rows, changes).toFixed(decimals()),
      RtId: await getRtId(ClaimTypeID, rows.length),
    })
  }

  /** What is back as it was claimed is no change. */
  private change(changes: Changes) {
    const fuel = this.claim.value?.rows.find(isFuel)
    // Dropping the changes matters for paise. Fuel claimed at 1200.50 counts as 1200 while there
    // are changes, so switching the scale off and on again would otherwise leave the month 0.50
    // short, and a remark would be demanded. Without a fuel row both sides are an empty string.
    const isAsClaimed = changes.keepsScale && changes.fuel === (fuel ? payableInMonth(fuel).toString() : '')
    this.form.set({ changes: isAsClaimed ? undefined : changes })
  }

  /**
   * Keeps the scale as it is. An arrow function, since it is handed to the field as a callback and
   * needs this popup as its "this".
   */
  private enterFuel = (fuel: string) => this.change({ keepsScale: this.keepsScale, fuel })

  private onChangeTotalAmount(row: DecidedRow, typed: string) {
    const claimed = sum([row.ClaimAmount])
    // Text that gives no number is left alone; decide() deals with an empty box. With 5343
    // claimed, 6000 is set back to 5343. Until then the total is right all the same, as
    // payableInMonth caps the fuel.
    if (!amount(typed)?.gt(claimed)) return
    this.enterFuel(claimed.toString())
    tell(`${t('Total Amount value should be less than or equal to')} ${claimed}.`, alertTitle)
  }

  private scale({ rows, HigherScalePost, NoOfDays }: Claim) {
    if (!HigherScalePost) return nothing
    // The switch replaces a typed fuel amount: 4000 entered by hand gives way to the figure for
    // the chosen scale.
    const onChange = (isOn: boolean) => this.change(higherScale(rows, isOn))
    return html`<div class="stack mb-2">
      ${tick({ label: t('Claiming at higher scale'), isOn: this.keepsScale, onChange })}
      ${this.keepsScale ? facts({ [t('Post', 'position')]: HigherScalePost, 'No. Of Days': NoOfDays }, { isInPairs: true }) : nothing}
    </div>`
  }

  private row(row: DecidedRow) {
    const name = t(row.ClaimSubDesc) || row.claimSubTypeId
    if (!isFuel(row)) return labelledAmount(name, payableInMonth(row, this.changes))
    const litres = litresOf(row, this.keepsScale)
    // The box falls back on the claimed amount only while there are no changes. An emptied box
    // stays empty and is marked, as "??" lets the empty string through.
    return html`<div class="stack border rounded-4 p-3" role="group" aria-label=${name}>
      <b>${name}</b>
      ${facts({ Litres: litres?.toString(), 'Rate per litre': claimMoney(row.RatePerLitre), Claimed: claimMoney(row.ClaimAmount) })}
      ${field({
        id: 'TotalAmount',
        label: t('Total Amount'),
        inputMode: 'numeric',
        typing: numeric({ decimals: 0 }),
        value: this.changes?.fuel ?? payableInMonth(row).toString(),
        error: this.changes?.fuel === '' ? t(fuelMissing) : undefined,
        onInput: this.enterFuel,
        onChange: typed => this.onChangeTotalAmount(row, typed),
      })}
    </div>`
  }

  private toSettle(claim: Claim) {
    // Only the descriptions differ from the claim's rows, so the total is the one that approve()
    // sends. Until the set-up has come, the rows keep their own names.
    const rows = namedRows(claim.rows, this.setUp.value?.subTypes ?? [])
    const amounts = html`${this.scale(claim)} ${rows.map(row => this.row(row))}
      <p class="d-flex justify-content-between align-items-center gap-2 px-3 pt-2 mb-0" role="status">
        <b>${t('Total Amount Payable')}</b> <b class="h2 mb-0">${claimMoney(totalPayable(rows, this.changes))}</b>
      </p>`
    // The higher scale stands with the amounts that it changes.
    const month = claim.HigherScalePost ? { ...claim, HigherScalePost: '', NoOfDays: undefined } : claim
    const isRequired = this.isLowered(claim)
    const note = isRequired ? t('Please say why it is less') : undefined
    return html`${monthClaimDetails(month, amounts)}
    ${this.remark.show("Approver's Remarks", { typing: restrictSpecialChars, isRequired, note })}`
  }

  /** As the claimant ticked them. */
  private savedDisclaimers({ ObjDisclaimerList }: Claim) {
    // Empty until the set-up has loaded, so no disclaimers are shown before that.
    const defined = this.setUp.value?.subTypes[0]?.staticDisclaimer ?? []
    // Goes by the claim's saved list and its order. An id without a definition is dropped; a saved
    // id "2" with isCheck false becomes one unticked note.
    const notes = ObjDisclaimerList.flatMap(({ id, isCheck: isTicked }) =>
      defined.filter(one => one.id === id).map(({ disclaimernote: note }) => ({ note, isTicked })),
    )
    return acceptedDisclaimers(notes)
  }

  protected body(claim: Claim) {
    return html`
      ${claimHeading(claim.header, 'PF Index No')} ${this.readMode ? monthClaimDetails(claim) : this.toSettle(claim)}
      ${this.savedDisclaimers(claim)}`
  }
}
