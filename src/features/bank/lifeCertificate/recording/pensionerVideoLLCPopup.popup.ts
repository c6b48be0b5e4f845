/*
 * Shows how the recording goes and lets the user choose the certificate that it is for. The form
 * holds that choice, and a submit that passes its check closes the popup with the chosen
 * certificate.
 */
import { html, t, View } from '#frame/view'
import { Form } from '#ui/form'
import { sheet } from '#ui/sheet'
import { beneficiaryChoice, choiceFaults, firstChoice } from '../beneficiaryChoice'
import type { Certificate } from '../lifeCertificate.server'
import { numberedSteps } from '../numberedSteps'

const steps = [
  'Sit in a bright, quiet place.',
  'Allow the app to use your camera and microphone.',
  'Read each question and answer it aloud.',
  'Watch your video, then submit it or record it again.',
]

/** Explains the video, and gives the certificate that it is to be recorded for. */
export default class VideoSteps extends View<{ certificates: Certificate[] }, Certificate> {
  /**
   * Made from an empty list at first; `init` resets it to the first choice among the given
   * certificates.
   */
  private form = new Form(this, firstChoice([]), choiceFaults)

  override init() {
    this.form.reset(firstChoice(this.options.certificates))
  }

  override render() {
    return sheet(this, {
      title: t('Video life certificate'),
      body: html`
        ${beneficiaryChoice(this.options.certificates, this.form)}
        ${numberedSteps(steps)}`,
      foot: html`<button class="btn btn-primary w-100">${t('Continue')}</button>`,
      // A failed check stops at the `&&`, so the popup stays open.
      onSubmit: () => this.form.check() && this.close(this.form.values.certificate),
    })
  }
}
