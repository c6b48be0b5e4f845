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
    // In a phone's web view the page's own scheme may be another one.
    const source = node.getAttribute('src')?.replace(/^\/\//, 'https://')
    if (source) node.setAttribute('src', source)
    if (node.nodeName !== 'IFRAME') return
    if (!source?.startsWith('https:')) node.remove()
    node.setAttribute('sandbox', 'allow-scripts allow-same-origin allow-presentation')
  })
  purifier = made
}

interface Allowed {
  /** Pages shown within the text, such as videos; only over https, and kept apart from the app. */
  hasFrames?: boolean
}

const clean = (text: string, { hasFrames }: Allowed = {}) =>
  purifier?.sanitize(text.replace(/\r?\n/g, '<br/>'), {
    ADD_ATTR: ['target', ...(hasFrames ? ['allowfullscreen'] : [])],
    ADD_TAGS: hasFrames ? ['iframe'] : [],
  }) ?? ''

/** Sanitised HTML; the empty text if the sanitiser can't be loaded. */
export async function domPurification(text?: string | null, allowed?: Allowed): Promise<string> {
  if (!text) return ''
  await load().catch(() => {})
  return clean(text, allowed)
}

/** Shows a server's HTML, sanitised. */
export function richText(text?: string | null, allowed?: Allowed): TemplateResult {
  if (!text || purifier) return html`${unsafeHTML(clean(text ?? '', allowed))}`
  return html`${until(domPurification(text, allowed).then(unsafeHTML))}`
}
