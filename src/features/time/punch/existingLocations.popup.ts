import { getDateTime } from '#frame/dates'
import { html, t, View } from '#frame/view'
import { sheet } from '#ui/sheet'
import { emptyState } from '#ui/states'
import type { AssignedLocation } from './location.server'

declare global {
  interface Popups {
    existingLocations: ExistingLocations
  }
}

const isExisting = ({ status }: AssignedLocation) => !status || status.toLowerCase() === 'approved'

const dayOf = (date: string) => getDateTime(date, { month: true }).date

/** The employee's work locations: those in force, then those asked for. */
export default class ExistingLocations extends View<{ allLocations: AssignedLocation[] }> {
  override render() {
    const { allLocations } = this.options
    const sorted = [...allLocations.filter(isExisting), ...allLocations.filter(one => !isExisting(one))]
    return sheet(this, {
      title: t('Existing locations'),
      body: sorted.length
        ? html`<ul class="list-group">${sorted.map(location => this.row(location))}</ul>`
        : emptyState({
            icon: html`<i class="bi bi-geo-alt"></i>`,
            title: t('No work locations yet'),
            text: t('Those that you ask for will stand here.'),
          }),
    })
  }

  private row(location: AssignedLocation) {
    const { address, fromDate, toDate, radius, status } = location
    const dates = toDate
      ? `${dayOf(fromDate)} ${t('to')} ${dayOf(toDate)}`
      : `${t('From')} ${dayOf(fromDate)}`
    const color = isExisting(location) ? 'success' : status === 'Rejected' ? 'danger' : 'warning'
    return html`<li class="list-group-item px-0">
      <span class="icon"><i class="bi bi-geo-alt"></i></span>
      <span><b>${address}</b><small>${dates}, ${radius} m</small></span>
      <span class="badge bg-${color}-subtle text-${color}-emphasis">${t(status || 'Approved')}</span>
    </li>`
  }
}
