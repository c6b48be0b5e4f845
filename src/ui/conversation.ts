import './conversation.css'
import { html, nothing, type TemplateResult } from 'lit'

interface Bubble {
  /** The user wrote it. */
  isOwn: boolean
  /** Where only two write, the side tells it; a screen reader says it always. */
  author: string
  isBetweenTwo?: boolean
  text: string
  /** When it was written, or how far it has come. */
  note: string
  /** It was drawn before, so its height is known: out of sight it costs nothing. */
  isKnown?: boolean
  /** Its files, or what can be done with it. */
  below?: unknown
}

/** One message of a `conversation`. */
export const bubble = ({
  isOwn,
  author,
  isBetweenTwo,
  text,
  note,
  isKnown,
  below,
}: Bubble): TemplateResult => html`
  <li class="bubble ${isOwn ? 'is-own' : ''} ${isKnown ? 'is-known' : ''}">
    ${author ? html`<b class=${isBetweenTwo ? 'visually-hidden' : 'small text-primary'}>${author}</b>` : nothing}
    <p>${text}</p>
    ${below}
    <small>${note}</small>
  </li>`

/** Messages, oldest first; a screen reader tells of those that come, unless they are no news. */
export const conversation = (label: string, bubbles: unknown, { isNews = true } = {}): TemplateResult =>
  html`<div role="log" aria-live=${isNews ? 'polite' : 'off'} aria-label=${label}>
    <ol class="conversation">${bubbles}</ol>
  </div>`

/** Brings the page's end, and with it the newest message, into view. */
export const scrollToEnd = () => window.scrollTo(0, document.documentElement.scrollHeight)
