/*
 * Shows the badges given in the company as a list that loads further pages, with a search field
 * and filters above it. The typed text and the filter's query are joined into one question for
 * getMedallionsFeed, so both hold on each page. Pulling down loads the same list again, with the
 * same question.
 */
import { view } from '#frame/slot'
import { html, t, View } from '#frame/view'
import { Below } from '#ui/below'
import { searchRow } from '#ui/filterButton'
import { FollowingList } from '#ui/followingList'
import { icon } from '#ui/icon'
import { TypedSearch } from '#ui/typedSearch'
import { showAllocateBadge } from '../events'
import { pullToRefreshSetup } from '../pullToRefresh'
import { rewardsPaging } from '../rewards.server'
import { badgeRows } from './badgeCard'
import { getMedallionsFeed } from './feed.server'
import { UnitFilter } from './unitFilter'

/** The company's badges, the latest first. */
export default class RnrLiveFeed extends View {
  giveBadge = showAllocateBadge
  private below = new Below(this)
  private searched = new TypedSearch(this, () => this.requestUpdate(), { delay: 800, leastLength: 3 })
  private filter = new UnitFilter(this, 'RNR live feed filters')
  private feed = new FollowingList(
    this,
    () => ({ searchText: this.searched.text, ...this.filter.query }),
    getMedallionsFeed,
    rewardsPaging,
  )

  override init() {
    // Needs the main element to be drawn already. The view's signal goes along, to tie the pull to
    // the life of this page.
    pullToRefreshSetup(this.querySelector('main')!, this.feed.load, this.signal)
  }

  override render() {
    // An empty list has two meanings: with a search or filters nothing matched, and without them
    // no badge has been given yet.
    const empty =
      this.searched.text || this.filter.count
        ? { title: t('Nothing found'), text: t('Try another search or fewer filters.') }
        : {
            icon: icon('award'),
            title: t('No badges yet'),
            text: t('Badges that colleagues give appear here.'),
          }
    return html`<main class="app-main">
      ${view('rnrNavigationView')} ${searchRow(this.searched.show(t('Search the feed')), this.filter.button())}
      ${this.feed.show(badgeRows(this.below), { empty, className: 'stack' })}
    </main>`
  }
}
