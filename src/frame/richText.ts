import './richText.css'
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

/** How a text is set. All else in its styles was chosen for a sheet of paper or another screen. */
const kept = [
  'text-align',
  'font-weight',
  'font-style',
  'text-decoration',
  'vertical-align',
  'list-style-type',
] as const

/** Attributes that do the same as styles. */
const dropped = [
  'style',
  'width',
  'height',
  'align',
  'nowrap',
  'color',
  'bgcolor',
  'background',
  'size',
  'face',
]

const perUnit = { px: 1, pt: 4 / 3, em: 16, rem: 16 }

/** Headings stay larger than the text, and no text is tiny or huge. */
function sizeOf(size: string) {
  const [, number, unit] = size.match(/^([\d.]+)(px|pt|r?em)$/) ?? []
  const pixels = Number(number) * perUnit[unit as keyof typeof perUnit]
  return pixels >= 26 ? '1.5rem' : pixels >= 19 ? '1.25rem' : ''
}

/** The signs that these fonts draw in place of letters: few phones have them. */
const signs: Record<string, string> = { à: '→', ü: '✓', û: '✗', J: '🙂', L: '🙁' }

function replaceSign(node: Node) {
  let text = node
  while (text.firstChild) text = text.firstChild
  const letter = text.nodeValue?.trim()
  if (letter?.length === 1) text.nodeValue = signs[letter] ?? '•'
}

/** Fits what was written elsewhere to the app's look and to a phone's width. */
function fit(node: Element) {
  const { style, nodeName } = node as HTMLElement
  if (!style || nodeName === 'IFRAME') return
  const attribute = (name: string) => node.getAttribute(name)?.replace(/^(?=[\da-f]{6}$)/i, '#') ?? ''
  style.color ||= attribute('color')
  style.backgroundColor ||= attribute('bgcolor')
  const isPicture = nodeName === 'IMG'
  // A picture or a table would have text stand beside it.
  if (!isPicture && nodeName !== 'TABLE') style.textAlign ||= attribute('align')
  // A style sheet that looks for a style would look again at all that stands below any element whose style changes.
  if (style.direction) (node as HTMLElement).dir = style.direction
  const styles = [
    ...kept.map(name => [name, style.getPropertyValue(name)]),
    ['--written', style.color],
    ['--marked', style.backgroundColor],
    ['font-size', sizeOf(style.fontSize)],
    ['white-space', style.whiteSpace.startsWith('pre') ? 'pre-wrap' : ''],
    // Mails hide their summary so.
    ['display', style.display === 'none' ? 'none' : ''],
    ['width', isPicture ? style.width : ''],
  ] as [string, string][]
  if (/wingdings|symbol/i.test(style.fontFamily)) replaceSign(node)
  const isFramed = /^T[DH]$/.test(nodeName) && /solid|double|dotted|dashed/.test(style.cssText)
  for (const name of dropped) if (!isPicture || name !== 'width') node.removeAttribute(name)
  for (const [name, value] of styles) if (value) style.setProperty(name, value)
  if (isFramed) node.className = 'is-framed'
  // A wide one is moved by the arrow keys, too.
  if (nodeName === 'TABLE' && !node.parentElement?.closest('table')) (node as HTMLElement).tabIndex = 0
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
  purifier.addHook('afterSanitizeAttributes', node => {
    keepApart(node)
    fit(node)
  })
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
    // A text's ids could take the place of a field's, and its classes are another page's.
    FORBID_ATTR: ['id', 'for', 'popover', 'class'],
    ADD_ATTR: hasFrames ? ['allowfullscreen'] : [],
    ADD_TAGS: hasFrames ? ['iframe'] : [],
  }) ?? ''

const lineBreak = html`<br />`

const withBreaks = (text: string) => text.replace(/\r?\n/g, '<br/>')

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
