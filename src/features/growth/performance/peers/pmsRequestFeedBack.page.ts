import { html, t, View } from '#frame/view'
import { icon } from '#ui/icon'
import { emptyState } from '#ui/states'

declare global {
  interface Pages {
    pmsRequestFeedBack: RequestFeedback
  }
}

/** Only tells where to ask for help and feedback. */
export default class RequestFeedback extends View {
  override render() {
    return html`<main class="app-main">
      ${emptyState({
        icon: icon('chat-square-text'),
        title: t('Support and feedback'),
        text: t(
          "To ask for help or feedback on a task or a goal, write a comment on it. To ask a colleague, use Peers' feedback on the dashboard.",
        ),
      })}
    </main>`
  }
}
