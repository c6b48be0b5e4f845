/*
 * Takes an annual CTC, has the server break it up into pay rows, and stages those rows for the
 * transfer. The form holds what is typed, while breakup holds the rows with the CTC they were made
 * for; saving is possible only while the two agree. A successful save closes the popup with the
 * staging id and that CTC.
 */
import { textMessages } from '#base/texts'
import { alert } from '#frame/popups'
import { html, state, t, View } from '#frame/view'
import { somethingWrong } from '#server/errors'
import type { Id } from '#server/read'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { numeric } from '#ui/numeric'
import { sheet } from '#ui/sheet'
import {
  generateSalaryBreakup,
  type Salaries,
  type SalaryQuestion,
  type SalaryRow,
  saveRevisedSal,
} from './salary.server'
import { salaryGrid } from './salaryGrid'

export interface StagedSalary {
  stagingInitiationID: Id
  ctc: string
}

/** Revises the salary that goes with a transfer; gives what was saved. */
export default class PositionCodeSalaryTransfer extends View<
  Salaries & { question: SalaryQuestion },
  StagedSalary
> {
  /** The revised rows on show, and the CTC that they belong to. */
  @state() private breakup = { ctc: '', rows: [] as SalaryRow[] }
  /**
   * One digit from 1 to 9 is enough: '', '0' and '000' are refused, '100' passes.
   */
  private form = new Form(this, { ctc: '' }, ({ ctc }) => ({
    ctc: !/[1-9]/.test(ctc) && 'Please enter the annual CTC.',
  }))

  /**
   * Starts from the revision that came with the options, so existing rows can be saved without
   * generating them again.
   */
  override connectedCallback() {
    super.connectedCallback()
    const { annualCTCAmount: ctc, revised: rows } = this.options
    this.form.reset({ ctc })
    this.breakup = { ctc, rows }
  }

  private generate = async () => {
    if (!this.form.check()) return
    const { ctc } = this.form.values
    // The CTC was read before the wait, so typing during the request can't relabel the rows. If
    // the request fails, the earlier rows stay with their own CTC.
    this.breakup = { ctc, rows: await generateSalaryBreakup(this.options.question, ctc) }
  }

  private save = async () => {
    const { ctc, rows } = this.breakup
    const title = t(textMessages.messageTitle.alert)
    const { isSaved, id, message } = await this.form.send(() =>
      saveRevisedSal(this.options.question, ctc, rows),
    )
    // Without a staging id nothing was saved, so the popup stays open with its rows.
    if (!isSaved) return alert({ title, message: t(message || somethingWrong) })
    this.close({ stagingInitiationID: id, ctc })
    const saved = t(message || 'Successfully updated')
    return alert({ title, message: `${saved}\n${t('It counts once you submit the form.')}` })
  }

  override render() {
    const { ctc, rows } = this.breakup
    // After generating for 500000, typing 600000 disables Save until Generate runs again or 500000
    // is typed back.
    const canSave = rows.length > 0 && this.form.isValid && ctc === this.form.values.ctc
    return sheet(this, {
      title: t('Revised salary'),
      onSubmit: this.generate,
      body: html`
        <div class="d-flex align-items-start gap-2">
          <div class="flex-fill">
            ${field({ label: t('Annual CTC'), inputMode: 'numeric', typing: numeric({ whole: 12, decimals: 0 }), ...this.form.bind('ctc') })}
          </div>
          <button class="btn btn-light mt-1">${t('Generate')}</button>
        </div>
        ${salaryGrid(this.options.current, rows)}`,
      foot: html`<button class="btn btn-primary w-100" type="button" ?disabled=${!canSave} @click=${this.save}>
        ${t('Save')}
      </button>`,
    })
  }
}
