/*
 * Draws a button for the quick actions of the page on show, and runs the one chosen in a popup. It
 * watches the header and the language, and follows the page's own updates.
 */
import { html, LitElement, nothing, type ReactiveController } from 'lit'
import { language, t } from '#base/translate'
import { header } from './header'
import { currentPage, type HeaderControls } from './pages'
import { showPopup } from './popups'
import { markTelling } from './telling'

const quickActions = () => (currentPage() as Partial<HeaderControls> | undefined)?.quickActions?.() ?? []

async function choose() {
  // Asks the page again at the tap, so the popup has its present actions. Closed without a choice,
  // it runs nothing.
  const action = await showPopup('quickActions', { actions: quickActions() })
  await action?.run()
}

/** The button that offers the quick actions of the page on show. */
class Footer extends LitElement {
  /**
   * Runs after each update of a page it was added to, and has the footer ask for the actions
   * again.
   */
  private follower: ReactiveController = { hostUpdated: () => this.requestUpdate() }

  constructor() {
    super()
    header.watch(this)
    language.watch(this)
  }

  protected override createRenderRoot() {
    return this
  }

  /** What a page offers may depend on what it has fetched. */
  protected override willUpdate() {
    if (header.value.footer) currentPage()?.addController(this.follower)
  }

  protected override updated() {
    markTelling(this)
  }

  override render() {
    if (!header.value.footer || !quickActions().length) return nothing
    return html`<div class="app-actions">
      <button class="btn btn-primary w-100" aria-haspopup="dialog" @click=${choose}>
        <i class="bi bi-plus-lg"></i>${t('Quick Actions')}
      </button>
    </div>`
  }
}

customElements.define('hr-footer', Footer)
