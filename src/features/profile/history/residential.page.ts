/*
 * Lists the homes on record for the current financial year, one card each. The year goes into the
 * request, and the answer is drawn under a heading that names the same year, or as an empty state.
 */
import { financialYear } from '#base/days'
import { html, t, View } from '#frame/view'
import { dayText } from '#ui/dayName'
import { facts } from '#ui/facts'
import { money } from '#ui/money'
import { section } from '#ui/section'
import { Fetched } from '#ui/states'
import { profileCard } from '../card'
import { getResidentialDetails, type Residence } from './residential.server'

/**
 * A monthly rent that is missing or 0 skips money() and reaches facts as it is.
 */
const residenceCard = ({ accommodationType, address, fromDate, toDate, monthlyRent }: Residence) => html`
  <div class="card card-body profile-record">
    ${facts(
      {
        Accommodation: t(accommodationType),
        'Monthly rent': monthlyRent && money(monthlyRent),
        From: dayText(fromDate),
        To: dayText(toDate),
        Address: address,
      },
      { missing: t('Not given') },
    )}
  </div>`

/** Where the employee has lived in this financial year. */
export default class Residential extends View {
  /**
   * Worked out at each use; the request and the heading both take it from here, so they can't
   * follow different rules.
   */
  private get year() {
    return financialYear().name
  }

  private residences = new Fetched(this, () => getResidentialDetails(this.year))

  override render() {
    return html`<main class="app-main">
      ${profileCard()}
      ${section(
        { title: `${t('Financial year')} ${this.year}` },
        this.residences.show(all => html`<div class="stack">${all.map(residenceCard)}</div>`, {
          empty: { title: t('No data found') },
        }),
      )}
    </main>`
  }
}
