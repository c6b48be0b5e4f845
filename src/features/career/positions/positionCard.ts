/*
 * Renders two cards for a position, the one on show and one listed beneath it, both filled by
 * figures with attribute rows and the yearly cost. Nothing here keeps state: the data comes in as
 * arguments, and a tap goes out through the callback that the caller gives.
 */
import { html, type TemplateResult, t } from '#frame/view'
import { facts } from '#ui/facts'
import { positionLine } from './pieces'
import type { Position, PositionData } from './positions.server'
import { cardRows, shortCost } from './tree'

function figures(data: PositionData, position: Position) {
  // Rows without a key have no label to show and are dropped. The cost is added after the filter,
  // so a position without attributes still gets its one line.
  const attributes = cardRows(data, position).filter(({ key }) => key)
  return facts(
    [...attributes.map(({ key, value }) => [key, value]), ['Yearly CTC', shortCost(position.yearlyCost)]],
    { missing: '-', isInPairs: true },
  )
}

/** The position that the page shows. */
export const shownCard = (
  data: PositionData,
  position: Position,
  onActions: () => void,
): TemplateResult => html`
  <section class="card" aria-label=${position.holderName || position.positionCode}>
    <div class="item">${positionLine(position)}</div>
    <div class="card-body pt-1">
      ${figures(data, position)}
      <button class="btn btn-primary w-100 mt-3" aria-haspopup="dialog" @click=${onActions}>
        ${t('Actions')}<i class="bi bi-chevron-down"></i>
      </button>
    </div>
  </section>`

/** A position under it. A tap anywhere on the card goes down. */
export const positionCard = (
  data: PositionData,
  position: Position,
  onOpen: () => void,
): TemplateResult => html`
  <article class="card" aria-label=${position.positionCode} @click=${onOpen}>
    <button class="item border-0 bg-transparent text-start">
      ${positionLine(position)}<i class="bi bi-chevron-right"></i>
    </button>
    <div class="card-body pt-1">${figures(data, position)}</div>
  </article>`
