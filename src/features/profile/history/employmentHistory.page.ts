/*
 * Shows one profile tab as plain attribute rows. The tab is looked up by its route first, and its
 * number then sets off the request for the configuration that carries the rows.
 */
import { html, t, View } from '#frame/view'
import { Following } from '#ui/following'
import { section } from '#ui/section'
import { profileCard } from '../card'
import { attributeCard } from '../form/attributeCard'
import { OpenTab } from '../openTab'
import { getTabConfig } from '../profile.server'

/** Its rows come with the tab's configuration. */
export default class EmploymentHistory extends View {
  private tab = new OpenTab(this, 'employmentHistory')
  /**
   * Calls getTabConfig directly, so this answer isn't kept in sessionVars.profileTabs.
   */
  private configuration = new Following(this, () => this.tab.value?.tabId, getTabConfig)

  override render() {
    const rows = () => this.configuration.show(({ attributes }) => attributeCard(attributes))
    return html`<main class="app-main">
      ${profileCard()} ${section({ title: t('Employment history') }, this.tab.show(rows))}
    </main>`
  }
}
