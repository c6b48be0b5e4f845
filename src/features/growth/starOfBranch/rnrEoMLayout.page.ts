/*
 * Shows the stars of one month, and lets the user move to another. The month comes from the user's
 * choice, else from the rewards calendar, else from today. Choosing one sets state, which renders
 * the page again, and the list of stars follows.
 */
import { today } from '#base/days'
import { inOneLine } from '#base/lines'
import { sessionVars } from '#base/vars'
import { refreshConfiguration } from '#features/growth/rewards/configuration'
import { view } from '#frame/slot'
import { html, state, t, View } from '#frame/view'
import { badge } from '#ui/badge'
import { Following } from '#ui/following'
import { icon } from '#ui/icon'
import { monthHead } from '#ui/monthCalendar'
import { avatar } from '#ui/person'
import { Fetched, loadingRows } from '#ui/states'
import { calendarMonth } from './rules'
import { getEOMList } from './star.server'

/** The stars of the branches, month by month. */
export default class RnrEoMLayout extends View {
  /** Where the user has gone to another month than the rewards calendar's: YYYY-MM. */
  @state() private chosen?: string

  /** The one that is known may be of an earlier month. */
  private configuration = new Fetched(this, refreshConfiguration)
  /**
   * The month goes in as a function, not a value, so that the list can follow each change of it.
   */
  private stars = new Following(this, () => this.month, getEOMList)

  /**
   * Undefined only while no configuration is known and its request still runs; render() shows
   * loading rows for that time.
   */
  private get month() {
    const known = sessionVars.rnrDashboardConfiguration
    // Falling back on today this early could show one month and then jump to the calendar's. After
    // a failure isLoading ends, and today's date serves.
    if (!known && this.configuration.isLoading) return undefined
    // The tiles tell of a configuration that doesn't come.
    return this.chosen ?? calendarMonth(known?.badgeCalender[0], today())
  }

  /**
   * An arrow field keeps `this` when monthHead calls it.
   */
  private showMonth = (month: string) => {
    this.chosen = month
  }

  /**
   * A month without stars is an ordinary answer and gets a title of its own.
   */
  private starCards() {
    return this.stars.show(
      stars => html`<div class="stack">
        ${stars.map(
          star => html`<article class="card" aria-label=${star.employeeName}>
            <div class="item pt-3">
              ${avatar(star.employeeName, star.employeePhoto, 'lg')}
              <span>
                <b>${star.employeeName}</b>
                <small>${inOneLine(star.branchName, star.department)}</small>
              </span>
              <i class="bi bi-star-fill text-primary"></i>
            </div>
            <div class="d-flex flex-wrap gap-2 px-3 pb-3">${star.categoryNames.map(name => badge('primary', name))}</div>
          </article>`,
        )}
      </div>`,
      { empty: { icon: icon('star'), title: t('No star for this month') } },
    )
  }

  override render() {
    const { month } = this
    return html`<main class="app-main">
      ${view('rnrNavigationView')}
      ${month ? html`${monthHead({ month, onMonth: this.showMonth })} ${this.starCards()}` : loadingRows()}
    </main>`
  }
}
