/*
 * Turns distance and fare texts into decimals, prices a trip from them and words the first fault
 * of a typed fare. A missing rate or balance travels through as undefined and yields no price or
 * no objection.
 */
import { t } from '#base/translate'
import { amount, type Money } from '#ui/money'
import type { TravelMode } from './travelClaims.server'

/** The kilometres in a text such as "1,234.5 km" or "850 m". */
export function getEstimatedDistance(text: string): Money | undefined {
  // "850 m" splits into "850" and "m" and gives 0.85; a figure without a unit counts as
  // kilometres.
  const [figure, unit = ''] = text.trim().split(/\s+/)
  return unit.toLowerCase() === 'm' ? amount(figure)?.div(1000) : amount(figure)
}

/**
 * Case is ignored, so "bike" finds "Bike". An unlisted mode gives undefined, and with it no
 * estimate.
 */
export const rateOf = (mode: string, modes: TravelMode[]) =>
  modes.find(({ TravelModeDesc }) => TravelModeDesc.toLowerCase() === mode.toLowerCase())?.FuelRate

/** In whole rupees. */
export const estimatedPrice = (distance: string, rate: Money | undefined) =>
  rate && getEstimatedDistance(distance)?.times(rate).round(0)

/** A balance that isn't known stops nothing. */
export function fareFault(typed: string, balance: Money | undefined) {
  // The order matters: the comparisons need a fare that could be read. A fare equal to the balance
  // passes.
  const fare = amount(typed)
  if (!fare) return 'Please enter actual fare amount.'
  if (fare.lte(0)) return 'Actual fare should be greater than 0.'
  if (balance?.lt(fare))
    return `${t('Claim amount should be less or equal to your claim balance eligibility')} ${balance} Rs.`
}
