/*
 * Shows a sheet of the languages on offer with the one in use ticked. A tap goes through choose,
 * which asks the session to switch and reloads the page on success, or tells the user on failure.
 */
import { language } from '#base/translate'
import { loading } from '#frame/loader'
import { reloadPage } from '#frame/pages'
import { tell } from '#frame/popups'
import { html, t, View } from '#frame/view'
import { chooseLanguage } from '#session/language'
import { sheet } from '#ui/sheet'
import { languages } from './languages'

export default class ChooseLanguage extends View {
  private async choose(code: string) {
    // A rejection counts as false and so ends in the message below. loading() runs at once; what
    // it returns runs when the request settles either way.
    const isThere = await chooseLanguage(code)
      .catch(() => false)
      .finally(loading())
    if (isThere) return reloadPage()
    await tell('This language is not available right now. Please try again later.')
  }

  override render() {
    return sheet(this, {
      title: t('Language'),
      body: html`
        <div class="list-group">
          ${languages.map(({ language: code, name }) => {
            const isChosen = code === language.value.code
            return html`
              <button
                class="list-group-item list-group-item-action px-0"
                aria-pressed=${isChosen}
                @click=${() => this.choose(code)}
              >
                <span>${name}</span>${isChosen ? html`<i class="bi bi-check-lg text-primary"></i>` : ''}
              </button>`
          })}
        </div>`,
    })
  }
}
