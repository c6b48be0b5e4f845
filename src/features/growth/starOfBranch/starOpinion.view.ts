/*
 * Takes the user's agreement or disagreement with a nomination, with a remark and a picture.
 * Either button goes through `give`, which puts the opinion in the form and then calls `send`;
 * once the post has succeeded, `onSent` gets the server's message and the page reloads.
 */
import { html, t, View } from '#frame/view'
import type { Id } from '#server/read'
import { Form } from '#ui/form'
import { nominationPicture, opinionBadge, remarkField, storedPicture } from './parts'
import { remarkLimit } from './rules'
import { type Opinion, opinions, postOpinion } from './star.server'

interface Options {
  branchId: Id
  /** The nominee's. */
  employeeCode: string
  /**
   * What the user said before, if anything; it fills the remark and supplies the stored picture.
   */
  own: Opinion
  onSent: (message: string) => unknown
}

/** The user's opinion on somebody else's nomination. */
export default class StarOpinion extends View<Options> {
  /**
   * A blank remark passes with "Agree" and is refused with "Disagree". The length is counted
   * before trimming: 500 characters pass, 501 don't.
   */
  private form = new Form(this, { employeeOpinion: 0, remark: '' }, ({ employeeOpinion, remark }) => ({
    remark: remark.trim()
      ? remark.length > remarkLimit && 'The remark is too long.'
      : employeeOpinion === opinions.disagreed && 'Please say why you disagree.',
  }))
  private picture = nominationPicture(this)

  override init() {
    this.form.reset({ remark: this.options.own.employeeRemark })
  }

  private send = async () => {
    const { branchId, employeeCode, own, onSent } = this.options
    // A new picture wins. Without one the stored name is sent again, so changing an opinion
    // doesn't drop its picture.
    const attachmentName = this.picture.data[0] ?? own.attachmentName
    const message = await this.form.send(({ employeeOpinion, remark }) =>
      postOpinion({ branchId, employeeCode, employeeOpinion, remark: remark.trim(), attachmentName }),
    )
    // Reached only if the post went through; a rejected send leaves the form as it is.
    onSent(message)
  }

  /**
   * The opinion must be in the form before `send`, since the check on the remark reads it there.
   */
  private give(employeeOpinion: number) {
    // The press alone is nothing to lose.
    this.form.preset({ employeeOpinion })
    return this.send()
  }

  override render() {
    const { own } = this.options
    // The stored picture is hidden as soon as a new one is listed, matching which of them `send`
    // would use.
    return html`<section aria-label=${t('Your opinion')}>
      <div class="head"><h2>${t('Your opinion')}</h2>${opinionBadge(own)}</div>
      <div class="card card-body form">
        ${remarkField(this.form.bind('remark'))} ${storedPicture(this.picture.list.length ? '' : own.attachmentName)}
        ${this.picture.show()}
        <div class="d-flex gap-2">
          <button class="btn btn-light flex-fill" @click=${() => this.give(opinions.disagreed)}>${t('Disagree')}</button>
          <button class="btn btn-primary flex-fill" @click=${() => this.give(opinions.agreed)}>${t('Agree')}</button>
        </div>
      </div>
    </section>`
  }
}
