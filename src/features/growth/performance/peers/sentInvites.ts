import { showSecondPopup, tell } from '#frame/popups'
import { html, t } from '#frame/view'
import { badge } from '#ui/badge'
import { icon } from '#ui/icon'
import { avatar, faceOf } from '#ui/person'
import { section } from '#ui/section'
import type { Fetched } from '#ui/states'
import { badgeOf } from '../shared/peerBadges'
import type { SentInvite } from './peers.server'

const showMyFeedback = () => tell('Your feedback will be visible after goal evaluation done.')

function row({
  FeedbackProviderEmployeeName: name,
  FeedbackProviderEmployeeCode,
  InviteStatus,
  BadgeID,
  Reason,
  RejectReason,
}: SentInvite) {
  const given = badgeOf(BadgeID)
  const person = html`${avatar(name, faceOf(FeedbackProviderEmployeeCode))}<span><b>${name}</b><small>${RejectReason || Reason}</small></span>`
  if (InviteStatus === 'Answered' && !given)
    return html`<button class="list-group-item list-group-item-action" @click=${showMyFeedback}>
      ${person}${badge('primary', 'Answered')}
    </button>`
  const open = InviteStatus === 'Rejected' ? badge('danger', 'Rejected') : badge('warning', 'Pending')
  return html`<div class="list-group-item">${person}${given ? badge('success', given.name) : open}</div>`
}

/** Whom the user has asked, and what came of it. */
export function sentInvites(invites: Fetched<SentInvite[]>) {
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
