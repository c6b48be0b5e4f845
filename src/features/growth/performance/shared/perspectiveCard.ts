/*
 * Draws one perspective of a goal sheet as a card: a header with its share of the weight, then one
 * row per goal. `perspectiveCard` hands its controls on to `goalRow`, and the callbacks in them
 * decide what can be pressed; with none, the card only shows. No state is held here, so a change
 * shows when the caller draws the card again.
 */
import { html, nothing, type TemplateResult } from 'lit'
import { t } from '#base/translate'
import { goalBadge, returnedRemark, weightText } from './goalFacts'
import { targetText } from './measures'
import { type Goal, isStretch, type Perspective } from './sheet'
import { weightageOf } from './weightage'

type Card<G> = Omit<Perspective, 'Goals'> & { Goals: G[] }

interface Controls<G> {
  /** Stands under its name, in place of what it has of its share. */
  share?: string
  onAdd?: () => void
  onOpen?: (goal: G) => void
  details?: (goal: G) => TemplateResult | typeof nothing
  /** The buttons under a goal. */
  actions?: (goal: G) => TemplateResult | undefined
}

/**
 * Stretch goals are told apart first, as they have no share to fill. A basic perspective has one
 * fixed total, any other a range: with a minimum of 10 and a maximum of 30, the total names both
 * ends.
 */
function shareText<G extends Goal>(perspective: Card<G>) {
  const { IsBasicPerspective, Weightage, MinWeightage, MaxWeightage } = perspective
  if (isStretch(perspective)) return t('On top of the 100%')
  const share = IsBasicPerspective
    ? weightText(Weightage)
    : `${weightText(MinWeightage)} – ${weightText(MaxWeightage)}`
  return t('{count} of {total}', { count: weightText(weightageOf(perspective)), total: share })
}

/**
 * Only the summary becomes a button when `onOpen` is given. The boxes and the goal's own buttons
 * stand outside it, since a button may not hold others and pressing them must not open the goal.
 */
function goalRow<G extends Goal>(goal: G, { onOpen, details, actions }: Controls<G>) {
  const target = targetText(goal)
  const summary = html`<span>
      <b>${goal.GoalName}</b>
      <small>${weightText(goal.GoalWeightage)}${target && ` · ${t('Target')}: ${target}`}</small>
    </span>
    ${goalBadge(goal)}`
  // The filter drops only `nothing`, so a missing `details` is turned into that first. An
  // `undefined` left in would draw an empty padded box.
  const boxes = [returnedRemark(goal), details?.(goal) ?? nothing].filter(box => box !== nothing)
  const buttons = actions?.(goal)
  return html`<li class="border-top" aria-label=${goal.GoalName}>
    ${
      onOpen
        ? html`<button class="item w-100 border-0 bg-transparent text-start" @click=${() => onOpen(goal)}>
            ${summary}<i class="bi bi-chevron-right"></i>
          </button>`
        : html`<div class="item">${summary}</div>`
    }
    ${boxes.map(box => html`<div class="px-3 pb-3">${box}</div>`)}
    ${buttons ? html`<div class="d-flex flex-wrap gap-2 px-3 pb-3">${buttons}</div>` : nothing}
  </li>`
}

/** A perspective with what it has been given, and its goals. */
export function perspectiveCard<G extends Goal>(
  perspective: Card<G>,
  controls: Controls<G> = {},
): TemplateResult {
  const { PerspectiveName, Goals } = perspective
  // The default applies only to `undefined`: an empty `share` from the caller stays empty.
  const { onAdd, share = shareText(perspective) } = controls
  return html`<section class="card" aria-label=${PerspectiveName}>
    <div class="item">
      <div class="flex-fill">
        <h2>${PerspectiveName}</h2>
        <small>${share}${Goals.length ? '' : ` · ${t('No goals')}`}</small>
      </div>
      ${
        onAdd
          ? html`<button class="btn btn-icon text-primary" aria-label=${`${t('Add to')} ${PerspectiveName}`} @click=${onAdd}>
              <i class="bi bi-plus-circle"></i>
            </button>`
          : nothing
      }
    </div>
    ${Goals.length ? html`<ul class="list-unstyled m-0">${Goals.map(goal => goalRow(goal, controls))}</ul>` : nothing}
  </section>`
}
