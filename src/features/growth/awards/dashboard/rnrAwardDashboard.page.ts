/*
 * Shows the award work of nominators, approvers and HR as cards with counts, tabs and a list. The
 * roles come first, as they decide which views are offered, and the counts and lists of a view
 * hang on its being among them. After that the view and tab fields steer the page: go sets them
 * together with the search text, the lists build their queries from them, and open stores the
 * chosen award before it moves on. The place is also kept in the session variables, from where
 * start restores it.
 */
import { sessionVars } from '#base/vars'
import { header } from '#frame/header'
import { navigate } from '#frame/pages'
import { html, nothing, state, t, View } from '#frame/view'
import { Following } from '#ui/following'
import { FollowingList } from '#ui/followingList'
import { longList } from '#ui/longList'
import { emptyState, Fetched, failedLine } from '#ui/states'
import { tabs } from '#ui/tabs'
import { fitted } from '#ui/tiles'
import { TypedSearch } from '#ui/typedSearch'
import { type AwardView, statusIds } from '../awardInHand'
import {
  type Award,
  type AwardNominee,
  getActiveAwardCount,
  getApprovalAwardList,
  getHRBadgesList,
  getNominatedAwardList,
  getNomineesList,
  getPreviousAwards,
  rnrAwardpageSize,
} from '../awards.server'
import { openHistory } from '../hr/openHistory'
import { nominationsOf, oneOfEach } from '../nominations'
import { awardRoles } from '../roles'
import { awardRow } from '../rows'
import { type AwardTab, viewPlace, views, viewsOf } from './views'

/** A dash as wide as a figure while the nominations are on their way: no row grows by a line when they come. */
function nominationCount(award: Award, rows?: AwardNominee[]) {
  // Missing rows give the dash, while an empty array gives a real 0. Only a count of 1 takes the
  // singular, so both 0 and the dash go with the plural.
  const count = rows && nominationsOf(award, rows).length
  return `${count ?? '\u2012'} ${t(count === 1 ? 'nomination' : 'nominations')}`
}

/** Where nominators, approvers and HR find their awards. */
export default class RnrAwardDashboard extends View {
  /**
   * On a return the stored view names the page from the start. On a first visit there is none, and
   * go sets the title once the roles are known.
   */
  readonly headerTitle = sessionVars.rnrCurrentView && t(views[sessionVars.rnrCurrentView].label)

  @state() private view?: AwardView
  @state() private tab?: AwardTab

  private offered = new Fetched(this, () => this.start(), { isOnce: true })
  /**
   * The key is a plain true or false, so this read and the next depend on the nominator role and
   * not on the open tab.
   */
  private current = new Following(this, () => this.isOffered('nominate'), getNominatedAwardList)
  private nominees = new Following(this, () => this.isOffered('nominate'), getNomineesList)
  /** They are counted on the card, whichever tab is open. */
  private pending = new Following(
    this,
    () => this.isOffered('approve') && statusIds.pending,
    getApprovalAwardList,
  )
  /**
   * Serves the progress and final tabs, with the status id as the key. Pending is excluded because
   * it has a read of its own, which the card's count needs while another status is open.
   */
  private decided = new Following(
    this,
    () => this.isOffered('approve') && this.statusId !== statusIds.pending && this.statusId,
    getApprovalAwardList,
  )
  private activeCount = new Following(this, () => this.isOffered('hr'), getActiveAwardCount)
  private searchText = new TypedSearch(this, () => this.requestUpdate(), { leastLength: 3 })
  /**
   * The tab is part of the query, so the same text on the previous and HR tabs still makes two
   * different queries, and the callback can pick its server call from it. On other tabs the query
   * is false.
   */
  private searched = new FollowingList(
    this,
    () => (this.tab === 'previous' || this.tab === 'hr') && { tab: this.tab, text: this.searchText.text },
    ({ tab, text }, page) => (tab === 'hr' ? getHRBadgesList : getPreviousAwards)(page, text),
    { size: rnrAwardpageSize, first: 1 },
  )

  /**
   * Picks the place before it returns the views, which is why render can rely on a set view
   * whenever one is offered. With no view to offer, or once the signal is aborted, it returns an
   * empty list and leaves the fields and the session as they were.
   */
  private async start() {
    const offered = viewsOf(await awardRoles())
    // Taken out before go runs, since go overwrites all three through remember.
    const { rnrCurrentView, rnrCurrentSelectedTab, rnrAwardSearchText } = sessionVars
    const place = viewPlace(offered, rnrCurrentView, rnrCurrentSelectedTab)
    if (!place || this.signal.aborted) return []
    // The old search text returns only with the tab it was typed on; on a fallback tab it would
    // narrow a different list.
    this.go(place.view, place.tab, place.tab === rnrCurrentSelectedTab ? rnrAwardSearchText : '')
    return offered
  }

  /**
   * False as well while the roles are still on their way, because the value is undefined until
   * then.
   */
  private isOffered(view: AwardView): boolean {
    return !!this.offered.value?.includes(view)
  }

  /**
   * On tabs other than progress and final this gives the pending id, even for nominators and HR.
   * Their lists don't use it, but open stores it with the award.
   */
  private get statusId() {
    return this.tab === 'progress' || this.tab === 'final' ? statusIds[this.tab] : statusIds.pending
  }

  /**
   * Views and tabs are changed through here, which keeps the fields, search text, session and
   * title in step. A change clears the search unless a text is passed, and the text has to be set
   * before remember reads it back.
   */
  private go(view: AwardView, tab: AwardTab, searchText = '') {
    this.view = view
    this.tab = tab
    this.searchText.set(searchText)
    this.remember()
    header.set({ title: t(views[view].label) })
  }

  /** For the way back to this page. */
  private remember() {
    sessionVars.rnrCurrentView = this.view
    sessionVars.rnrCurrentSelectedTab = this.tab
    sessionVars.rnrAwardSearchText = this.searchText.text
  }

  private open(awardData: Award) {
    // Repeated here because the search text may have changed since go last stored it.
    this.remember()
    // Stored before any navigation. The view is set by now, since rows are drawn only after start
    // has chosen one.
    sessionVars.rnrNomination = { awardData, view: this.view!, statusId: this.statusId }
    // An approver goes to the approval page from whichever tab. A nominator's current award opens
    // the form, and previous and HR awards open the history.
    if (this.view === 'approve') navigate('rnrAwardApproval')
    else if (this.tab === 'current') navigate('rnrAwardNominationForm')
    else return openHistory(awardData, this.signal)
  }

  private countOf(view: AwardView) {
    if (view === 'hr') return this.activeCount.value
    if (view === 'nominate') return this.current.value?.recordCount
    // Undefined until the answer is in, which the card shows as a dash. An answer with no totals
    // counts as 0, so the dash doesn't stay for an approver with nothing to do.
    return this.pending.value && (this.pending.value.approverNomineeTotalCount[0]?.totalBadges ?? 0)
  }

  /**
   * An arrow field, because render passes it straight to map, where a method would lose its this.
   * A tap opens the view on its first tab.
   */
  private card = (view: AwardView) => html`
    <button
      class="tile ${views[view].colours}"
      aria-pressed=${view === this.view}
      @click=${() => this.go(view, views[view].tabs[0].value)}
    >
      <span class="h1">${this.countOf(view) ?? '–'}</span> ${t(views[view].label)}
    </button>`

  /**
   * Missing nominees don't hold the awards back; the rows are drawn with a dash for the count.
   */
  private awardRows(awards: Award[], nominees: AwardNominee[] | undefined, empty: string) {
    if (!awards.length) return emptyState({ title: empty })
    return longList(awards, award =>
      awardRow(award, () => this.open(award), nominationCount(award, nominees)),
    )
  }

  private list() {
    // These rows can repeat a badge, so one of each stands for the award and the full set goes
    // along for counting: rows for badges A, A and B make two entries.
    if (this.view === 'approve')
      return (this.statusId === statusIds.pending ? this.pending : this.decided).show(
        ({ approverNomineeDto: rows }) =>
          this.awardRows(
            oneOfEach(rows, row => row.badgeId),
            rows,
            t('No nominations'),
          ),
      )
    // Awards and nominees load apart, so if the nominees fail the awards can still be opened, with
    // the failure told below them.
    if (this.tab === 'current')
      return html`<div class="stack">
        ${this.current.show(({ response }) => this.awardRows(response, this.nominees.value, t('No award is open for nominations')))}
        ${failedLine(this.nominees, t('The nominations did not load'))}
      </div>`
    return html`${this.searchText.show(t('Search awards'))}
    ${this.searched.show(award => awardRow(award, () => this.open(award)), { empty: { title: t('No awards found') } })}`
  }

  /**
   * A view with a single tab, as HR has, gets no tab bar.
   */
  private tabBar(view: AwardView) {
    const choices = views[view].tabs.map(({ value, label }) => ({ value, label: t(label) }))
    return choices.length > 1
      ? tabs({ label: t('Awards'), value: this.tab, choices, onChange: tab => this.go(view, tab) })
      : nothing
  }

  override render() {
    return html`<main class="app-main">
      ${this.offered.show(
        offered => html`<div class="tiles award-views mb-3" ${fitted}>${offered.map(this.card)}</div>
          ${this.tabBar(this.view!)} ${this.list()}`,
        {
          empty: {
            title: t('Nothing for you to do here'),
            text: t('You can see who has won on the wall of fame.'),
          },
        },
      )}
    </main>`
  }
}
