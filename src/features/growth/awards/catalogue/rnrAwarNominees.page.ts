/*
 * Lists the nominees of a nomination cycle that was handed over in the session variables. The
 * handed badge and cycle ids go into the request for each page, the typed text narrows it, and the
 * cycle's month becomes the title. A tap on a nominee opens the details of an award.
 */
import { sessionVars } from '#base/vars'
import { rewardsPaging } from '#features/growth/rewards/rewards.server'
import { header } from '#frame/header'
import { html, nothing, t } from '#frame/view'
import { badge } from '#ui/badge'
import { FollowingList } from '#ui/followingList'
import { HandedPage } from '#ui/handedPage'
import { TypedSearch } from '#ui/typedSearch'
import { nomineeLines } from '../rows'
import { getFinalizeData } from './catalogue.server'
import { cycleName, navigateToAwardDetails } from './chosen'

/** The finalised nominees of one cycle of an award. */
export default class RnrAwarNominees extends HandedPage<SessionVars['awardFreqDetails']> {
  /**
   * Read at construction, so navigateToNomineeList has to store the cycle before it navigates.
   */
  protected readonly given = sessionVars.awardFreqDetails
  protected readonly list = 'rnrAllAward'

  private searchText = new TypedSearch(this, () => this.requestUpdate())
  private nominees = new FollowingList(
    this,
    () => ({ text: this.searchText.text }),
    ({ text }, page) => getFinalizeData(page, this.handed.badgeId, this.handed.nominationCycleId, text),
    rewardsPaging,
  )

  override init() {
    header.set({ title: cycleName(this.handed) })
  }

  /**
   * The tapped nominee row itself serves as the award. If it has no badgeId, the one from the
   * cycle fills in, because the details page asks for winners and cycles by that id.
   */
  override render() {
    return html`<main class="app-main">
      ${this.searchText.show(t('Search nominees'))}
      ${this.nominees.show(
        nominee => html`<button
          class="list-group-item list-group-item-action"
          @click=${() => navigateToAwardDetails({ ...nominee, badgeId: nominee.badgeId || this.handed.badgeId })}
        >
          ${nomineeLines(nominee)} ${nominee.teamName ? badge('primary', nominee.teamName) : nothing}
        </button>`,
        { empty: { title: t('No nominee found') } },
      )}
    </main>`
  }
}
