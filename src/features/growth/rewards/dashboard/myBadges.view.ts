/*
 * Shows the wallet, the received badges and the activities, one below the other. A single summary
 * feeds both the wallet and the badges, while the activities have their own paged list. A tap on a
 * badge sets the selected one, and as the list's query reads it, the activities narrow to that
 * badge.
 */
import { html, nothing, state, t, View } from '#frame/view'
import { companyConfiguration } from '#session/company'
import { Below } from '#ui/below'
import { FollowingList } from '#ui/followingList'
import { icon } from '#ui/icon'
import { section } from '#ui/section'
import { Fetched, loadingRows } from '#ui/states'
import { badgeRows } from '../feed/badgeCard'
import { rewardsPaging } from '../rewards.server'
import { walletLink } from '../wallet'
import { getMyActivities, getMyDashboardDetails } from './dashboard.server'
import { receivedBadges } from './receivedBadges'

/** The badges that the user has given and received. */
export default class MyBadges extends View {
  @state() private badgeSelected?: string
  private below = new Below(this)
  private summary = new Fetched(this, getMyDashboardDetails)
  /**
   * '3' asks for given and received together. Without a selected badge `badgeIds` is undefined,
   * which leaves the list whole.
   */
  private activities = new FollowingList(
    this,
    () => ({ givenOrReceived: '3', badgeIds: this.badgeSelected }) as const,
    getMyActivities,
    rewardsPaging,
  )

  override render() {
    const { value, isLoading } = this.summary
    return html`
      ${this.wallet()}
      ${isLoading || value?.badgesReceived.length ? html`<div class="head"><h2>${t('Received badges')}</h2></div>` : nothing}
      ${receivedBadges(this.summary, this.badgeSelected, badgeId => {
        this.badgeSelected = badgeId
      })}
      ${section(
        { title: t('My activities') },
        this.activities.show(badgeRows(this.below, 3), {
          className: 'stack',
          empty: {
            icon: icon('award'),
            title: t('No badges yet'),
            text: t('What you give and receive appears here.'),
          },
        }),
      )}`
  }

  private wallet() {
    const { value, isLoading } = this.summary
    // Until the summary has come, the company's configuration decides whether a row is held for
    // the wallet. Afterwards the summary's own flag counts.
    if (isLoading && companyConfiguration().advantageClubEnabled) return loadingRows(1)
    return value?.advantageClubEnabled ? walletLink(value.walletBalance) : nothing
  }
}
