import type { DOMPurify } from 'dompurify'
import { html, type TemplateResult } from 'lit'
import { unsafeHTML } from 'lit/directives/unsafe-html.js'
import { until } from 'lit/directives/until.js'

let purifier: DOMPurify | undefined

async function load() {
  if (purifier) return
  const { default: create } = await import('dompurify')
  const made = create(window)
  made.addHook('afterSanitizeAttributes', node => {
    if (node.hasAttribute('target')) node.setAttribute('rel', 'noopener')
  })
  purifier = made
}

const clean = (text: string) =>
  purifier?.sanitize(text.replace(/\r?\n/g, '<br/>'), { ADD_ATTR: ['target'] }) ?? ''

/** Sanitised HTML; the empty text if the sanitiser can't be loaded. */
export async function domPurification(text?: string | null): Promise<string> {
  if (!text) return ''
  await load().catch(() => {})
  return clean(text)
}

/** Shows a server's HTML, sanitised. */
export function richText(text?: string | null): TemplateResult {
  if (!text || purifier) return html`${unsafeHTML(clean(text ?? ''))}`
  return html`${until(domPurification(text).then(unsafeHTML))}`
}
