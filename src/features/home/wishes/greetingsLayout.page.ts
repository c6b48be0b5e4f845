/*
 * Renders the greetings page: tabs to choose a time, and below them a list of those who celebrate.
 * A tab stores its choice in the session and redraws this page, and the list then follows the tab.
 */
import { showAllocateBadge } from '#features/growth/rewards/events'
import { html, t, View } from '#frame/view'
import { badge } from '#ui/badge'
import { icon } from '#ui/icon'
import { greet, isWished, occasion, occasionsFor, timeline } from './occasions'
import type { Wish } from './wishes.server'

const envelope = html`<i class="bi bi-envelope-heart text-primary fs-5"></i>`

/** All colleagues who celebrate, and a tap to wish them. */
export default class GreetingsLayout extends View {
  giveBadge = showAllocateBadge
  private wishes = occasionsFor(this)

  /**
   * A row without a name stays empty, since the greeting addresses its receiver by name.
   */
  private row = (wish: Wish) =>
    wish.EmpName
      ? html`<button class="list-group-item list-group-item-action" @click=${() => greet(this, wish)}>
          ${occasion(wish)}${isWished(wish) ? badge('success', 'Sent') : envelope}
        </button>`
      : html``

  override render() {
    return html`<main class="app-main">
      ${timeline(this)}
      ${this.wishes.show(this.row, { empty: { icon: icon('balloon'), title: t('No celebrations') } })}
    </main>`
  }
}
