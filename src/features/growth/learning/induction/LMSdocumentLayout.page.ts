/*
 * Shows the code of conduct as PDF pages and leads on to the quiz. The file is read once the
 * inherited check finds the step due; a file that can't be read is reported and the step passed
 * over.
 */
import { html, state, t } from '#frame/view'
import { isAborted } from '#server/errors'
import { type Pdf, PdfPages } from '#ui/pdfPages'
import { failedState, loadingRows } from '#ui/states'
import { lmsAlert } from '../alerts'
import { InductionPage } from './inductionPage'
import { steps } from './sequence'

/** The induction's second step: the code of conduct. */
export default class LMSdocumentLayout extends InductionPage {
  protected readonly step = steps.document
  private pages = new PdfPages(this)
  @state() private pdf?: Pdf

  override async init() {
    await this.checkModule()
    // The check may have left the page already or have failed. When it says due, the course has a
    // first file, so the access below holds.
    if (this.check !== 'due') return
    try {
      const pdf = await this.pages.read(this.handed.files[0]!.address.replaceAll(' ', '%20'))
      // A file locked by a password is not taken for damaged and goes on to be shown.
      if ('file' in pdf && !pdf.hasPassword) throw new Error('The document is damaged.')
      this.pdf = pdf
    } catch (error) {
      // Whoever has left the page meanwhile must not be alerted or moved on.
      if (isAborted(error) || !this.isConnected) return
      await lmsAlert({
        message:
          'Something went technically wrong while loading COC policy, click okay to skip this activity.',
      })
      this.goNext()
    }
  }

  private goNext() {
    this.leaveFor(this.step.next)
  }

  private document() {
    // This step has no way out for a failed check, so the page stays and offers to run it again.
    if (this.check === 'failed') return failedState(undefined, () => this.init())
    return this.pdf ? this.pages.show(this.pdf) : loadingRows()
  }

  protected content() {
    return html`
      <main class="app-main">${this.document()}</main>
      <section class="app-actions">
        <button class="btn btn-primary w-100" @click=${this.goNext}>${t('Go to the quiz')}</button>
      </section>`
  }
}
