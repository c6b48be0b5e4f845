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
  /** Its files, or what can be done with it. */
  below?: unknown
}

/** One message of a `conversation`. */
export const bubble = ({ isOwn, author, isBetweenTwo, text, note, below }: Bubble): TemplateResult => html`
  <li class="bubble ${isOwn ? 'is-own' : ''}">
    ${author ? html`<b class=${isBetweenTwo ? 'visually-hidden' : 'small text-primary'}>${author}</b>` : nothing}
    <p>${text}</p>
    ${below}
    <small>${note}</small>
  </li>`

/** Messages that follow one another. Once they were drawn their height is known: out of sight they cost nothing. */
export const bubbles = (list: unknown, { isKnown = false } = {}): TemplateResult =>
  html`<ol class="bubbles ${isKnown ? 'is-known' : ''}">${list}</ol>`

/** Lists of `bubbles`, oldest first; a screen reader tells of those that come, unless they are no news. */
export const conversation = (label: string, lists: unknown, { isNews = true } = {}): TemplateResult =>
  html`<div class="conversation" role="log" aria-live=${isNews ? 'polite' : 'off'} aria-label=${label}>${lists}</div>`

/** Brings the page's end, and with it the newest message, into view. */
export const scrollToEnd = () => window.scrollTo(0, document.documentElement.scrollHeight)
