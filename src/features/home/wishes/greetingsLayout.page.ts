import { showAllocateBadge } from '#features/growth/rewards/events'
import { html, t, View } from '#frame/view'
import { icon } from '#ui/icon'
import { greet, occasion, occasionsFor, timeline } from './occasions'
import type { Wish } from './wishes.server'

const row = (wish: Wish) =>
  wish.EmpName
    ? html`<button class="list-group-item list-group-item-action" @click=${() => greet(wish)}>
        ${occasion(wish)}<i class="bi bi-envelope-heart text-primary fs-5"></i>
      </button>`
    : html``

/** All colleagues who celebrate, and a tap to wish them. */
export default class GreetingsLayout extends View {
  giveBadge = showAllocateBadge
  private wishes = occasionsFor(this)

  override render() {
    return html`<main class="app-main">
      ${timeline(this)}
      ${this.wishes.show(row, { empty: { icon: icon('balloon'), title: t('No celebrations') } })}
    </main>`
  }
}
