import { html, nothing, type TemplateResult } from 'lit'
import { unbroken } from '#base/days'
import { after } from '#base/scope'
import { t } from '#base/translate'
import { onBack as onPhoneBack } from '#frame/back'
import { mayDiscard } from '#frame/popups'
import type { AnyView } from '#frame/view'
import { standingIn } from '#frame/waiting'

interface Sheet {
  title: string
  body: TemplateResult | TemplateResult[]
  /** The main button or buttons, under the thumb. */
  foot?: TemplateResult
  /** Makes the body a form, which the main button sends: `<button class="btn btn-primary" form=…>`. */
  onSubmit?: (event: SubmitEvent) => void
  /**
   * On a second side of the dialog, the button at its title and the phone's Back lead to the first. From a form they
   * ask before they lose what was entered.
   */
  onBack?: () => void
  /** The body holds no control, so it takes the focus itself: a keyboard can then scroll it. */
  isForReading?: boolean
}

/** The way back from the second side of each dialog. */
const waysBack = new WeakMap<AnyView, Sheet['onBack']>()

function keepWayBack(view: AnyView, onBack: Sheet['onBack']) {
  const goBack = () => {
    const way = waysBack.get(view)
    way?.()
    return !!way
  }
  if (!waysBack.has(view)) onPhoneBack(goBack, view.signal, view)
  waysBack.set(view, onBack)
}

/**
 * A dialog grows upwards as its parts come, so it rises once they are there, or after a second, and can be used as a whole.
 * From the first tap on it is the user's, and a list that is fetched anew holds up nothing.
 */
function openWhole(view: AnyView) {
  if (waysBack.has(view)) return
  const use = () => view.classList.remove('is-opening')
  const tryToUse = () => view.querySelector('.coming') || use()
  view.classList.add('is-opening', 'is-awaited')
  const latest = performance.now() + 1000
  const rise = () => {
    if (view.querySelector('.coming') && performance.now() < latest) requestAnimationFrame(rise)
    else view.classList.remove('is-awaited')
  }
  requestAnimationFrame(rise)
  view.addEventListener('pointerdown', tryToUse, { signal: view.signal })
  view.addEventListener('keydown', tryToUse, { signal: view.signal })
  after(4000, use, view.signal)
}

/** The content of a feature's dialog: a title with a button to close it, a body that scrolls, and buttons. */
export function sheet(
  view: AnyView,
  { title, body, foot, onSubmit, onBack, isForReading }: Sheet,
): TemplateResult {
  view.classList.add('offcanvas', 'offcanvas-bottom', 'show')
  view.ariaLabel = title
  const goBack = onBack && onSubmit ? async () => (await mayDiscard(view)) && onBack() : onBack
  openWhole(view)
  keepWayBack(view, goBack)
  const submit = (event: SubmitEvent) => {
    event.preventDefault()
    onSubmit?.(event)
  }
  const content = html`
    <header class="offcanvas-header">
      <h1 class="text-break">${unbroken(title)}</h1>
      <button class="btn btn-icon" type="button" aria-label=${t('Close')} @click=${goBack ?? (() => view.close())}>
        <i class="bi bi-x-lg"></i>
      </button>
    </header>
    <div class="offcanvas-body ${onSubmit ? 'form' : ''}" tabindex=${isForReading ? 0 : nothing}>${standingIn(view)}${body}</div>
    ${foot ? html`<footer class="offcanvas-foot">${foot}</footer>` : nothing}`
  return onSubmit ? html`<form class="sheet-form" novalidate @submit=${submit}>${content}</form>` : content
}
