/*
 * Shows one appeal or review as a sheet of steps: a blank editor where no row is given, otherwise
 * the stored request, fetched by the row's id. `appealParts` turns the place, the row's status and
 * the stored diversion flag into the rights that decide whether the steps can be edited, which
 * office acts and which buttons appear. A fetched appeal is handed to the editor, so that a later
 * save sends what was stored plus what was changed. The popup closes with `true` after a save, a
 * forward or a rejection.
 */
import { mayDiscard } from '#frame/popups'
import { html, nothing, state, t, View } from '#frame/view'
import { askRemark } from '#ui/askRemark'
import { Following } from '#ui/following'
import { sendAll } from '#ui/sending'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import { Steps } from '#ui/steps'
import { button, buttonRow, isConfirmed } from '../../staffButtons'
import { inset, passage, statusLine } from '../caseParts'
import { knownFrom } from '../shownRecord'
import { AppealEditor } from './appealEditor'
import { caseBlock, decision, officeSteps, stepNames, storedSteps } from './appealFacts'
import { type AppealPlace, appealParts, appealStatuses } from './appealRules'
import {
  type Appeal,
  type AppealRow,
  downloadReport,
  forwardAppealReviewRequest,
  getAppealReviewDetails,
  getCaseDetailsById,
  rejectRequest,
  saveAppealReview,
} from './appeals.server'
import { OfficeForm } from './officeForm'

/** An appeal or a review in three steps, for the appellant and for every office that handles it. */
export default class AppealPopup extends View<
  { place: AppealPlace; appealReviewDetails?: AppealRow },
  boolean
> {
  /**
   * Turns true when `turn` reaches the last step and stays so on the way back. Until then the
   * button to reject is not offered.
   */
  @state() private hasSeenAll = false
  private steps = new Steps(this, stepNames)

  /**
   * The editor gets functions instead of values because `parts` reads `stored`, which is set up
   * further down and has its answer only later.
   */
  private editor: AppealEditor = new AppealEditor(this, {
    step: () => this.steps.current,
    isInUse: () => this.parts.mayEdit,
  })

  private office: OfficeForm = new OfficeForm(this, {
    office: () => this.parts.actingOffice,
    kind: () => this.kind,
  })

  private stored: Fetched<Appeal | undefined> = new Fetched(
    this,
    async () => {
      // A new request has nothing to fetch, and `undefined` also keeps `onAnswer` from resuming
      // the editor.
      if (!this.row) return undefined
      const { row } = this
      const stored = await getAppealReviewDetails(row.requestId)
      // The stored kind and case id win; the row fills in only where they are empty.
      return {
        ...stored,
        kind: stored.kind || row.submittingappealreview,
        caseId: stored.caseId || row.caseId,
        empList: knownFrom(row, stored.empList),
      }
    },
    { onAnswer: appeal => appeal && this.editor.resume(appeal) },
  )

  /** Who only reads or handles the request sees its case as the appellant does. */
  private caseDetails = new Following(
    this,
    () => !this.parts.mayEdit && this.stored.value?.caseId,
    getCaseDetailsById,
  )

  private get row() {
    return this.options.appealReviewDetails
  }

  /**
   * The row's kind comes first, so the title can name it before the details arrive. With neither
   * there, the title falls back to "Request".
   */
  private get kind() {
    return this.row?.submittingappealreview || this.stored.value?.kind || ''
  }

  /**
   * Worked out again at each read. `isDiverting` is undefined until the details are there, so the
   * rights can change when they arrive.
   */
  private get parts() {
    const { row, stored, options } = this
    return appealParts(options.place, row && { status: row.status, isDiverting: stored.value?.isDiverting })
  }

  /** A check of one step marks nothing on another. */
  private turn(move: () => unknown) {
    this.editor.form.hideFaults()
    move()
    // Has to follow the move, so that arriving on the last step counts.
    this.hasSeenAll ||= this.steps.isLast
  }

  /**
   * Only a request that may be edited is checked on the way forward; a mere reader passes freely.
   * "Back" calls `turn` directly and so checks nothing.
   */
  private next = () => {
    if (!this.parts.mayEdit || this.editor.form.check()) this.turn(this.steps.next)
  }

  /**
   * Serves drafts and final requests. Nothing is checked here: a draft may be incomplete, and
   * `submit` does its check before it calls this. Without a row the id is undefined. The popup
   * closes only once `sendAll` has resolved.
   */
  private async save(isDraft: boolean) {
    await sendAll(this, () => saveAppealReview(this.row?.requestId, this.editor.written, isDraft))
    this.close(true)
  }

  private submit = async () => {
    const { row, office } = this
    // Two paths share the button: with a row and an acting office, the office's form is checked
    // and forwarded; in all other cases the editor's request is saved as final.
    const isForward = row && this.parts.actingOffice
    // The check comes before the question, so nobody is asked to confirm a form that still has
    // faults.
    if (!(isForward ? office : this.editor).form.check()) return
    const about = isForward ? office.inWords : undefined
    if (!(await isConfirmed('Are you sure you want to submit this request?', undefined, { about }))) return
    if (!isForward) return this.save(false)
    await office.form.send(() => forwardAppealReviewRequest(row.requestId, office.written))
    this.close(true)
  }

  private async reject({ requestId }: AppealRow) {
    // Comes first because a rejection sends the remark alone, and closing the popup drops whatever
    // was written in its forms.
    if (!(await mayDiscard(this))) return
    const question = {
      title: t('Please Confirm'),
      message: `${t('Are you sure you want to reject this request?')} ${t('The employee can correct it and submit it again.')}`,
      btnText: t('Reject'),
      isDanger: true,
      remarkLimit: 2000,
    }
    if (await askRemark(this, question, remark => rejectRequest(requestId, remark))) this.close(true)
  }

  /** Where the request stands, and why. */
  private standing({ status }: AppealRow, appeal: Appeal) {
    return html`
      ${statusLine(status)} ${status === appealStatuses.decided ? decision(appeal) : nothing}
      ${
        status === appealStatuses.rejected
          ? inset(t('Rejection'), [
              passage(t('Reason for the rejection'), appeal.rejectRemark),
              this.parts.mayEdit
                ? html`<p>${t('You can correct the request and submit it again.')}</p>`
                : nothing,
            ])
          : nothing
      }`
  }

  private handling(appeal: Appeal) {
    const { showsOffices, actingOffice } = this.parts
    return html`
      ${showsOffices ? officeSteps(appeal) : nothing} ${actingOffice ? this.office.show(actingOffice) : nothing}`
  }

  /**
   * The standing appears on step 0 only and the offices' part on the last step only. In between
   * stands the current step, from the editor or as stored text, depending on `mayEdit`.
   */
  private storedRequest(row: AppealRow, appeal: Appeal) {
    const { mayEdit, hasReport } = this.parts
    const { current, index, isLast } = this.steps
    return html`
      ${index ? nothing : this.standing(row, appeal)}
      ${mayEdit ? this.editor.show(current) : storedSteps[current](appeal, caseBlock(this.caseDetails))} ${isLast ? this.handling(appeal) : nothing}
      ${hasReport ? button('Download report', () => downloadReport(row.requestId)) : nothing}`
  }

  private buttons() {
    const { row, steps } = this
    const { mayEdit, maySubmit, mayReject } = this.parts
    // On the last step "Submit" takes the place of "Next", and nothing does where `maySubmit` is
    // false.
    return buttonRow(
      steps.index > 0 && button('Back', () => this.turn(steps.back)),
      mayEdit && button('Save as draft', () => this.save(true)),
      row && mayReject && this.hasSeenAll && button('Reject for correction', () => this.reject(row)),
      steps.isLast ? maySubmit && button('Submit', this.submit, 'main') : button('Next', this.next, 'main'),
    )
  }

  /**
   * With a row, the buttons wait for the details. Otherwise "Save as draft" could send an editor
   * that has not yet been filled with the stored appeal.
   */
  override render() {
    const { row, steps, stored } = this
    return sheet(this, {
      title: row ? `${t(this.kind || 'Request')} ${row.requestId}` : t('New appeal or review'),
      body: html`<div class="form">
        ${steps.show()} ${row ? stored.show(appeal => this.storedRequest(row, appeal)) : this.editor.show(steps.current)}
      </div>`,
      foot: !row || stored.value ? this.buttons() : undefined,
    })
  }
}
