/*
 * Draws the section with the invitations that the user has sent. One fetched list feeds both the
 * rows and the popup with the feedback received, and each row picks a single badge from the
 * invitation's state.
 */
import { showSecondPopup, tell } from '#frame/popups'
import { html, t } from '#frame/view'
import { badge } from '#ui/badge'
import { icon } from '#ui/icon'
import { avatar, faceOf } from '#ui/person'
import { section } from '#ui/section'
import type { Fetched } from '#ui/states'
import { badgeOf } from '../shared/peerBadges'
import { feedbackComesLater, isHeldBack } from './badgeCounts'
import type { SentInvite } from './peers.server'

function row(invite: SentInvite) {
  const { FeedbackProviderEmployeeName: name, FeedbackProviderEmployeeCode, InviteStatus } = invite
  const { BadgeID, Reason, RejectReason } = invite
  const given = badgeOf(BadgeID)
  const person = html`${avatar(name, faceOf(FeedbackProviderEmployeeCode))}<span><b>${name}</b><small>${RejectReason || Reason}</small></span>`
  // Must come before `given` is shown: a held-back answer says only that it was answered, and a
  // tap tells why the rest comes later.
  if (isHeldBack(invite))
    return html`<button class="list-group-item list-group-item-action" @click=${() => tell(feedbackComesLater)}>
      ${person}${badge('primary', 'Answered')}
    </button>`
  // Every status but `Rejected` reads as pending. A given badge takes precedence over both.
  const open = InviteStatus === 'Rejected' ? badge('danger', 'Rejected') : badge('warning', 'Pending')
  return html`<div class="list-group-item">${person}${given ? badge('success', given.name) : open}</div>`
}

/** Whom the user has asked, and what came of it. */
export function sentInvites(invites: Fetched<SentInvite[]>) {
  // Without a loaded value the list is empty, which also leaves out the link to the popup.
  const sent = invites.value ?? []
  const badges = {
    label: t('My feedback'),
    onClick: () => showSecondPopup('pmsMyFeedback', { invites: sent }),
  }
  return section(
    { title: t('Invited'), all: sent.length ? badges : undefined },
    invites.show(all => html`<div class="list-group">${all.map(row)}</div>`, {
      empty: {
        icon: icon('people'),
        title: t('Nobody invited yet'),
        text: t('The colleagues you ask appear here.'),
      },
    }),
  )
}
