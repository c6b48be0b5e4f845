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
import { loadingRows } from '#ui/states'
import { monthOf } from './rules'
import { getEOMList } from './star.server'

declare global {
  interface Pages {
    rnrEoMLayout: RnrEoMLayout
  }
}

/** The stars of the branches, month by month. */
export default class RnrEoMLayout extends View {
  /** YYYY-MM */
  @state() private month?: string

  private stars = new Following(this, () => this.month, getEOMList)

  override async init() {
    // The tiles tell of a configuration that doesn't come.
    const configuration =
      sessionVars.rnrDashboardConfiguration ?? (await refreshConfiguration().catch(() => undefined))
    this.month = monthOf(configuration?.badgeCalender[0], today())
  }

  private showMonth = (month: string) => {
    this.month = month
  }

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
