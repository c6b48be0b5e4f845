/*
 * Lets an employee claim the year's furniture upkeep allowance, always for the whole entitlement,
 * as no amount is typed in. The selection supplies the ids that the loads follow, and the entitled
 * getter joins three of their answers into one amount or nothing. That getter then decides what
 * the request area shows, whether the sentence of request appears and what submit sends. When the
 * selection holds a stored claim to read, the same cards are shown with that claim and the request
 * area is left out.
 */
import { today } from '#base/days'
import { textMessages } from '#base/texts'
import { navigate } from '#frame/pages'
import { alert } from '#frame/popups'
import { html, nothing, t, View } from '#frame/view'
import { actionRow } from '#ui/actionRow'
import { Following } from '#ui/following'
import { icon } from '#ui/icon'
import type { Money } from '#ui/money'
import { Fetched, failedLine, loadingRows } from '#ui/states'
import { Disclaimers } from '../../bank/disclaimers'
import { labelledAmount } from '../../bank/read/claimParts'
import { claimSubTypeFill } from '../../bank/setUp.server'
import { GetTransactionDataForVouchers } from '../../bank/stored.server'
import { claimMoney, decimals } from '../../core/money'
import { submissionDataSet, vouchersTotal } from '../../core/vouchers'
import { claimYear } from '../../core/year'
import { backAnd, barNotice, typeHeading } from '../formParts'
import { claimantDetails } from '../personalDetails'
import { getEmployeeAttributeAndSubAttribute } from '../personalDetails.server'
import { AddressedClaim } from '../selection'
import { readStep } from '../steps'
import { StoredClaim } from '../storedClaim'
import { submitAllowance } from '../submit'
import {
  getDataOnSearch,
  getListOfClaimDetails,
  getReimbursementHistory,
  isFurnitureFFRValid,
} from './furniture.server'
import { furnitureHistory, furnitureList } from './tables'

/**
 * Used twice: in the alert when the check answers no, and in the bar that afterwards takes the
 * place of the request.
 */
const noRentRecovery =
  'You are not eligible for Furniture Maintenance due to absence of Furniture Rent Recovery in salary.'

const requestSentence = (entitled: Money) => html`<p class="box py-2 small" role="status">
  ${t('I therefore request that an amount of Rs. {amount} may be reimbursed to me as per my entitlement.', { amount: entitled.toString() })}
</p>`

const toProfile = () => html`<div class="list-group">
  ${actionRow(icon('file-earmark-text'), 'Furniture in my profile', 'Its invoices, and your undertaking to take care of it', () => navigate('furniture'))}
</div>`

/** The year's allowance for the upkeep of the bank's furniture. */
export default class FurnitureClaim extends View<{ options: string }> {
  /**
   * The loads below read their ids from it through functions, so a changed selection is seen the
   * next time they ask.
   */
  private selection = new AddressedClaim(this, 'furniture_claim')
  private employee = new Fetched(this, getEmployeeAttributeAndSubAttribute)
  private history = new Following(this, () => this.selection.chosen.claimTypeId, getReimbursementHistory)
  private entitlement = new Following(this, () => this.selection.typeToFile, getDataOnSearch)
  private setUp = new Following(
    this,
    () => this.selection.typeToFile,
    id => claimSubTypeFill(id, claimYear()),
  )
  private disclaimers = new Disclaimers(this, () => this.setUp.value?.disclaimers)

  /**
   * The id only tells when to load; the fetch itself doesn't use it.
   */
  private furniture = new Following(
    this,
    () => this.selection.chosen.claimTypeId,
    (_, signal) => readStep('getClaimRequest', signal, getListOfClaimDetails),
  )

  /**
   * Has three states: undefined until the check has answered, then true or false. Readers compare
   * with false, so that a check still under way isn't taken for a refusal.
   */
  private hasRentRecovery = new Following(
    this,
    () => this.selection.typeToFile,
    async (_, signal) => {
      const isValid = await isFurnitureFFRValid()
      // The check takes no signal, so it runs on after an abort; without this line an abandoned
      // check could still raise the alert.
      signal.throwIfAborted()
      if (!isValid)
        alert({
          title: t(textMessages.messageTitle.warning),
          message: `${t(noRentRecovery)}\n\n${t('It is for those who pay rent for furniture of the bank.')}`,
        })
      return isValid
    },
    { isOnce: true },
  )

  private stored = new StoredClaim(this, {
    claimId: () => this.selection.claimToRead?.claimRequestId,
    fetch: GetTransactionDataForVouchers,
    body: ({ vouchers }) =>
      html`<div class="mt-3">${labelledAmount(t('Total Amount Claimed'), vouchersTotal(vouchers))}</div>`,
    approverList: 'claimType',
  })

  /** What can be claimed; nothing until all that it depends on has answered well. */
  private get entitled() {
    // An entitlement of 0 gives undefined, so callers need no comparison of their own. An empty
    // list of furniture still counts as an answer.
    const entitled = this.entitlement.value?.finalAmount
    return this.hasRentRecovery.value && this.furniture.value && entitled?.gt(0) ? entitled : undefined
  }

  /**
   * Needs entitled to be defined, which also means that the entitlement has its value; both
   * assertions rest on that.
   */
  private submit = () => {
    const { claimTypeId, claimRequestId } = this.selection.chosen
    const { claimSubTypeID, scaleWiseDinotionFigure } = this.entitlement.value!
    // The entitlement's own subtype goes first, then the first one of the set-up, and an empty
    // text if neither is there.
    const ClaimSubTypeID = String(claimSubTypeID ?? this.setUp.value?.subTypes[0]?.claimSubTypeId ?? '')
    // Written out once, so that the bill, the claim and the total carry the same digits.
    const ClaimAmount = this.entitled!.toFixed(decimals())
    return submitAllowance(
      this,
      { key: 'save_apply_furniture_claim' },
      {
        ClaimTypeID: claimTypeId,
        ClaimID: claimRequestId || '0',
        scaleWiseDinotionFigure,
        XMLVariable1: submissionDataSet([
          { ClaimSubTypeID, ClaimDate: today(), BillAmount: ClaimAmount, ClaimAmount },
        ]),
        TotalAppliedAmount: ClaimAmount,
      },
    )
  }

  /**
   * The order of the checks matters: a refusal outranks failed loads, and failures outrank
   * loading.
   */
  private request() {
    const { entitlement, hasRentRecovery, entitled } = this
    if (hasRentRecovery.value === false) return barNotice(noRentRecovery)
    if (hasRentRecovery.error)
      return failedLine(hasRentRecovery, t('Your furniture rent recovery could not be checked'))
    if (entitlement.error) return failedLine(entitlement, t('Your entitlement did not load'))
    // The list of furniture is handed this same load, so its failure adds nothing here.
    if (this.furniture.error) return nothing
    // Must come before the test of entitled, which is also undefined during loading and would then
    // read as nothing left to claim.
    if ([entitlement, hasRentRecovery, this.furniture].some(({ isLoading }) => isLoading))
      return loadingRows(2)
    if (!entitled) return barNotice('You have no entitlement left to claim in this year.')
    return html`
      <section class="card card-body"><small>${t('Your entitlement')}</small><div class="big">${claimMoney(entitled)}</div></section>
      ${this.setUp.show(() => html`${this.disclaimers.show()}`)}`
  }

  override render() {
    const cards = html`${claimantDetails(this.employee)} ${furnitureHistory(this.history)} ${furnitureList(this.furniture)}`
    if (this.selection.claimToRead) return this.stored.asPage(cards)
    // The sentence speaks for the claimant, so it waits until the disclaimers are accepted.
    const requested = this.disclaimers.isAccepted ? this.entitled : undefined
    return html`
      <main class="app-main form">${typeHeading(icon('lamp'), t('Furniture Maintenance'))} ${cards} ${toProfile()} ${this.request()}</main>
      ${this.hasRentRecovery.value === false ? nothing : backAnd(this.disclaimers.button(t('Submit'), this.submit, !!this.entitled), requested && requestSentence(requested))}`
  }
}
