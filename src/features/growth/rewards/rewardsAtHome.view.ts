/*
 * Puts a recognition section on home, fed by one server answer: isHome brings the badge widget,
 * totalAwardRecCount the line of gems.
 */
import { sessionVars } from '#base/vars'
import { view } from '#frame/slot'
import { html, nothing, t, View } from '#frame/view'
import { section } from '#ui/section'
import { Fetched } from '#ui/states'
import { trackRewards } from './events'
import { getRNRCustomAwardGiverDetails } from './rewards.server'

const gemCount = (count: number) => html`
  <div class="list-group">
    <div class="list-group-item">
      <span class="icon"><i class="bi bi-gem"></i></span>
      <span><b>${count} ${t('gems received')}</b></span>
    </div>
  </div>`

/** The latest awards, and how many gems the user has. */
export default class RewardsAtHome extends View {
  /**
   * Unless RNR is 'Y' this settles to undefined without a request, and the section stays away.
   */
  private giver = new Fetched(this, async () =>
    sessionVars.pageNavigationObject?.RNR === 'Y' ? getRNRCustomAwardGiverDetails() : undefined,
  )

  override render() {
    const { value, error } = this.giver
    // Nothing shows while the answer loads or when it has neither part. A failure keeps the
    // section, so that show() has a place for it.
    if (!value?.isHome && !value?.totalAwardRecCount && !error) return nothing
    return section(
      {
        title: t('Recognition'),
        all: { route: 'rnrLiveFeed', onClick: () => trackRewards('rnr_view_all_click') },
        hasArrows: value?.isHome,
      },
      this.giver.show(
        ({ isHome, totalAwardRecCount }) => html`<div class="stack">
          ${isHome ? view('rnrWidgetView') : nothing} ${totalAwardRecCount ? gemCount(totalAwardRecCount) : nothing}
        </div>`,
      ),
    )
  }
}
