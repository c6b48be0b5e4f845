/*
 * Shows the paragraphs that its caller passes in and keeps Accept disabled until the box is
 * ticked, after which accepting runs the caller's send.
 */
import { html, state, t, View } from '#frame/view'
import { tick } from '#ui/field'
import { sheet } from '#ui/sheet'

interface Options {
  title: string
  paragraphs: string[]
  send: () => Promise<unknown>
}

/** A statement that the user agrees to before something is sent. Closes with true once that is done. */
export default class Agreement extends View<Options, boolean> {
  @state() private isAgreed = false

  private accept = async () => {
    // If send rejects, close isn't reached: the popup stays open with its box ticked, and Accept
    // can be tapped again.
    await this.options.send()
    this.close(true)
  }

  override render() {
    const { title, paragraphs } = this.options
    return sheet(this, {
      title,
      body: html`
        ${paragraphs.map(paragraph => html`<p>${paragraph}</p>`)}
        ${tick({
          label: t('I have read this and agree'),
          isOn: this.isAgreed,
          onChange: isOn => {
            this.isAgreed = isOn
          },
        })}`,
      foot: html`<button class="btn btn-primary w-100" ?disabled=${!this.isAgreed} @click=${this.accept}>
        ${t('Accept')}
      </button>`,
    })
  }
}
