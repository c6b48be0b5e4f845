import { html, type TemplateResult, t } from '#frame/view'
import { badges } from '../shared/peerBadges'
import type { SentInvite } from './peers.server'

/** How often the user's colleagues have given each badge, the best first. */
export const badgeCounts = (invites: SentInvite[]): TemplateResult[] =>
  badges.toReversed().map(
    ({ id, name }) => html`<div class="item px-0" role="group" aria-label=${t(name)}>
      <span class="icon"><i class="bi bi-award"></i></span>
      <span><b>${t(name)}</b></span>
      <strong class="h1">${invites.filter(({ BadgeID }) => BadgeID === id).length}</strong>
    </div>`,
  )
