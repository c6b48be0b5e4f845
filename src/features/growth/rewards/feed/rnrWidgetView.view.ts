/*
 * Shows the latest badges in a strip and, where the company has the advantage club on, a link to
 * the wallet under it. The feed brings its own loading rows and empty title; the wallet link is
 * drawn at once and gets its balance when that arrives.
 */
import { html, nothing, t, View } from '#frame/view'
import { companyConfiguration } from '#session/company'
import { Fetched, loadingRows } from '#ui/states'
import { getUserWalletBalance } from '../rewards.server'
import { walletLink } from '../wallet'
import { badgeCard } from './badgeCard'
import { getMedallionsFeed } from './feed.server'

/**
 * The banner number is `(index % 8) + 1`, so it runs from 1 to 8 and starts over: index 7 gets 8,
 * index 8 gets 1.
 */
const banners = 8

/** The latest badges as a carousel, and the user's wallet. */
export default class RnrWidgetView extends View {
  private hasWallet = !!companyConfiguration().advantageClubEnabled
  private latest = new Fetched(this, getMedallionsFeed)
  /**
   * Without the club this resolves to undefined and no balance is requested.
   */
  private wallet = new Fetched(this, async () => (this.hasWallet ? getUserWalletBalance() : undefined))

  override render() {
    return html`
      ${this.latest.show(
        latest => html`<div class="strip cards_h rnr-carousel">
          ${latest.map((given, index) => badgeCard(given, { banner: (index % banners) + 1 }))}
        </div>`,
        { loading: () => loadingRows(2), empty: { title: t('No badges yet') } },
      )}
      ${this.hasWallet ? walletLink(this.wallet.value?.walletBalance) : nothing}`
  }
}
