/*
 * Lists the nominations of the award in hand that are in the approver's list of the handed status.
 * The server's list may span awards, so `nominationsOf` narrows it and groups teams.
 */
import { view } from '#frame/slot'
import { html, t } from '#frame/view'
import { section } from '#ui/section'
import { Fetched } from '#ui/states'
import { AwardPage, statusIds } from '../awardInHand'
import { getApprovalAwardList } from '../awards.server'
import { nominationsOf } from '../nominations'
import { awardHead, nominationCards } from '../rows'
import { voteActions } from './decide'

/** An approver's nominations of one award. */
export default class RnrAwardApproval extends AwardPage {
  /**
   * The status is read at each load, so `loadAnew` asks for the same list.
   */
  private approvals = new Fetched(this, () => getApprovalAwardList(this.handed.statusId))

  override render() {
    // Only pending nominations get vote buttons; a vote reloads the list.
    const isPending = this.handed.statusId === statusIds.pending
    return html`<main class="app-main">
      ${awardHead(this.award)}
      ${section(
        { title: t('Nominations') },
        this.approvals.show(({ approverNomineeDto }) =>
          nominationCards(nominationsOf(this.award, approverNomineeDto), {
            onOpen: this.openNomination,
            empty: t(isPending ? 'Nothing is waiting for your vote' : 'No nominations'),
            actionsOf: one => (isPending ? voteActions(this, one, this.approvals.loadAnew) : []),
          }),
        ),
      )}
      ${view('rnrBreadcrumbsListView', this.handed)}
    </main>`
  }
}
