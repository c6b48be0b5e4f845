/*
 * Offers up to three ways into a separation: one's own, one for the team and one for all
 * employees. The first row is there in any case, the other two only where the role helpers allow
 * them. Should the roles fail to load, a line below says so and the own separation can still be
 * opened.
 */
import { trackView } from '#device/analytics'
import { html, nothing, t, View } from '#frame/view'
import { actionRow } from '#ui/actionRow'
import { icon } from '#ui/icon'
import { Fetched, failedLine } from '#ui/states'
import { openSeparation, ownFlow } from '../flow'
import { getESepRoleConfiguration, initiatesForAll, initiatesForTeam, openEmployees } from '../roles'

/** Asks those who may file for others whose separation they mean. */
export default class MenuInitiate extends View {
  /**
   * Rendering takes only the failure from here; the rows ask the role helpers, which need no
   * argument.
   */
  private roles = new Fetched(this, getESepRoleConfiguration)

  override init() {
    trackView('e-Sep-Initiate')
  }

  override render() {
    const openOwn = () => openSeparation(ownFlow, 'eResignDashboard')
    return html`<main class="app-main stack">
      <div class="list-group">
        ${actionRow(icon('person'), 'My separation', 'Resign, or follow your own resignation', openOwn)}
        ${
          initiatesForTeam()
            ? actionRow(icon('people'), 'My team', 'For somebody who reports to you', () => openEmployees(''))
            : nothing
        }
        ${
          initiatesForAll()
            ? actionRow(icon('building'), 'All employees', 'For anybody in the company', () =>
                openEmployees('HR'),
              )
            : nothing
        }
      </div>
      ${failedLine(this.roles, t('Could not check whether you may file for others'))}
    </main>`
  }
}
