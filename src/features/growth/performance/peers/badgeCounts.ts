import { html, nothing, type TemplateResult, t } from '#frame/view'
import { badgeOf, badges } from '../shared/peerBadges'
import type { SentInvite } from './peers.server'

export const feedbackComesLater = 'Your feedback will be visible after goal evaluation done.'

/** An answer whose badge the server doesn't tell yet. */
export const isHeldBack = ({ InviteStatus, BadgeID }: SentInvite) =>
  InviteStatus === 'Answered' && !badgeOf(BadgeID)

/** How often the user's colleagues have given each badge, the best first. */
export const badgeCounts = (invites: SentInvite[]): TemplateResult => html`
  ${invites.some(isHeldBack) ? html`<p class="box">${t(feedbackComesLater)}</p>` : nothing}
  ${badges.toReversed().map(
    ({ id, name }) => html`<div class="item px-0" role="group" aria-label=${t(name)}>
      <span class="icon"><i class="bi bi-award"></i></span>
      <span><b>${t(name)}</b></span>
      <strong class="h1">${invites.filter(({ BadgeID }) => BadgeID === id).length}</strong>
    </div>`,
  )}`
