import { trackView } from '#device/analytics'
import { html, t, View } from '#frame/view'
import { icon } from '#ui/icon'
import { emptyState } from '#ui/states'

declare global {
  interface Pages {
    pmsBadges: PmsBadges
  }
}

/** Only tells where the colleagues' badges stand. */
export default class PmsBadges extends View {
  override init() {
    trackView('PMS')
  }

  override render() {
    return html`<main class="app-main">
      ${emptyState({
        icon: icon('award'),
        title: t('Badges from your peers'),
        text: t(
          'Colleagues whom you invite to give feedback answer with a badge. You find yours with the feedback on the dashboard.',
        ),
      })}
    </main>`
  }
}
