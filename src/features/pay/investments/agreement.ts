/*
 * Leaves the text and the sending to subclasses: render reads wording, and Accept, once the tick
 * enables it, awaits send before the popup closes.
 */
import { oneAtATime } from '#base/oneAtATime'
import { html, state, t, View } from '#frame/view'
import { tick } from '#ui/field'
import { sheet } from '#ui/sheet'

/** A statement that the user agrees to before something is sent. Closes with true once that is done. */
export abstract class Agreement<Options = unknown> extends View<Options, boolean> {
  @state() private isAgreed = false

  protected abstract get wording(): { title: string; paragraphs: string[] }
  protected abstract send(): Promise<unknown>

  /**
   * Accept stays enabled while send is pending, so the steps run inside oneAtATime. A rejected
   * send skips close and leaves the statement open.
   */
  private accept = oneAtATime(async () => {
    await this.send()
    this.close(true)
  })

  override render() {
    const { title, paragraphs } = this.wording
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
