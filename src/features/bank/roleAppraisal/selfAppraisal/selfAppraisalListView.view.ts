/*
 * Lists the user's roles of the chosen year as cards, each of which opens the appraisal popup. The
 * year serves only as the question that makes the list start again, since the request reads it for
 * itself. When the popup closes with true, the rows are fetched anew and the badge changes.
 */
import { showPopup } from '#frame/popups'
import { View } from '#frame/view'
import { badge } from '#ui/badge'
import { listCard } from '../../staffCards'
import { AppraisalList, ownHead } from '../roleList'
import { chosenYear, showEmpCDSActionsItems } from '../years'
import { getSelfAppraisalRoles } from './selfAppraisal.server'

export default class SelfAppraisalList extends View {
  private roles = new AppraisalList(this, chosenYear, (_, page) => getSelfAppraisalRoles(page))

  /**
   * The wording follows the popup's own rule for changes: an unsubmitted role in an inactive year
   * says 'View appraisal' beside 'Not submitted yet'.
   */
  override render() {
    return this.roles.cards(role =>
      listCard({
        ...ownHead(role.roleDescription, role.startDate, role.endDate),
        badges: [role.isFinalize ? badge('success', 'Submitted') : badge('warning', 'Not submitted yet')],
        actions: [
          [
            !role.isFinalize && showEmpCDSActionsItems() ? 'Write appraisal' : 'View appraisal',
            () => this.roles.after(showPopup('appraisalAddViewPopup', { details: role })),
          ],
        ],
      }),
    )
  }
}
