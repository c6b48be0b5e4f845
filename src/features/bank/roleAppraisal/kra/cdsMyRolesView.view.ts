/*
 * Shows the user's own roles as cards, each opening its KRAs in the view popup. The list is given
 * the chosen year where the team's list is given its narrowing, and it loads page by page through
 * `getMyRoles`.
 */
import { showPopup } from '#frame/popups'
import { View } from '#frame/view'
import { listCard } from '../../staffCards'
import { AppraisalList, ownHead } from '../roleList'
import { chosenYear } from '../years'
import { getMyRoles } from './kra.server'
import { roleBadges } from './roleStatus'

/** The user's own roles with their KRAs. */
export default class CdsMyRoles extends View {
  /**
   * The loader ignores its first argument, since `getMyRoles` takes only the page.
   */
  private roles = new AppraisalList(this, chosenYear, (_, page) => getMyRoles(page))

  override render() {
    return this.roles.cards(role =>
      listCard({
        ...ownHead(role.roleDescription, role.startDate, role.endDate),
        badges: roleBadges(role.status, role.isKraRevised),
        values: {
          'Role Type': role.roleType,
          Cohort: role.coHort,
          'Reporting Authority': role.reporterName,
          'Reviewing Authority': role.reviewerName,
        },
        actions: [['View KRA', () => showPopup('kraViewPopup', { details: role })]],
      }),
    )
  }
}
