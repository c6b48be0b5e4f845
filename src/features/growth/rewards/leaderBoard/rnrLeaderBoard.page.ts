/*
 * Ranks colleagues by the badges they have received or given. The tab, the typed search and the
 * unit filter together form the query that the ranking follows, so a change in one of them asks
 * for a new list. Each row leads to two places: the person's profile and the reactions.
 */
import '../rewards.css'
import { showPopup } from '#frame/popups'
import { view } from '#frame/slot'
import { html, nothing, state, t, View } from '#frame/view'
import { searchRow } from '#ui/filterButton'
import { FollowingList } from '#ui/followingList'
import { icon } from '#ui/icon'
import { avatar } from '#ui/person'
import { tabs } from '#ui/tabs'
import { TypedSearch } from '#ui/typedSearch'
import { showAllocateBadge } from '../events'
import { UnitFilter } from '../feed/unitFilter'
import { pullToRefreshSetup } from '../pullToRefresh'
import { rewardsPaging } from '../rewards.server'
import { showEmployeeRnRProfile } from '../showProfile'
import { getLeaderBoardFeeds, type Ranked, type Source } from './leaderBoard.server'

/**
 * Ranks 1 to 3 stand out in colour, and a rank of 0 or none leaves its place blank. A missing
 * badgeCount drops the line under the name, while 0 still reads "0 badges" and 1 reads "1 badge".
 */
const row = ({ Rank, employeeCode, name, employeePhoto, badgeCount, reactionCount }: Ranked) => html`
  <div class="list-group-item py-0 ps-0">
    <button class="item rnr-entry pe-0" type="button" @click=${() => showEmployeeRnRProfile(employeeCode)}>
      <span class="rnr-rank ${Rank <= 3 ? 'text-primary' : 'text-body-secondary'}">${Rank || ''}</span>
      ${avatar(name, employeePhoto)}
      <span><b>${name}</b>${badgeCount === undefined ? nothing : html`<small>${badgeCount} ${t(badgeCount === 1 ? 'badge' : 'badges')}</small>`}</span>
    </button>
    <button
      class="btn btn-link btn-sm px-0 gap-1"
      type="button"
      aria-label=${`${reactionCount ?? ''} ${t('reactions')}: ${name}`.trim()}
      @click=${() => showPopup('rnrAllReactions', { employeecode: employeeCode })}
    >
      <i class="bi bi-emoji-smile"></i>${reactionCount}
    </button>
  </div>`

/** Who has received, or given, the most badges. */
export default class RnrLeaderBoard extends View {
  giveBadge = showAllocateBadge
  @state() private source: Source = 'Receiver'
  /**
   * The search is no state of this view, so it has to ask for the update through which the ranking
   * sees the new text.
   */
  private searched = new TypedSearch(this, () => this.requestUpdate(), { delay: 800 })
  /**
   * Has to come after `searched`, which is handed over right here and not read later through a
   * function.
   */
  private filter = new UnitFilter(this, 'RNR Leader board filters', this.searched)
  /**
   * The function is called anew to read the present tab, text and units; reading them once here
   * would freeze the list on its first query.
   */
  private ranking = new FollowingList(
    this,
    () => ({ source: this.source, searchText: this.searched.text, ...this.filter.query }),
    getLeaderBoardFeeds,
    rewardsPaging,
  )

  override init() {
    // Needs the `main` that `render` draws, so it cannot run before the first drawing. A pull
    // loads the ranking again.
    pullToRefreshSetup(this.querySelector('main')!, this.ranking.load, this.signal)
  }

  override render() {
    // An empty list has two meanings: with filters set, nobody matches them; with none, the
    // ranking is taken not to have begun.
    const empty = this.filter.count
      ? { title: t('Nobody found'), text: t('Try another search or fewer filters.') }
      : {
          icon: icon('bar-chart'),
          title: t('Nobody is ranked yet'),
          text: t('The first badge starts the ranking.'),
        }
    return html`<main class="app-main">
      ${view('rnrNavigationView')} ${searchRow(this.searched.show(t('Name or code')), this.filter.button())}
      ${tabs({
        label: t('Ranking'),
        value: this.source,
        choices: [
          { value: 'Receiver', label: t('Receivers') },
          { value: 'Giver', label: t('Givers') },
        ],
        onChange: source => {
          this.source = source
        },
      })}
      ${this.ranking.show(row, { empty })}
    </main>`
  }
}
