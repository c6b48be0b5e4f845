/*
 * Draws a month's figures as a notice of suspension, a list of facts and the vehicle's card.
 */
import { html, nothing, t } from '#frame/view'
import { facts } from '#ui/facts'
import { vehicleDetails } from '../../bank/vehicleDetails'
import { claimMoney } from '../../core/money'
import { barNotice } from '../formParts'
import { isByLitres, lacksFuelRate, type MonthFigures } from './month'

/** What a month brings before anything is claimed: its days away, its fuel rate and its vehicle. */
export function monthFacts(figures: MonthFigures, hasHomeDays: boolean) {
  // A rate of 0.5 reads as not set up, like a missing one.
  const rate = lacksFuelRate(figures) ? t('Not set up') : claimMoney(figures.fuelRate)
  // Zero sabbatical or foreign days become undefined, whereas 0 days on leave stays a value.
  const values = {
    'No of Days on Leave:': figures.leaveCount,
    'Sabbatical leave': figures.sabbaticalCount || undefined,
    'Work From Home(Days) :': hasHomeDays ? figures.homeDays : undefined,
    'Days of foreign posting': (hasHomeDays && figures.foreignDays) || undefined,
    'Fuel rate': isByLitres(figures) && rate,
    'Liaison Officer': figures.liaison?.LiaisonOfficer && t('Yes'),
  }
  // Only an explicit false hides the vehicle; without a liaison row it is still drawn.
  return html`
    ${figures.suspension ? barNotice(figures.suspension) : nothing}
    <section class="card card-body" aria-label=${t('This month')}>${facts(values, { isInPairs: true })}</section>
    ${figures.liaison?.VehicleApplicable === false ? nothing : vehicleDetails(figures.vehicle, { isCard: true })}`
}
