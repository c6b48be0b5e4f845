import { html, t, View } from '#frame/view'
import { sheet } from '#ui/sheet'
import { badges } from '../shared/peerBadges'
import type { SentInvite } from './peers.server'

declare global {
  interface Popups {
    pmsMyFeedback: MyFeedback
  }
}

/** How often the user's colleagues have given each badge. */
export default class MyFeedback extends View<{ invites: SentInvite[] }> {
  override render() {
    const countOf = (id: number) => this.options.invites.filter(({ BadgeID }) => BadgeID === id).length
    return sheet(this, {
      title: t('My feedback'),
      body: badges.toReversed().map(
        ({ id, name }) => html`<div class="item px-0" role="group" aria-label=${t(name)}>
          <span class="icon"><i class="bi bi-award"></i></span>
          <span><b>${t(name)}</b></span>
          <strong class="h1">${countOf(id)}</strong>
        </div>`,
      ),
    })
  }
}
