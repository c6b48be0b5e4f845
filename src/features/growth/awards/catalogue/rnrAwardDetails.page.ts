/*
 * Shows a handed-over award under two tabs, one for its winners and one for its nomination cycles.
 * Both lists ask by the award's badge id and share one search text, so what is typed on one tab
 * also narrows the other, while the date range belongs to the winners alone. A tap on a cycle
 * passes it on, together with the award, to the page of its nominees.
 */
import { inOneLine } from '#base/lines'
import { sessionVars } from '#base/vars'
import { rewardsPaging } from '#features/growth/rewards/rewards.server'
import { header } from '#frame/header'
import { html, nothing, state, t } from '#frame/view'
import { dayName } from '#ui/dayName'
import { FollowingList } from '#ui/followingList'
import { HandedPage } from '#ui/handedPage'
import { avatar } from '#ui/person'
import { tabs } from '#ui/tabs'
import { TypedSearch } from '#ui/typedSearch'
import type { Award } from '../awards.server'
import { memberName } from '../nominations'
import { awardHead } from '../rows'
import { getAwardDetialsById, getAwardWinners } from './catalogue.server'
import { cycleName, navigateToNomineeList } from './chosen'
import { DateFilter } from './dateFilter'

/** One award's winners and nomination cycles. */
export default class RnrAwardDetails extends HandedPage<Award> {
  /**
   * Read at construction, after navigateToAwardDetails has stored the award.
   */
  protected readonly given = sessionVars.awardDetails
  protected readonly list = 'rnrAllAward'
  @state() private tab = sessionVars.lastVisitedPage === 'rnrAwarNominees' ? 'cycles' : 'winners'

  private searchText = new TypedSearch(this, () => this.requestUpdate())
  /**
   * Belongs to the page and not to the tab, so a range entered for the winners is still there
   * after a look at the cycles.
   */
  private dates = new DateFilter(this)
  /**
   * The query already has the field names that the server call takes and is passed on whole. A
   * reversed pair of dates doesn't change it, because range keeps the last one in order.
   */
  private winners = new FollowingList(
    this,
    () => ({ FilterText: this.searchText.text, ...this.dates.range }),
    (query, page) => getAwardWinners(page, this.handed.badgeId, query),
    rewardsPaging,
  )
  /**
   * Only the text is in this query, so dates entered on the winners tab don't touch the cycles.
   */
  private cycles = new FollowingList(
    this,
    () => ({ text: this.searchText.text }),
    ({ text }, page) => getAwardDetialsById(page, this.handed.badgeId, text),
    rewardsPaging,
  )

  override init() {
    // Without a name the title is left alone, and the page's own one stays instead of an empty
    // heading.
    if (this.handed.badgeName) header.set({ title: this.handed.badgeName })
  }

  /**
   * A team name takes the place of the designation, so a row shows one of the two beside the
   * department.
   */
  private winnerRows() {
    return this.winners.show(
      winner => html`<div class="list-group-item">
        ${avatar(memberName(winner), winner.employeePhoto)}
        <span>
          <b>${memberName(winner)}</b>
          <small>${inOneLine(winner.teamName || winner.designation, winner.department)}</small>
          <small>${dayName(winner.awardedOn)}</small>
        </span>
      </div>`,
      { empty: { title: t('No winners found') } },
    )
  }

  /**
   * The award goes along with the tapped cycle, as navigateToNomineeList takes the badge id from
   * it. A cycle without an end date loses its Until line.
   */
  private cycleRows() {
    return this.cycles.show(
      cycle => html`<button
        class="list-group-item list-group-item-action"
        @click=${() => navigateToNomineeList(this.handed, cycle)}
      >
        <span class="icon"><i class="bi bi-calendar-event"></i></span>
        <span>
          <b>${cycleName(cycle)}</b>
          ${cycle.nominationEndDate ? html`<small>${`${t('Until')} ${dayName(cycle.nominationEndDate)}`}</small>` : nothing}
        </span>
        <i class="bi bi-chevron-right"></i>
      </button>`,
      { empty: { title: t('No cycles found') } },
    )
  }

  /**
   * One search box is built for each render and placed either inside the date filter or alone
   * above the cycles. Only the open tab's list is drawn.
   */
  override render() {
    const searchBox = this.searchText.show(t('Search'))
    return html`<main class="app-main">
      <div class="mb-3">${awardHead(this.handed)}</div>
      ${tabs({
        label: t('Award Details'),
        value: this.tab,
        choices: [
          { value: 'winners', label: t('Winners') },
          { value: 'cycles', label: t('Cycles') },
        ],
        onChange: tab => {
          this.tab = tab
        },
      })}
      ${this.tab === 'winners' ? html`${this.dates.show(searchBox)} ${this.winnerRows()}` : html`${searchBox} ${this.cycleRows()}`}
    </main>`
  }
}
