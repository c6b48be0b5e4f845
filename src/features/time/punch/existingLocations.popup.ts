/*
 * Lists the employee's work locations in a sheet, loading them through the shared fetch helper,
 * which is also given the view for an empty list. One check of the status decides both the order
 * of the rows and the green badge, so the two always agree.
 */
import { html, t, View } from '#frame/view'
import { badge } from '#ui/badge'
import { dayText } from '#ui/dayName'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import { type AssignedLocation, getAssignedLocations } from './location.server'

/**
 * A missing status counts as approved and case is ignored: "approved" and "Approved" are in force,
 * "Pending" is not.
 */
const isExisting = ({ status }: AssignedLocation) => !status || status.toLowerCase() === 'approved'

/** The employee's work locations: those in force, then those asked for. */
export default class ExistingLocations extends View {
  private locations = new Fetched(this, getAssignedLocations)

  override render() {
    return sheet(this, {
      title: t('Existing locations'),
      body: this.locations.show(
        all => html`<ul class="list-group">
          ${[...all.filter(isExisting), ...all.filter(one => !isExisting(one))].map(one => this.row(one))}
        </ul>`,
        {
          empty: {
            icon: html`<i class="bi bi-geo-alt"></i>`,
            title: t('No work locations yet'),
            text: t('Work locations that you request appear here.'),
          },
        },
      ),
    })
  }

  private row(location: AssignedLocation) {
    const { address, fromDate, toDate, radius, status } = location
    // Parts without a value are dropped before joining, so a location without an end shows no
    // "to". A radius of 0 is left out as well.
    const details = [
      fromDate && `${t('From')} ${dayText(fromDate)}`,
      toDate && `${t('to')} ${dayText(toDate)}`,
      radius && `(${radius} m)`,
    ]
    // "Rejected" has to match exactly. Other words, such as "Pending", get the warning colour.
    const color = isExisting(location) ? 'success' : status === 'Rejected' ? 'danger' : 'warning'
    return html`<li class="list-group-item px-0">
      <span class="icon"><i class="bi bi-geo-alt"></i></span>
      <span><b>${address}</b><small>${details.filter(Boolean).join(' ')}</small></span>
      ${badge(color, status || 'Approved')}
    </li>`
  }
}
