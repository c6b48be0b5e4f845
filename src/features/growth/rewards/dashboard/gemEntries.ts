/*
 * Draws one gem as an entry of the dashboard's list, in one of three looks. They share the card
 * with its reactions and the story of who gave what to whom, and differ in the picture beside the
 * story and in how the certificate is offered. The caller names the entry above, from which the
 * timeline works out whether a month heading is due.
 */
import './gems.css'
import { formatDate } from '#base/dates'
import { isOwnCode } from '#base/identity'
import { showPopup } from '#frame/popups'
import { html, nothing, type TemplateResult, t } from '#frame/view'
import { dayText } from '#ui/dayName'
import { avatar } from '#ui/person'
import { badgePicture } from '../badgePicture'
import { reactionBar } from '../feed/reactionBar'
import type { GivenBadge } from '../rewards.server'
import { certificatePicture, downloadButton, downloadCert, downloadLabel } from './certificate'
import type { ActivityView } from './choices'

/**
 * Empty without a gem or without a date. So an undated gem opens no month, and a dated one at the
 * top of the list opens its own. The year is part of the text, which keeps December 2025 apart
 * from December 2026.
 */
const monthOf = (given?: GivenBadge) =>
  given?.badge.createdDate
    ? formatDate(new Date(given.badge.createdDate), { month: 'long', year: 'numeric' })
    : ''

/** Its month stands above it. */
export const opensMonth = (given: GivenBadge, before?: GivenBadge) =>
  !!monthOf(given) && monthOf(given) !== monthOf(before)

interface Place {
  /** The entry above it. */
  before?: GivenBadge
  /** The list holds only what the user received: not every server names the receiver's code. */
  isReceived: boolean
}

/** Who gave what to whom, and why. A gem that the user received opens. */
function story(given: GivenBadge, picture: TemplateResult, { isReceived }: Place) {
  const { giver, receiver, badge } = given
  const content = html`
    ${picture}
    <span>
      <strong>${giver.name}</strong> ${t('awarded')} <strong>${badge.name}</strong> ${t('gem')} ${t('to', 'a person')}
      <strong>${receiver.name}</strong>
      ${badge.description ? html`<small>${t('for ')}${badge.description}</small>` : nothing}
      <small>${dayText(badge.createdDate)}</small>
    </span>`
  // The direction of the list counts first, because a row may lack the receiver's code. In the
  // other lists that code has to tell whether the gem is the user's own. An entry that doesn't
  // open is a plain div, so it isn't announced as a button.
  return isReceived || isOwnCode(receiver.employeeCode)
    ? html`<button class="item rnr-entry" type="button" @click=${() => showPopup('rnrGemReceivedPopup', { given })}>
        ${content}
      </button>`
    : html`<div class="item rnr-entry">${content}</div>`
}

const downloadIcon = (given: GivenBadge) => html`
  <button class="btn btn-icon text-primary m-1" type="button" aria-label=${downloadLabel(given)} @click=${() => downloadCert(given)}>
    <i class="bi bi-download"></i>
  </button>`

const receiverOf = ({ receiver }: GivenBadge) => avatar(receiver.name, receiver.photo)

const card = (given: GivenBadge, content: TemplateResult) =>
  html`<article class="card" aria-label="${given.badge.name} ${t('to', 'a person')} ${given.receiver.name}">
    ${content} ${reactionBar({ given })}
  </article>`

/** How an entry looks in each view. */
export const gemEntries: Record<ActivityView, (given: GivenBadge, place: Place) => TemplateResult> = {
  // The heading stands before the card, not inside it. With a gem of 2 January 2027 above one of
  // 26 December 2026, the second one opens December.
  timeline: (given, place) => html`
    ${opensMonth(given, place.before) ? html`<h2 class="rnr-month">${monthOf(given)}</h2>` : nothing}
    ${card(
      given,
      html`<div class="d-flex align-items-start">${story(given, badgePicture(given.badge.image), place)}${downloadIcon(given)}</div>`,
    )}`,
  list: (given, place) =>
    card(
      given,
      html`${story(given, receiverOf(given), place)}
        <div class="item rnr-thumbnail py-0">${certificatePicture(given)}${downloadButton(given, 'btn-light btn-sm')}</div>`,
    ),
  certificate: (given, place) =>
    card(
      given,
      html`<div class="rnr-full">${certificatePicture(given)}${downloadButton(given, 'btn-light btn-sm')}</div>
        ${story(given, receiverOf(given), place)}`,
    ),
}
