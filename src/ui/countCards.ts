import './countCards.css'
import { html, type TemplateResult } from 'lit'
import { t } from '#base/translate'

interface CountCard {
  label: string
  count: string | number
  /** Makes the card a button that narrows the list. */
  onToggle?: () => unknown
  isChosen?: boolean
  isDisabled?: boolean
}

/** A few figures side by side. */
export const countCards = (cards: CountCard[]): TemplateResult => html`
  <div class="count-cards">
    ${cards.map(({ label, count, onToggle, isChosen, isDisabled }) => {
      const content = html`<b>${count}</b> ${t(label)}`
      return onToggle
        ? html`<button class="tile" type="button" aria-pressed=${!!isChosen} ?disabled=${isDisabled} @click=${onToggle}>
            ${content}
          </button>`
        : html`<div class="tile">${content}</div>`
    })}
  </div>`
