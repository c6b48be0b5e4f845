import { settings } from '#base/settings'
import { view } from '#frame/slot'
import { html, nothing, View } from '#frame/view'

declare global {
  interface Settings {
    /** The part that a client's own landing page shows. */
    landingPageView: keyof Views
  }
}

/** An empty page for one client's own first part. */
export default class LandingPage extends View {
  override render() {
    const { landingPageView } = settings
    return html`<main class="app-main">${landingPageView ? view(landingPageView) : nothing}</main>`
  }
}
