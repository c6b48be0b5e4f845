/*
 * Draws the user's own card and, below it, one tile for each part of the appraisal that the user
 * may enter. The tiles come from a fixed table, are narrowed by whether the user has a team, and
 * are plain links to the hash address of their page.
 */
import './roleAppraisal.css'
import { user } from '#base/user'
import type { Address } from '#frame/pages'
import { html, type TemplateResult, t, View } from '#frame/view'
import { icon } from '#ui/icon'
import { fitted } from '#ui/tiles'
import { ownCard } from '../staffCards'

interface Item {
  titleName: string
  picture: TemplateResult
  address: Address
  needsTeam?: boolean
}

/**
 * The table is built once, when the module loads, so titles are kept untranslated and pass through
 * t on each drawing.
 */
const cdsDashboardItems: Item[] = [
  { titleName: 'My roles', picture: icon('briefcase'), address: 'cdsCommonLayout/myroles' },
  { titleName: 'My team', picture: icon('people'), address: 'cdsCommonLayout/myteam', needsTeam: true },
  { titleName: 'Feedback', picture: icon('chat-left-text'), address: 'cdsCommonLayout/feedback' },
  {
    titleName: 'Assign roles',
    picture: icon('person-check'),
    address: 'cdsAssignGoalsLayout',
    needsTeam: true,
  },
  { titleName: 'CIF tagging', picture: icon('tags'), address: 'cdsCIFTagLayout' },
]

/** The ways to all parts of the role appraisal. */
export default class CdsDashboard extends View {
  override render() {
    // With a TeamCount of 0, or with no user, My team and Assign roles drop out and three of the
    // five tiles remain.
    const items = cdsDashboardItems.filter(({ needsTeam }) => !needsTeam || user?.TeamCount)
    return html`<main class="app-main">
      ${ownCard()}
      <div class="tiles appraisal-tiles" ${fitted}>
        ${items.map(
          ({ titleName, picture, address }) =>
            html`<a class="tile" href="#${address}">${picture}${t(titleName)}</a>`,
        )}
      </div>
    </main>`
  }
}
