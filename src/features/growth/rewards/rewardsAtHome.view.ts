import { isBuilt } from '#frame/screens'
import { viewIfBuilt } from '#frame/slot'
import { html, nothing, t, View } from '#frame/view'
import { sessionVars } from '#session/vars'
import { section } from '#ui/section'
import { Fetched } from '#ui/states'
import { trackRewards } from './events'
import { getRNRCustomAwardGiverDetails } from './rewards.server'

declare global {
  interface Views {
    rewardsAtHome: RewardsAtHome
  }
}

/** The latest awards, and how many gems the user has. */
export default class RewardsAtHome extends View {
  private giver = new Fetched(this, async () =>
    sessionVars.pageNavigationObject?.RNR === 'Y' ? getRNRCustomAwardGiverDetails() : undefined,
  )

  override render() {
    const { value, error } = this.giver
    const hasAwards = value?.isHome && isBuilt('view', 'rnrWidgetView')
    if (!hasAwards && !value?.totalAwardRecCount && !error) return nothing
    return section(
      {
        title: t('Recognition'),
        all: { route: 'rnrLiveFeed', onClick: () => trackRewards('rnr_view_all_click') },
      },
      this.giver.show(
        ({ totalAwardRecCount }) => html`
          ${hasAwards ? viewIfBuilt('rnrWidgetView') : nothing}
          ${
            totalAwardRecCount
              ? html`<div class="list-group">
                  <div class="list-group-item">
                    <span class="icon"><i class="bi bi-gem"></i></span>
                    <span><b>${totalAwardRecCount} ${t('gems received')}</b></span>
                  </div>
                </div>`
              : nothing
          }`,
      ),
    )
  }
}
