import { html, nothing, t } from '#frame/view'
import { facts } from '#ui/facts'
import { section } from '#ui/section'
import { isVehicle, type Vehicle } from './vehicle.server'

/** The vehicle that a claim counts on, or that there is none, where it is known. On a page it needs a card of its own. */
export function vehicleDetails(vehicle: Vehicle | undefined, { isCard = false } = {}) {
  if (!vehicle) return nothing
  const content = isVehicle(vehicle)
    ? facts(
        {
          'Vehicle Type': vehicle.vehicleType,
          'Fuel Type': vehicle.fuelType,
          'Reimbursement Type': vehicle.reimbursementType,
          'Vehicle Cubic Capacity': vehicle.cubicCapacity,
          'Registration No.': vehicle.vehicleNumber,
        },
        { missing: '–', isInPairs: true },
      )
    : html`<b>${t('No Vehicle')}</b>`
  return section(
    { title: t('Vehicle Details') },
    html`<div class=${isCard ? 'card card-body' : ''}>${content}</div>`,
  )
}
