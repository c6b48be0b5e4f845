import type { DOMPurify } from 'dompurify'
import { html, type TemplateResult } from 'lit'
import { unsafeHTML } from 'lit/directives/unsafe-html.js'
import { until } from 'lit/directives/until.js'
import { t } from '#base/translate'
import { coming } from './coming'
import { insistOnCode } from './popups'

/** "//host" means https: in a phone's web view the page's own scheme may be another one. */
const addressIn = (node: Element, attribute: string) =>
  (node.getAttribute(attribute) ?? '').trim().replace(/^\/\//, 'https://')

/** A frame from the app's own host could leave its sandbox. */
function isFrameAllowed(address: string) {
  try {
    return /^https:\/\//i.test(address) && new URL(address).host !== location.host
  } catch {
    return false
  }
}

/** No link leads the app's own window away, and no frame reaches into it. */
function keepApart(node: Element) {
  if (node.hasAttribute('href')) {
    const address = addressIn(node, 'href')
    if (/^(https?:\/\/|mailto:|tel:)/i.test(address)) {
      node.setAttribute('href', address)
      node.setAttribute('target', '_blank')
      node.setAttribute('rel', 'noopener')
    } else node.removeAttribute('href')
  }
  const source = addressIn(node, 'src')
  if (source) node.setAttribute('src', source)
  if (node.nodeName !== 'IFRAME') return
  if (!isFrameAllowed(source)) node.remove()
  node.setAttribute('sandbox', 'allow-scripts allow-same-origin allow-presentation')
}

let purifier: DOMPurify | undefined
let isHere = () => {}
const purifierCame = new Promise<void>(resolve => {
  isHere = resolve
})

async function load() {
  if (purifier) return purifier
  const { default: create } = await import('dompurify')
  purifier = create(window)
  purifier.addHook('afterSanitizeAttributes', keepApart)
  isHere()
  return purifier
}

interface Allowed {
  /** Pages shown within the text, such as videos; only over https, and kept apart from the app. */
  hasFrames?: boolean
}

const clean = (markup: string, { hasFrames }: Allowed = {}) =>
  purifier?.sanitize(markup, {
    USE_PROFILES: { html: true },
    FORBID_TAGS: ['form', 'input', 'textarea', 'select', 'button', 'dialog', 'style'],
    // A text's ids could take the place of a field's.
    FORBID_ATTR: ['id', 'for', 'popover'],
    ADD_ATTR: hasFrames ? ['allowfullscreen'] : [],
    ADD_TAGS: hasFrames ? ['iframe'] : [],
  }) ?? ''

const lineBreak = html`<br />`

const withBreaks = (text: string) => text.replace(/\r?\n/g, '<br/>')

/** Sanitised HTML, with its line ends as breaks; the empty text if the sanitiser can't be loaded. */
export async function domPurification(text?: string | null) {
  if (!text) return ''
  await load().catch(() => {})
  return clean(withBreaks(text))
}

const failed = () => html`<p class="box justify-content-between" role="alert">
  ${t('This did not load')}
  <button class="btn btn-link" type="button" @click=${() => insistOnCode(load)}>${t('Retry')}</button>
</p>`

function shown(text: string, allowed?: Allowed) {
  if (!/[<&]/.test(text)) return text.split(/\r?\n/).map((line, index) => (index ? [lineBreak, line] : line))
  const markup = /<[a-z]/i.test(text) ? text : withBreaks(text)
  const cleaned = () => unsafeHTML(clean(markup, allowed))
  if (purifier) return cleaned()
  return until(
    purifierCame.then(cleaned),
    load().then(() => coming, failed),
    coming,
  )
}

/** Shows a server's HTML, sanitised, in a box that its own styles can't leave. A text without tags keeps its lines. */
export const richText = (text?: string | null, allowed?: Allowed): TemplateResult =>
  text ? html`<div class="rich-text">${shown(text, allowed)}</div>` : html``

/** The address of the first frame that `richText` would show. */
export const firstFrame = (markup: string) =>
  [...new DOMParser().parseFromString(markup, 'text/html').querySelectorAll('iframe')]
    .map(frame => addressIn(frame, 'src'))
    .find(address => isFrameAllowed(address))
