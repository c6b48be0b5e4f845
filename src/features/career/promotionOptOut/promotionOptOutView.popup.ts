/*
 * Shows a promotion exercise, lets the employee opt out of it, then downloads and opens the
 * report. While outcome is empty the buttons are Cancel and Submit; once it holds a message, the
 * second one prints instead. handleSubmit goes on to handlePrint by itself, and the Print button
 * runs the same method again. Done appears only when hasPaper says that a download has succeeded.
 */
import { downloadFileInStorage, openFile } from '#device/files'
import { loading } from '#frame/loader'
import { alert, confirm } from '#frame/popups'
import { html, nothing, state, t, View } from '#frame/view'
import { dayText } from '#ui/dayName'
import { facts } from '#ui/facts'
import { sheet } from '#ui/sheet'
import { optOutOfPromotion, optOutReportAddress, type PromotionExercise } from './optOut.server'

interface Options extends PromotionExercise {
  /** The employee has opted out. */
  handleCallback: () => unknown
}

const reportName = 'Promotion opt-out.pdf'

export default class PromotionOptOutView extends View<Options> {
  /** What the server said to the opt-out. */
  @state() private outcome = ''
  @state() private hasPaper = false

  private handleSubmit = async () => {
    const isMeant = await confirm({
      title: t('Opt out of this promotion exercise?'),
      message: t('This cannot be undone.'),
      btnText: t('Opt out'),
      isDanger: true,
    })
    if (!isMeant) return
    // A refusal throws here, so outcome stays empty and neither the callback nor the print runs.
    // An empty message is replaced by a text, because render takes an empty outcome to mean that
    // nothing has been sent yet.
    this.outcome = (await optOutOfPromotion(this.options.transactionId)) || t('You have opted out.')
    this.options.handleCallback()
    // Nothing leads back to it.
    await this.handlePrint()
  }

  private handlePrint = async () => {
    const report = {
      address: optOutReportAddress(this.options.transactionId),
      name: reportName,
      hasToken: true,
    }
    // loading() is called at once, while the download runs; what it returns is run when the
    // download ends, whether well or badly.
    const { code, filePath } = await downloadFileInStorage(report).finally(loading())
    if (code !== 1) return void alert({ title: t('File download error') })
    // Set before the file is opened, so Done is offered even if the opening fails.
    this.hasPaper = true
    await openFile(filePath, reportName)
  }

  override render() {
    const { exerciseName, lastDate, declaration } = this.options
    const { outcome } = this
    return sheet(this, {
      title: t('Opt out of promotion'),
      body: html`<div class="form">
        ${facts({ Exercise: exerciseName, 'Last day': dayText(lastDate) }, { missing: '--' })}
        ${declaration ? html`<p class="box py-3">${declaration}</p>` : nothing}
        ${
          outcome
            ? html`<p class="box py-3 bg-success-subtle text-success-emphasis" role="status">
                <i class="bi bi-check-circle-fill flex-shrink-0"></i>${outcome}
              </p>
              ${this.hasPaper ? nothing : html`<p class="small m-0">${t('“Print” gives you the paper. You find it here only.')}</p>`}`
            : nothing
        }
      </div>`,
      foot: html`<div class="d-flex gap-2">
        ${
          outcome && !this.hasPaper
            ? nothing
            : html`<button class="btn btn-light flex-fill" @click=${() => this.close()}>${t(outcome ? 'Done' : 'Cancel')}</button>`
        }
        <button class="btn btn-primary flex-fill" @click=${outcome ? this.handlePrint : this.handleSubmit}>
          ${t(outcome ? 'Print' : 'Submit')}
        </button>
      </div>`,
    })
  }
}
