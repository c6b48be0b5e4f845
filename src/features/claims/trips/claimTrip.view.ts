/*
 * Claims the fare of a finished trip as a claim with a single voucher, then turns into its
 * receipt. The form checks the fare against the balance, and `onApplyTripClaims` sends it through
 * `proceedApplyClaims`, which fetches ids before it builds and saves the voucher. `isClaimed`
 * decides between form and receipt and, together with `isGivenUp`, whether leaving still has to be
 * confirmed. Once saved, the claim's id is passed on to the trip and the balance is loaded again.
 */
import { dayOf, today } from '#base/days'
import { settings } from '#base/settings'
import { askBeforeLoss } from '#frame/entered'
import { alert } from '#frame/popups'
import { html, state, t, View } from '#frame/view'
import { somethingWrong } from '#server/errors'
import { select } from '#ui/choices'
import { clockText } from '#ui/dayName'
import { field } from '#ui/field'
import { Form, submitting } from '#ui/form'
import { amount, inRupees } from '#ui/money'
import { numeric } from '#ui/numeric'
import { Fetched, failedLine } from '#ui/states'
import { type ClaimSave, claimIds, saveClaim } from '../core/save.server'
import { submissionDataSet } from '../core/vouchers'
import { estimatedPrice, fareFault, getEstimatedDistance, rateOf } from './rules'
import { claimTravelPurposes, type TripClaims } from './travelClaims.server'
import { getTripClaimEgibility, type Trip, updateTravelClaimId } from './trip.server'
import { tripCard } from './tripCard'
import { durationOf, readTripStart } from './tripTime'

/** The fare of a trip that has ended, and then its receipt. */
export default class ClaimTrip extends View<{ trip: Trip; setUp: TripClaims; onClaimed: () => void }> {
  @state() private isClaimed = false
  /**
   * No state of the page, since nothing that is drawn depends on it.
   */
  private isGivenUp = false
  private balance = new Fetched(this, () =>
    getTripClaimEgibility(settings.isSelvaneCustomer ? '22' : this.options.setUp.claimTypeID),
  )
  /**
   * Purposes handed in by the opener spare a request; an empty list, or the customer setting, has
   * them fetched.
   */
  private purposes = new Fetched(this, async () => {
    const known = this.options.setUp.travelPurpose
    return known.length && !settings.isSelvaneCustomer ? known : (await claimTravelPurposes()).Table1
  })
  /**
   * The balance is read whenever the check runs. Until it has loaded it is undefined, and the fare
   * isn't held against it.
   */
  private form = new Form(this, { fare: '', purpose: '' }, ({ fare, purpose }) => ({
    fare: fareFault(fare, this.balance.value),
    purpose: !purpose && 'Please select travel purpose.',
  }))

  override init() {
    // The view passes itself a second time as the thing that may be lost: `isUnsent`, `loss` and
    // `letGo` below serve that purpose.
    askBeforeLoss(this, this)
  }

  get isUnsent() {
    return !this.isClaimed && !this.isGivenUp
  }

  readonly loss =
    'This trip has not been claimed. Later you can claim its fare only like any other travel cost.'

  letGo() {
    this.isGivenUp = true
  }

  private onApplyTripClaims = async () => {
    // The fare goes out with two decimals, so 120.5 is sent as '120.50'. The `!` relies on the
    // form's check, which refuses an empty fare.
    const { isSaved, message } = await this.form.send(({ fare, purpose }) =>
      this.proceedApplyClaims(amount(fare)!.toFixed(2), purpose),
    )
    if (isSaved) {
      // Set before the opener is told, so that `isUnsent` is already false should it move on to
      // another page.
      this.isClaimed = true
      this.options.onClaimed()
      // The id is found only in the message's text: 'Saved. ClaimID: 411' gives '411'. A message
      // without that mark gives undefined, and the trip is not updated.
      const claimId = message.split('ClaimID:')[1]?.trim()
      // The claim stands, also where the trip doesn't learn of it.
      if (claimId)
        updateTravelClaimId(this.options.trip.TripId, claimId, this.form.values.fare).catch(() => {})
      // The receipt shows the balance too, and this claim has just used up part of it.
      this.balance.loadAnew()
    }
    // A refused claim leaves `isClaimed` false, so the form stays open with its entries for
    // another try.
    await alert({
      title: t(isSaved ? 'Success' : 'Error'),
      message: message || t(isSaved ? 'Claim applied successfully' : somethingWrong),
    })
  }

  private async proceedApplyClaims(fare: string, TravelPurpose: string) {
    const { trip, setUp } = this.options
    const { claimTypeID: ClaimTypeID, claimSubTypeID: ClaimSubTypeID } = setUp
    // Has to come first: the root id goes into the voucher's data and the request id into the
    // save.
    const { claimRequestId, rootIdCode } = await claimIds(1, settings.isSelvaneCustomer ? '0' : ClaimTypeID)
    // The voucher is dated by the start of the trip, or by today where that can't be read. Bill
    // and claim carry the same fare, so the claim can't exceed its bill; a distance that can't be
    // read is sent as ''.
    const voucher = {
      ClaimSubTypeID,
      ClaimDate: dayOf(readTripStart(trip.StartTime)) || today(),
      Distance: getEstimatedDistance(trip.EstimatedDistance)?.toString() ?? '',
      TravelPurpose,
      BillAmount: fare,
      ClaimAmount: fare,
      Remarks: `${trip.TravelMode}: ${trip.StartAddress} - ${trip.EndAddress}`,
    }
    // The total is simply the fare, as there is only this one voucher.
    const save: ClaimSave = {
      ClaimRequestID: claimRequestId,
      ClaimTypeID,
      ClaimSubTypeID,
      ClaimID: 0,
      XMLVariable1: submissionDataSet([voucher], rootIdCode),
      IsSubmit: '1',
      TotalAppliedAmount: fare,
    }
    return saveClaim(save)
  }

  override render() {
    return this.isClaimed ? this.receipt() : this.claimForm()
  }

  /**
   * Shared by form and receipt, so the trip looks the same before and after claiming.
   */
  private summary() {
    const { trip, setUp } = this.options
    return tripCard(trip, {
      Started: clockText(readTripStart(trip.StartTime)),
      Ended: clockText(readTripStart(trip.EndTime)),
      Duration: durationOf(trip),
      Distance: trip.EstimatedDistance,
      Estimate: inRupees(
        estimatedPrice(trip.EstimatedDistance, rateOf(trip.TravelMode, setUp.travelingMode)),
      ),
    })
  }

  /**
   * Until there is a balance this is left to `failedLine`, which stands for its loading failure.
   */
  private balanceLine() {
    const left = this.balance.value
    return left
      ? html`<p class="box justify-content-between">${t('Balance for trips')} <b>${inRupees(left)}</b></p>`
      : failedLine(this.balance, t('Your balance did not load'))
  }

  private claimForm() {
    // An empty list while loading lets the form be drawn, and the fare typed, before the purposes
    // arrive.
    const purposes = this.purposes.value ?? []
    return html`
      <main class="app-main">
        <form class="form" id="tripClaim" novalidate @submit=${submitting(this.onApplyTripClaims)}>
          ${this.summary()}
          ${field({
            label: t('Actual fare'),
            inputMode: 'decimal',
            typing: numeric({ max: 9999 }),
            ...this.form.bind('fare'),
          })}
          ${select({
            label: t('Travel purpose'),
            empty: t('Select'),
            choices: purposes.map(row => ({
              value: row.TRAVELPURPOSEID ?? '',
              label: row.TRAVELPURPOSEDESC,
            })),
            ...this.form.bind('purpose'),
          })}
          ${failedLine(this.purposes, t('The purposes did not load'))} ${this.balanceLine()}
        </form>
      </main>
      <section class="app-actions">
        <button class="btn btn-primary w-100" form="tripClaim">${t('Apply')}</button>
      </section>`
  }

  /**
   * The amount is read from the form's values, so the form must not be reset after a claim.
   */
  private receipt() {
    return html`
      <main class="app-main stack">
        <section class="card card-body text-bg-primary gap-2" aria-label=${t('Receipt')}>
          <small>${t('Fare claimed')}</small>
          <span class="big">${inRupees(this.form.values.fare)}</span>
        </section>
        ${this.summary()} ${this.balanceLine()}
      </main>
      <section class="app-actions">
        <a class="btn btn-primary w-100" href="#travelHistory">${t('Travel History')}</a>
      </section>`
  }
}
