/*
 * Joins a month's allowances, the days of officiating, leave travel and one attached file into a
 * single claim. `claim` is the centre: it looks up eligibility with the inputs this page gives it,
 * and learns through `parts` which other entries belong to it. `apply` checks the three forms,
 * lets the employee confirm the leave travel and merges their requests into one save. When
 * `selection` has a claim to read, the stored month is shown instead.
 */
import { textMessages } from '#base/texts'
import { showPopup } from '#frame/popups'
import { html, t, View } from '#frame/view'
import { Following } from '#ui/following'
import { icon } from '#ui/icon'
import { sum } from '#ui/money'
import { Fetched } from '#ui/states'
import { reimbursement } from '../../bank/read/reimbursements'
import { calendarYear, getTransactionDetails, type RecentClaim } from '../../bank/recentClaims.server'
import { decimals } from '../../core/money'
import { ClaimAttachment } from '../attachment'
import { foldedCard, noRows } from '../foldedCard'
import { notesCard, typeHeading } from '../formParts'
import { claimantDetails } from '../personalDetails'
import { getEmployeeAttributeAndSubAttribute } from '../personalDetails.server'
import { AddressedClaim } from '../selection'
import { submitAllowance } from '../submit'
import { applyBar } from './applyBar'
import { LeaveTravel } from './leaveTravel'
import { calculateTotal } from './lines'
import { conveyanceId } from './month'
import { monthFacts } from './monthFacts'
import { MonthlyClaim, type OpenMonth } from './monthlyClaim'
import { Officiating } from './officiating'
import { storedMonth } from './storedMonth'

const submission = {
  key: 'save_apply_5in1_claim',
  title: textMessages.messageTitle.errorTitle,
  event: 'type_5in1_Claims',
}

function earlierClaim(claim: RecentClaim) {
  const open = () => showPopup('reimbursementViewDetailsPopup', claim)
  return html`<button class="list-group-item list-group-item-action px-0" @click=${open}>
    ${reimbursement(claim)}<i class="bi bi-chevron-right"></i>
  </button>`
}

/** A month's allowances with one document, the days of officiating and leave travel. */
export default class FiveInOneClaim extends View<{ options: string }> {
  private selection = new AddressedClaim(this, 'claim_5in1')
  private stored = storedMonth(this, this.selection)
  private employee = new Fetched(this, getEmployeeAttributeAndSubAttribute)
  private officiating = new Officiating(this)
  private leaveTravel = new LeaveTravel(this, () => this.selection.typeToFile)

  private attachment = new ClaimAttachment(this, {
    label: t('Attach a file'),
    claimTypeId: () => this.selection.typeToFile,
  })

  private claim: MonthlyClaim = new MonthlyClaim(this, this.selection, {
    eligibilityKey: () => 'get5in1Eligibility',
    inputs: open => this.recalculationInputs(open),
    // The total and the conveyance amount are taken from the lines passed in. Conveyance is found
    // by its id, and its amount is undefined when the month has no such line.
    alongside: lines => ({
      totalPayable: calculateTotal(lines),
      conveyanceAmount: lines.find(({ id }) => id === conveyanceId)?.amount,
    }),
    // A function, so the parts are looked up when they are asked for. The attachment is listed
    // here but is not among the parts that `apply` checks.
    parts: () => [this.officiating.form, this.leaveTravel.form, this.attachment],
    tellsFuelRate: 'withTick',
    mayBar: true,
  })

  /**
   * Limited to this claim type and to the calendar year at the time of the lookup.
   */
  private earlierClaims = new Following(
    this,
    () => this.selection.typeToFile,
    claimTypeID => getTransactionDetails(calendarYear(), { claimTypeID }),
  )

  private recalculationInputs({ month, figures }: OpenMonth) {
    // The days are kept as text, and a blank one becomes 0, so the total below is a sum and not
    // two texts joined: 5 days of officiating and 3 of leave give 8.
    const selectedDays = Number(this.officiating.form.values.days)
    // Foreign days, when there are some, replace the month's own number of days. With 0 of them, a
    // month of 30 days is sent as 30.
    return {
      selectedDays,
      totalDays: selectedDays + figures.leaveCount,
      noOfDays: figures.foreignDays || month.NoOfDays,
      wfhCount: figures.homeDays,
      isFirstDisclaimerChecked: this.claim.disclaimers.isTicked(0),
    }
  }

  private apply = async () => {
    // The order matters, since `every` stops at the first part that fails and the later ones are
    // then not checked.
    const parts = [this.officiating.form, this.claim, this.leaveTravel.form]
    // The question about leave travel comes last, so it is put only once the entries have passed,
    // and a no ends the submit with nothing sent.
    if (!parts.every(part => part.check()) || !(await this.leaveTravel.isClaimMeant())) return
    const { isOfficiating, LetterNo, superior } = this.officiating.form.values
    // May be undefined when no leave travel is claimed, and the total below then adds nothing for
    // it.
    const LeaveTravel = this.leaveTravel.request
    // The total of `claim` leaves out leave travel, so it is added here: 1200 and 300 give 1500.00
    // with two decimals. The officiating fields are sent only when officiating is set, as
    // spreading false adds nothing. Without a file the path is sent as `NA`.
    await submitAllowance(this, submission, {
      ...this.claim.request,
      TotalAppliedAmount: sum([this.claim.total, LeaveTravel?.ClaimAmount]).toFixed(decimals()),
      ...(isOfficiating && { IsPermanentlyOfficiating: true, LetterNo, PfIndexNo: superior?.code ?? '' }),
      LeaveTravel,
      FilePath: this.attachment.name || 'NA',
    })
  }

  private month(open: OpenMonth) {
    return html`
      ${monthFacts(open.figures, true)} ${this.officiating.show(open)} ${this.claim.amounts()}
      ${this.attachment.show()} ${this.leaveTravel.show()} ${notesCard(open.figures.note)}
      ${this.claim.disclaimers.show()}`
  }

  override render() {
    if (this.selection.claimToRead) return this.stored.asPage(claimantDetails(this.employee))
    // The bar stands outside the month, so it is drawn whatever `claim.show` displays. Leave
    // travel is handed to it separately because the claim's own total does not include it.
    return html`
      <main class="app-main form">
        ${typeHeading(icon('wallet2'), t('5-in-1 Allowance'))} ${claimantDetails(this.employee)}
        ${foldedCard(t('Previously Claimed'), this.earlierClaims, claims =>
          claims?.length ? html`<div class="list-group">${claims.map(earlierClaim)}</div>` : noRows(),
        )}
        ${this.claim.show(open => this.month(open))}
      </main>
      ${applyBar(this.claim, this.apply, this.leaveTravel.request)}`
  }
}
