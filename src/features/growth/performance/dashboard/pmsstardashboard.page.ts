import { trackView } from '#device/analytics'
import { html, t, View } from '#frame/view'
import { icon } from '#ui/icon'
import { emptyState } from '#ui/states'

declare global {
  interface Pages {
    pmsstardashboard: PmsStarDashboard
  }
}

/** Only tells what the final rating follows from. */
export default class PmsStarDashboard extends View {
  override init() {
    trackView('PMS_Page')
  }

  override render() {
    return html`<main class="app-main">
      ${emptyState({
        icon: icon('star'),
        title: t('Your final rating'),
        text: t(
          'It follows from your goals, agile posts and feedback, once your manager and the reviewer have evaluated them.',
        ),
      })}
    </main>`
  }
}
