/*
 * Explains in three numbered steps how to give the certificate at a branch. The first step and the
 * download button both depend on `lifeCertificateUrl`: without an address the pensioner is told to
 * ask for the form there, and the sheet has no button.
 */
import { settings } from '#base/settings'
import { saveAndOpen } from '#device/files'
import { html, t, View } from '#frame/view'
import { sheet } from '#ui/sheet'
import { numberedSteps } from './numberedSteps'

export default class CertificateForm extends View {
  override render() {
    const address = settings.lifeCertificateUrl
    return sheet(this, {
      title: t('Visit a branch'),
      body: numberedSteps([
        address
          ? 'Download the form and print it, or ask for one at the branch.'
          : 'Ask for the form at the branch.',
        'Take the form and a proof of your identity, such as your Aadhaar card, to a branch of the bank.',
        'Sign it in front of an officer, who submits it for you.',
      ]),
      foot: address
        ? html`<button class="btn btn-primary w-100" @click=${() => saveAndOpen({ address, name: 'Life certificate.pdf' })}>
            <i class="bi bi-download"></i>${t('Download the form')}
          </button>`
        : undefined,
    })
  }
}
