/*
 * Shows the company's wall: a composer, the events, the tabs and filters, and a list of posts that
 * grows as one scrolls. Everything hangs on one filter, put together from defaults, the group the
 * page was opened for and what the user has chosen since. Changes to it go through one method,
 * which also clears the moderation state, and the list and the events follow it. News from other
 * views arrives through two channels: a touched post redraws the page, while changed posts reload
 * the list, the events and the counts.
 */
import { getEmployeeName } from '#base/identity'
import { settings } from '#base/settings'
import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import { trackView } from '#device/analytics'
import { showPopup } from '#frame/popups'
import { view } from '#frame/slot'
import { html, nothing, state, t, View } from '#frame/view'
import { Below } from '#ui/below'
import { filterButton } from '#ui/filterButton'
import { Following } from '#ui/following'
import { FollowingList } from '#ui/followingList'
import { found } from '#ui/found'
import { icon } from '#ui/icon'
import { Kept } from '#ui/kept'
import { avatar } from '#ui/person'
import { coming, emptyState, Fetched, failedLine, loadingRows } from '#ui/states'
import { tabs } from '#ui/tabs'
import { approvalQuery, noWallFilter, type PostType, type WallFilter } from './filter'
import { getGroupList } from './groups/groups.server'
import { Moderation } from './moderation/moderation'
import { getGroupApproverDetails } from './moderation/moderation.server'
import { postsChanged, postTouched } from './news'
import { runsTheWall } from './post/actions'
import { postCard } from './post/card'
import type { WallPost } from './post/post.server'
import { getCategoryList } from './settings/settings.server'
import { activeUserStrip, eventStrip } from './strips'
import {
  getApproverCount,
  getConfigApi,
  getEvents,
  getMostActiveUsers,
  getMyPostCount,
  getSocialWallList,
} from './wall.server'

/** So many posts stand above the most active users. */
const fewPosts = 3

const nothingIn: Record<PostType, string> = {
  all: 'No posts here',
  myPost: 'You have no posts here',
  bookmark: 'No bookmarks here',
  ApprovalTab: 'Nothing is waiting for your approval',
}

/**
 * Posts are matched by id and not by object, since each reading brings new objects for the same
 * post.
 */
const holds = (posts: WallPost[], { postID }: WallPost) => posts.some(post => post.postID === postID)

/** The company's posts and events. */
export default class SocialWallLayout extends View<{ groupID?: string }> {
  readonly headerTitle = t(sessionVars.socialwallName || 'Social wall')
  /**
   * Holds just what was changed on this page; a key that is missing falls back to the defaults or
   * to the group in the page's options.
   */
  @found @state() private chosen: Partial<WallFilter> = {}

  private below = new Below(this)
  private config = new Kept(this, getConfigApi)
  private groups = new Kept(this, getGroupList)
  /**
   * The key is the group alone: a change of category, author or tab does not alter which events
   * are asked for.
   */
  private events = new Following(
    this,
    () => [this.filter.groupID],
    ([groupID]) => getEvents(groupID),
  )
  /**
   * This app gets an empty list without any request, which leaves the strip out.
   */
  private activeUsers = new Fetched(this, async () => (settings.isAmbraApp ? [] : getMostActiveUsers()))
  private myPostCount = new Kept(this, getMyPostCount)
  private approverCount = new Kept(this, getApproverCount)
  private moderation = new Moderation(this)
  private posts: FollowingList<WallFilter, WallPost> = new FollowingList(
    this,
    () => this.filter,
    filter => this.fetchMore(filter),
    // Only a page that brings nothing is the last.
    { size: 1, anew: () => this.fetchAnew() },
  )

  /**
   * The order of the spreads decides: what was chosen beats the page's option, which beats the
   * default. An empty group that was chosen counts too, so a page opened for a group can be
   * widened to the whole wall.
   */
  private get filter(): WallFilter {
    return { ...noWallFilter, groupID: this.options.groupID ?? '', ...this.chosen }
  }

  /** A group's wall stays the group's: the next post written there is for it, too. */
  private get unfiltered(): WallFilter {
    return { ...noWallFilter, groupID: this.filter.groupID }
  }

  /**
   * The name comes from the list of groups, which may arrive later or not hold this group; a
   * general word stands in until then, while the id is right from the start.
   */
  private get group() {
    const { groupID } = this.filter
    if (!groupID) return undefined
    const known = this.groups.value?.find(group => group.groupID === groupID)
    return { value: groupID, label: known?.groupName || t('Group') }
  }

  override init() {
    trackView('socialWall')
    postTouched.listen(() => this.requestUpdate(), this.signal)
    // A decision on an approval refreshes in place, and a change keeps the filter. Other news
    // drops category, author and tab but keeps the group, with one exception: a post added for
    // another group, or for all while a group is shown, clears the group as well, as the new post
    // would otherwise not be in sight.
    postsChanged.listen((how, groupID = '') => {
      if (how === 'decided') this.reloadApprovals()
      else if (how === 'changed') this.showSocialWall(this.filter)
      else
        this.showSocialWall(
          how === 'added' && groupID !== this.filter.groupID ? noWallFilter : this.unfiltered,
        )
      // The events and the two counts are read again for every kind of news, as they do not depend
      // on which branch ran above.
      for (const part of [this.events, this.myPostCount, this.approverCount]) part.load()
    }, this.signal)
  }

  private async fetchMore(filter: WallFilter) {
    // Approvals come all at once: the total equals the number of rows, so there is nothing further
    // to fetch.
    if (filter.postType === 'ApprovalTab') {
      const data = await getGroupApproverDetails(approvalQuery(filter))
      return { data, totalCount: data.length }
    }
    const { rows } = this.posts
    // The last row held marks where the next page begins; with no rows yet it is undefined and the
    // first posts are asked for.
    const page = await getSocialWallList(filter, rows.at(-1))
    // A post that is already in the list is left out, as the pages can overlap. Rows are keyed by
    // their id, so a double would also give two rows one key.
    return page.filter(post => !holds(rows, post))
  }

  /** The newest posts, and the older ones as they stand. */
  private async fetchAnew() {
    const { filter } = this
    if (filter.postType === 'ApprovalTab')
      return { rows: await getGroupApproverDetails(approvalQuery(filter)), hasMore: false }
    const { rows, hasMore } = this.posts
    const newest = await getSocialWallList(filter)
    // An empty first page means that nothing fits the filter any more, so the older rows go as
    // well.
    if (!newest.length) return { rows: newest, hasMore: false }
    // Finds the lowest old row that the new page also holds. With old rows 8, 7, 6, 5 and a new
    // page 9, 8, 7 this is index 1, and the result is 9, 8, 7, 6, 5. Old rows above that point
    // which the new page lacks are dropped.
    const last = rows.findLastIndex(post => holds(newest, post))
    // Without an overlap there may be a gap between the new page and the old rows. The old ones
    // are then let go and more is promised, so that scrolling fills the gap.
    return { rows: last < 0 ? newest : [...newest, ...rows.slice(last + 1)], hasMore: hasMore || last < 0 }
  }

  /** The approver stays at their place in the list. */
  private reloadApprovals() {
    this.moderation.forget()
    this.posts.refresh()
  }

  /**
   * Merges the change into what was chosen and replaces the object, which is what makes the page
   * redraw. The moderation state belongs to the rows shown before, so it is forgotten with them.
   */
  private narrow(change: Partial<WallFilter>) {
    this.chosen = { ...this.chosen, ...change }
    this.moderation.forget()
  }

  /** Shows the first page anew, also where the filter stays as it is. */
  private showSocialWall(filter: WallFilter) {
    // The list follows the filter by itself, but an unchanged filter gives it no cause to load.
    // Comparing the text before and after tells when the load must be started by hand.
    const before = JSON.stringify(this.filter)
    this.narrow(filter)
    if (JSON.stringify(this.filter) === before) this.posts.load()
  }

  private async manageCategories() {
    const isAdded = await showPopup('socialWallCategoryPopup')
    // Resets the category before it is read below, so after an addition the method ends at the
    // empty id and the check for a deleted one is skipped.
    if (isAdded) this.showSocialWall(this.unfiltered)
    const { categoryId } = this.filter
    if (!categoryId) return
    const left = await getCategoryList()
    // The chosen category may have just been deleted; its id would then keep filtering for posts
    // while no choice in the filter shows it.
    if (!left.some(category => category.categoryId === categoryId)) this.narrow({ categoryId: '' })
  }

  private async manageGroups() {
    await showPopup('socialWallAddGroup')
    // The groups are read again before the comparison, and the filter is mended before the news is
    // told, because the listener loads the posts with whatever filter stands then.
    await this.groups.load()
    const stays = this.groups.value?.some(({ groupID }) => groupID === this.filter.groupID)
    if (!stays) this.narrow({ groupID: '' })
    postsChanged.tell('changed')
  }

  private async changeSettings() {
    await showPopup('socialWallConfigPopup')
    // The new settings must be in before the posts are read again, since they decide whether the
    // wall and the composer are shown at all.
    await this.config.load()
    postsChanged.tell('changed')
  }

  private async chooseFilter() {
    const chosen = await showPopup('socialWallFilter', this.filter)
    // Leaving the sheet without submitting gives no result, and the filter stays as it was.
    if (chosen) this.narrow(chosen)
  }

  /** A tile shows the posts of one person, from the newest on; the user's own lists have none of others. */
  private showAuthor = (userEmployeeCode: string) => {
    // Approvals can be narrowed to one author, so that tab stays. The lists of one's own posts and
    // bookmarks give way to all posts. An empty code takes the author off again.
    const { postType } = this.filter
    this.narrow({ userEmployeeCode, postType: postType === 'ApprovalTab' ? postType : 'all' })
    scrollTo(0, 0)
  }

  override render() {
    const { postType } = this.filter
    const isApproving = postType === 'ApprovalTab'
    const card = this.below.rows(2, '14rem', (post: WallPost) =>
      isApproving ? this.moderation.card(post) : postCard(post),
    )
    const { rows, isLoading } = this.posts
    // Compared with false on purpose: while the settings are unread or failed the value is
    // undefined, and the wall stays open.
    if (this.config.value?.canRead === false)
      return html`<main class="app-main">
        ${view('homeTabs')} ${emptyState({ icon: icon('lock'), title: t('The wall is not open to your role') })}
      </main>`
    // The strip of authors stands after the third post, at index 2. With fewer posts it comes
    // below the list, but not while loading, or it would jump once the rows arrive.
    return html`
      <main class="app-main">
        ${view('homeTabs')}
        <div class="stack">
          ${this.composer()} ${this.adminButtons()}
          ${failedLine(this.config, t("The wall's settings did not load"))}
        </div>
        ${eventStrip(this.events, !!this.filter.groupID)}
        <div class="head">
          <h2 dir="auto">${this.group?.label ?? this.headerTitle}</h2>
          ${
            isApproving
              ? html`<a href="#socialWallApprovalLayout">${t('Moderation')}</a>`
              : html`<a href="#socialModule">${t('My groups')}</a>`
          }
        </div>
        ${this.filters()}
        ${this.posts.show(
          (post, index) => html`${card(post, index)}${index === fewPosts - 1 ? this.authors() : nothing}`,
          {
            className: 'stack',
            keyOf: ({ postID }) => postID,
            empty: { icon: icon('postcard-heart'), title: t(nothingIn[postType]) },
          },
        )}
        ${rows.length < fewPosts && !isLoading ? this.authors() : nothing}
      </main>
      ${this.moderation.bar(this.posts.rows)}`
  }

  private adminButtons() {
    if (!runsTheWall()) return nothing
    return html`<div class="d-flex gap-2">
      <button class="btn btn-light btn-sm flex-fill" @click=${this.manageGroups}>
        <i class="bi bi-people"></i>${t('Groups')}
      </button>
      <button class="btn btn-light btn-sm flex-fill" @click=${this.manageCategories}>
        <i class="bi bi-tags"></i>${t('Categories')}
      </button>
      <button class="btn btn-light btn-sm flex-fill" @click=${this.changeSettings}>
        <i class="bi bi-gear"></i>${t('Settings')}
      </button>
    </div>`
  }

  private composer() {
    const { group } = this
    const { isLoading, value } = this.config
    // The placeholder is for the first reading alone; a later one keeps the composer in place.
    // Settings that failed to load also leave it there, as only an explicit false hides it.
    if (isLoading && !value) return loadingRows(1)
    if (value?.canPost === false) return nothing
    return html`<div class="list-group">
      <button class="list-group-item list-group-item-action" @click=${() => showPopup('socialWallCreatePopup', { group })}>
        ${avatar(getEmployeeName(), user?.EmployeePhoto)}
        <span><b>${t('Write a post')}</b><small>${group ? t('For the members of {group}', { group: group.label }) : t('News, pictures or an event')}</small></span>
        <i class="bi bi-pencil-square text-primary"></i>
      </button>
    </div>`
  }

  private authors() {
    return activeUserStrip(this.activeUsers, this.filter.userEmployeeCode, this.showAuthor)
  }

  private filters() {
    const { postType, categoryId, groupID, userEmployeeCode } = this.filter
    const waiting = this.approverCount.value
    // Either sign is enough: posts that wait, or the role in some group. Someone with nothing to
    // approve at the moment thus still gets the tab.
    const isApprover = !!waiting || this.groups.value?.some(group => group.isApprover)
    // Approvals stand before one's own lists, where they are seen, and push nothing aside when they come.
    const isAwaited =
      !isApprover &&
      [this.approverCount, this.groups].some(part => part.isLoading && part.value === undefined)
    const ownLists = [
      { value: 'myPost' as const, label: t('My posts'), count: this.myPostCount.value },
      { value: 'bookmark' as const, label: t('Bookmarks') },
    ]
    // The author may be missing from the strip, or the strip not loaded; the button then shows the
    // code instead of the name.
    const author = this.activeUsers.value?.find(({ employeeCode }) => employeeCode === userEmployeeCode)
    // Changing the tab drops the author but keeps category and group. The number on the filter
    // button counts just those two, from 0 to 2, because the author has a button of its own to
    // remove it.
    return html`<div class="d-flex align-items-start gap-1">
      <div class="flex-fill overflow-hidden">${tabs<PostType>({
        label: t('Posts'),
        value: postType,
        choices: [
          { value: 'all', label: t('All') },
          ...(isApprover ? [{ value: 'ApprovalTab' as const, label: t('Approvals'), count: waiting }] : []),
          ...(isAwaited ? [] : ownLists),
        ],
        onChange: postType => this.narrow({ postType, userEmployeeCode: '' }),
      })}</div>
      ${filterButton([categoryId, groupID].filter(Boolean).length, () => this.chooseFilter())}
    </div>
    ${isAwaited ? coming : nothing}
    ${
      userEmployeeCode
        ? html`<button class="btn btn-light btn-sm align-self-start mb-2" @click=${() => this.showAuthor('')}>
            ${author?.employeeName ?? userEmployeeCode}
            <span class="visually-hidden">${t('Remove')}</span><i class="bi bi-x-lg"></i>
          </button>`
        : nothing
    }`
  }
}
