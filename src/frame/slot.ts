import { html, LitElement, type TemplateResult } from 'lit'
import { property, state } from 'lit/decorators.js'
import { retryAll, whenNetworkIsBack } from '#base/networkBack'
import { t } from '#base/translate'
import { brokenState, wayOut } from './broken'
import { coming } from './coming'
import { offerNewVersion } from './popups'
import { inTime, loadedScreen, loadScreen } from './screens'
import { markTelling } from './telling'
import { type Given, makeView, type OptionsOf, type View } from './view'

let urgent: Promise<unknown> = Promise.resolve()

/** Leaves the line to what can't wait: parts whose code isn't here yet fetch it once `first` has settled. */
export function letPass(first: Promise<unknown>) {
  urgent = first
}

/** The place of a part that fetches its own code. */
class Slot extends LitElement {
  @property({ attribute: false }) name = ''
  @property({ attribute: false }) options: unknown = {}
  @property({ attribute: false }) placeholder = () => coming
  @state() private content?: View
  @state() private hasFailed = false
  private shown = ''

  protected override createRenderRoot() {
    return this
  }

  protected override willUpdate() {
    if (this.shown !== this.name) this.load()
    else if (this.content) this.content.options = this.options
  }

  private load(isRetry = false) {
    this.shown = this.name
    this.hasFailed = false
    // The part before must not be given this one's options.
    this.content = undefined
    const screen = loadedScreen('view', this.name)
    if (screen) this.fill(screen)
    // What is here already shows first.
    else requestAnimationFrame(() => requestAnimationFrame(() => this.fetch(isRetry)))
  }

  private async fetch(isRetry: boolean) {
    const { name } = this
    await urgent.catch(() => {})
    const code = loadScreen('view', name)
    try {
      const screen = await inTime(code)
      if (name === this.name) this.fill(screen)
    } catch {
      // Another part has taken its place.
      if (name !== this.name) return
      this.hasFailed = true
      const loadIfFailed = () => this.isConnected && this.hasFailed && this.load()
      whenNetworkIsBack(loadIfFailed)
      code.then(loadIfFailed, () => {})
      if (isRetry) offerNewVersion()
    }
  }

  private fill(screen: new () => View) {
    this.content = makeView(screen, this.options, () =>
      brokenState(wayOut(t('Retry'), () => this.fill(screen))),
    )
  }

  protected override updated() {
    markTelling(this)
  }

  private retry() {
    this.load(true)
    retryAll()
  }

  override render() {
    return this.hasFailed
      ? html`<p class="box justify-content-between my-2 unreached" role="alert">
          ${t('This did not load')}
          <button class="btn btn-link" type="button" @click=${this.retry}>${t('Retry')}</button>
        </p>`
      : html`${this.content ?? this.placeholder()}`
  }
}

customElements.define('hr-slot', Slot)

/** Shows a part (`name.view.ts`) wherever it stands; its code comes by itself. */
export const view = <N extends keyof Views>(
  name: N,
  ...[options = {}]: Given<OptionsOf<Views[N]>>
): TemplateResult => html`<hr-slot .name=${name} .options=${options}></hr-slot>`

/** The same where a placeholder is as high as the part: nothing below has to wait for its code. */
export const viewAfter = (placeholder: () => TemplateResult, name: keyof Views): TemplateResult =>
  html`<hr-slot .name=${name} .placeholder=${placeholder}></hr-slot>`
