import { view } from '#frame/slot'
import { View } from '#frame/view'
import { Fetched } from '#ui/states'
import { dashboardConfiguration } from '../configuration'

/** What the user has given and received, as the company counts it. It needs nothing from its page. */
export default class RnrDashboardView extends View {
  private configuration = new Fetched(this, dashboardConfiguration)

  override render() {
    return this.configuration.show(({ menuOptionFlag }) =>
      view(menuOptionFlag.gemsFlow ? 'myGems' : 'myBadges'),
    )
  }
}
