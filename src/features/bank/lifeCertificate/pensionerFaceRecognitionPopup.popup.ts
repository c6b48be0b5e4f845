/*
 * Takes one picture of the pensioner's face after a countdown and sends it for the chosen
 * beneficiary. `Form` holds the choice and `Capture` the camera and then the picture; `render`
 * follows them from choice to live picture to result. After the upload the popup closes with true,
 * by which its opener knows that something was handed in.
 */
import { pause } from '#base/scope'
import { textMessages } from '#base/texts'
import { fitPhoto } from '#device/fitPhoto'
import { leadTo } from '#frame/focus'
import { alert } from '#frame/popups'
import { html, state, t, View } from '#frame/view'
import { Form } from '#ui/form'
import { sheet } from '#ui/sheet'
import { beneficiaryChoice, choiceFaults, firstChoice } from './beneficiaryChoice'
import { Capture } from './capture'
import { type Certificate, saveFaceLifeCertificate } from './lifeCertificate.server'
import { facePicture, livePicture, retakeOrSubmit } from './pictures'

/** Time to find one's face in the picture. */
const secondsToPose = 3

export default class FaceCapture extends View<{ certificates: Certificate[] }, true> {
  @state() private count = secondsToPose
  private form = new Form(this, firstChoice([]), choiceFaults)
  private capture = new Capture(this, 'picture')

  /**
   * The form is built with an empty list and gets its first choice here, from the certificates in
   * the options.
   */
  override init() {
    this.form.reset(firstChoice(this.options.certificates))
  }

  private takePicture = () =>
    this.form.check() &&
    this.capture.run(async (camera, signal) => {
      leadTo(this, 'h2')
      // Each change of `count` redraws the number: 3, 2, 1, and at 0 the picture is taken.
      for (this.count = secondsToPose; this.count > 0; this.count--) await pause(1000, signal)
      return fitPhoto(camera, { quality: 90 })
    })

  private submit = async () => {
    // Both values are there: "Submit" shows only with a result, and `takePicture` demands a choice
    // first.
    const number = await this.form.send(({ certificate }) =>
      saveFaceLifeCertificate(certificate!.beneficiary, this.capture.result!.file),
    )
    this.close(true)
    await alert({
      title: t(textMessages.messageTitle.success),
      message: `${t('Image updated successfully with request no.')} ${number}. ${t('Your life certificate has been sent.')}`,
    })
  }

  override render() {
    const { camera, result, isRunning, discard } = this.capture
    const title = t('Face capture')
    if (result)
      return sheet(this, {
        title,
        body: html`<p>${t('Submit the picture if your face can be seen clearly.')}</p>
          ${facePicture(result.address)}`,
        foot: retakeOrSubmit(discard, this.submit),
        onBack: discard,
      })
    // The button is disabled while a capture runs, so a second tap can't start another.
    return sheet(this, {
      title,
      body: camera
        ? livePicture(camera, html`<h2>${t('Look into the camera and keep still.')}</h2>`, this.count)
        : html`${beneficiaryChoice(this.options.certificates, this.form)}
            <p>${t('Hold the phone in front of your face, in good light. Your picture is taken three seconds after you tap Capture.')}</p>`,
      foot: html`<button class="btn btn-primary w-100" ?disabled=${isRunning}>
        <i class="bi bi-camera"></i>${t('Capture')}
      </button>`,
      onSubmit: this.takePicture,
    })
  }
}
