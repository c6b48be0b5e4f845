import { html, nothing, state, t, View } from '#frame/view'
import { faultText } from '#ui/field'
import { sheet } from '#ui/sheet'
import { certificateVideo, type PhotoOwner, pensionerPhoto } from './pictures'

interface Options {
  viewUrl: string
  /** Staff compare the video with the pensioner's photo. */
  transObj?: PhotoOwner
}

export default class PreviewVideo extends View<Options> {
  @state() private hasFailed = false

  private fail = () => {
    this.hasFailed = true
  }

  override render() {
    const { viewUrl, transObj } = this.options
    return sheet(this, {
      title: t('Life certificate video'),
      body: html`<div class="stack">
        ${certificateVideo(viewUrl.replaceAll(' ', '%20'), this.fail)}
        ${faultText(this.hasFailed ? t('The video could not be played. Please try again later.') : undefined)}
        ${transObj?.employeePicture ? pensionerPhoto(transObj) : nothing}
      </div>`,
    })
  }
}
