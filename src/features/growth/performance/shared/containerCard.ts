/*
 * Draws one step of a goal sheet as a card that opens it, with an optional second button below.
 * The step's type picks title and icon, and the container's other fields give the person, the
 * cycle and at most one badge.
 */
import { html, nothing, type TemplateResult } from 'lit'
import { t } from '#base/translate'
import { badge } from '#ui/badge'
import { icon } from '#ui/icon'
import type { Container } from './container'

/**
 * Keyed by the values of `containerTypes`. A type without an entry, such as 9, falls back to
 * "Other step".
 */
const kinds: Record<number, [title: string, icon: TemplateResult] | undefined> = {
  1: ['Goal setting', icon('flag')],
  2: ['Goal approval', icon('check2-square')],
  3: ['Goal evaluation', icon('clipboard-data')],
  4: ['Competency assessment', icon('stars')],
}

interface Controls {
  /**
   * Runs on every tap, also with `hasNoPage`, which merely takes the arrow away.
   */
  onOpen: () => void
  /** A tap only tells that the sheet can't be read here. */
  hasNoPage?: boolean
  /** A button under it. */
  action?: { label: string; run: () => void }
}

/** A step of somebody's goal sheet, in a `.stack`. */
export function containerCard(container: Container, { onOpen, hasNoPage, action }: Controls): TemplateResult {
  const { Type, GoalForWhomName, CycleDescription, ModerationRating, reviseGoalAllowed } = container
  const [title, sign] = kinds[Type] ?? ['Other step', icon('three-dots')]
  // Names person and cycle in both spoken labels, since several cards can share a title.
  const about = `${GoalForWhomName}, ${CycleDescription}`
  // A moderation rating hides the revisable badge. The action stays outside the opening button, so
  // tapping it doesn't open the sheet too.
  return html`<article class="card" aria-label="${t(title)}, ${about}">
    <button class="item w-100 border-0 bg-transparent text-start" @click=${onOpen}>
      <span class="icon">${sign}</span>
      <span>
        <b>${t(title)}</b>
        <small>${GoalForWhomName}</small>
        <small>${CycleDescription}</small>
      </span>
      ${ModerationRating ? badge('secondary', 'Moderated') : reviseGoalAllowed ? badge('primary', 'Revisable') : nothing}
      ${hasNoPage ? nothing : html`<i class="bi bi-chevron-right"></i>`}
    </button>
    ${
      action
        ? html`<button class="btn btn-light btn-sm mx-3 mb-3" aria-label="${action.label}: ${about}" @click=${action.run}>
            ${action.label}
          </button>`
        : nothing
    }
  </article>`
}
