import { html, t, View } from '#frame/view'

import { icon } from '#ui/icon'
import { emptyState } from '#ui/states'

declare global {
  interface Pages {
    pmsCompleteGoalsList: PmsCompleteGoalsList
  }
}

/** Only tells where the completed goal sheets stand. */
export default class PmsCompleteGoalsList extends View {
  override render() {
    return html`<main class="app-main">
      ${emptyState({
        icon: icon('check2-circle'),
        title: t('Goals that you are done with'),
        text: t(
          'Sheets that you have sent, approved or evaluated stand under Completed goal sheets on the dashboard.',
        ),
      })}
    </main>`
  }
}
