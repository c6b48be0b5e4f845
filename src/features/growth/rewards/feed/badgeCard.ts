import './feed.css'
import { html, nothing, type TemplateResult, t } from '#frame/view'
import type { Below } from '#ui/below'
import { momentName } from '#ui/dayName'
import { avatar } from '#ui/person'
import { badgePicture } from '../badgePicture'
import type { GivenBadge } from '../rewards.server'
import { reactionBar } from './reactionBar'

interface Look {
  /** Which of the eight tints stands behind the receiver, from 1. */
  banner?: number
  /** The reason then stands open from the start, as it does on a banner. */
  isInPopup?: boolean
}

/** Who got which badge from whom, with the reason to fold open and the reactions. */
export function badgeCard(given: GivenBadge, { banner, isInPopup }: Look = {}): TemplateResult {
  const { giver, receiver, badge } = given
  const what = html`<span><b>${badge.name}</b> ${giver.name ? `${t('from')} ${giver.name}` : nothing}</span>`
  return html`<article class="card rnr-card" aria-label="${badge.name} ${t('to', 'a person')} ${receiver.name}">
    <div class="item ${banner ? 'rnr-banner' : ''}" style=${banner ? `--banner:${banner}` : nothing}>
      ${avatar(receiver.name, receiver.photo)}
      <span><b>${receiver.name}</b><small>${momentName(badge.createdDate)}</small></span>
      ${badgePicture(badge.image)}
    </div>
    ${
      badge.description
        ? html`<details class="px-3" ?open=${isInPopup || !!banner}>
            <summary class="rnr-what">${what}<i class="bi bi-chevron-down"></i></summary>
            <p class="text-body-secondary">${badge.description}</p>
          </details>`
        : html`<div class="rnr-what px-3">${what}</div>`
    }
    ${reactionBar({ given, isInPopup })}
  </article>`
}

/** The same in a list, where few fit the first screen. */
export const badgeRows = (below: Below, first = 4) =>
  below.rows(first, '12.5rem', (given: GivenBadge) => badgeCard(given))
