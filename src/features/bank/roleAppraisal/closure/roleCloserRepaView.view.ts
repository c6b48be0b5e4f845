/*
 * Lists the roles that a RepA has to close and opens the closure popup for each. The search text
 * comes from the view's options and goes to getRoleCloserList with the page. A row's flags decide
 * whether its one action closes, closes again or only shows.
 */
import { showPopup } from '#frame/popups'
import { html, nothing, View } from '#frame/view'
import { badge } from '#ui/badge'
import { type CardAction, listCard } from '../../staffCards'
import { discretionaryNote } from '../parts'
import { AppraisalList, holderHead, periodText } from '../roleList'
import { showEmpCDSActionsItems } from '../years'
import { type ClosureRow, getRoleCloserList } from './closure.server'

/** The roles that a RepA has to close, or has closed. */
export default class RoleCloserRepa extends View<{ searchText: string }> {
  private roles = new AppraisalList(
    this,
    () => this.options,
    ({ searchText }, page) => getRoleCloserList(searchText, page),
  )

  /**
   * The test for viewing comes first, so a role that is already closed is never offered for
   * closing, even if it is also marked for reclosing.
   */
  private action(details: ClosureRow): CardAction {
    const duration = periodText(details.startDate, details.endDate)
    if (details.isCloseRole || !details.shouldOpenRoleCloser || !showEmpCDSActionsItems())
      return ['View', () => showPopup('CloseRoleRepaPopup', { details, duration })]
    // Only this way passes a respondentType and hands the popup to the list's after; viewing
    // changes nothing that the list would have to show.
    return [
      details.isRecloseCloseRole ? 'Reclose Role' : 'Close Role',
      () => this.roles.after(showPopup('CloseRoleRepaPopup', { details, duration, respondentType: 'REPA' })),
    ]
  }

  override render() {
    const cards = this.roles.cards(role =>
      listCard({
        ...holderHead(role, role.cdsRole),
        badges: [!role.isCloseRole && role.isRecloseCloseRole && badge('warning', 'Returned')],
        values: {
          Role: role.cdsRole,
          Duration: periodText(role.startDate, role.endDate),
          Level: role.cdsLevel,
          Location: role.location,
        },
        actions: [this.action(role)],
      }),
    )
    // The note on discretionary scores is left out while the list has no rows.
    return html`${this.roles.rows.length ? discretionaryNote() : nothing} ${cards}`
  }
}
