import { settings } from '#base/settings'
import { html, t, View } from '#frame/view'
import { icon } from '#ui/icon'
import { emptyState } from '#ui/states'

/** The company's chat bot. */
export default class Bot extends View {
  override render() {
    return html`
      <main class="app-main d-flex flex-column">
        ${
          settings.chatBotURL
            ? html`<iframe
                class="flex-fill w-100 border-0 rounded-4"
                id="BotChatGoesHere"
                title=${t('Chatbot')}
                src=${settings.chatBotURL}
              ></iframe>`
            : emptyState({ icon: icon('robot'), title: t('Your company has no chatbot') })
        }
      </main>`
  }
}
