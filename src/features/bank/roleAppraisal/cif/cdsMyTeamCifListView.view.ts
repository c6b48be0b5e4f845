/*
 * Lists the team's roles as cards, narrowed by the search text and filter that the page around it
 * hands in. A card opens the approval popup, which gets this list's load function, so a decision
 * there renews the cards here.
 */
import { showPopup } from '#frame/popups'
import { View } from '#frame/view'
import { badge } from '#ui/badge'
import { listCard } from '../../staffCards'
import type { AppraisalNarrowing } from '../filter/selectedFilter'
import { AppraisalList, between, holderHead, periodText } from '../roleList'
import { getMyTeamCifList } from './cif.server'

/** The team's roles to which customers are tagged. */
export default class CdsMyTeamCifList extends View<AppraisalNarrowing> {
  /**
   * The options are read through a function, so that a later narrowing is seen and not just the
   * first.
   */
  private roles = new AppraisalList(this, () => this.options, getMyTeamCifList)

  /**
   * A status that contains “to be”, in either case, gets the warning tone and other statuses the
   * secondary one; without a status there is no badge.
   */
  override render() {
    return this.roles.cards(role =>
      listCard({
        ...holderHead(role, role.roleDescription),
        detail: between(role.employeeCode, role.designation, '|'),
        badges: [role.status && badge(/to be/i.test(role.status) ? 'warning' : 'secondary', role.status)],
        values: {
          Role: role.roleDescription,
          Duration: periodText(role.roleStartDate, role.roleEndDate),
          Level: '',
          Location: role.location,
        },
        actions: [
          [
            'View CIF',
            () => showPopup('cdsCIFApproveRejectPopupView', { details: role, onDecided: this.roles.load }),
          ],
        ],
      }),
    )
  }
}
