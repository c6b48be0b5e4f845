/*
 * Shows the evaluation of one sheet in steps and sends it on, or back to the manager. The
 * evaluation is fetched once for the page, and the steps, the verdict and the checks before
 * submitting all read that one value. Submitting checks for open goals, then negative scores, then
 * the verdict, and asks for confirmation before anything is sent. Both submitting and sending back
 * finish in end, which marks the container and leaves the page.
 */
import { oneAtATime } from '#base/oneAtATime'
import { saveAndOpen } from '#device/files'
import { alert, tell } from '#frame/popups'
import { html, nothing, t } from '#frame/view'
import { askRemark } from '#ui/askRemark'
import { asRead } from '#ui/asRead'
import { HandedPage } from '#ui/handedPage'
import { checkReadable, endStep } from '#ui/sending'
import { Fetched } from '#ui/states'
import { Steps } from '#ui/steps'
import { type Container, isDone, isReadOnly, leaveFor, openedContainer } from '../../shared/container'
import { achievementName, isMarkUnsaved, questionOf } from '../../shared/goalMark'
import { gradeWeights } from '../../shared/grades'
import { mayChange } from '../../shared/guard'
import { goalsOf } from '../../shared/sheet'
import { sheetHeading } from '../../shared/sheetHeading'
import { inLines } from '../../shared/stillOpen'
import { AssessmentBeside } from '../assessmentBeside'
import { agileStep } from './agileStep'
import {
  evaluationOfNow,
  getEvaluationPDF,
  isScoreMissing,
  type PanelEvaluation,
  type PanelOutcome,
  pmsAddScoreForFinalReports,
  submitGoalsEvaluation,
} from './evaluation.server'
import { goalsStep } from './goalsStep'
import { peersStep } from './peersStep'
import { hasNegative, levelScores, levels, scorerOf, scoresOf, unratedValues } from './scores'
import { PanelVerdict } from './verdict'

const negativeScore = 'Please check your score, any score cannot be in negative number !!'

/** Uploads the scores of a submitted level where the server has none. A failure waits for the next opening. */
async function makeUpLostScores(container: Container, evaluation: PanelEvaluation) {
  // Uses the stored FinalScore, unlike submit, which passes the one the verdict has just worked
  // out.
  const scores = levelScores(evaluation, container.LevelId, evaluation.FinalScore)
  // The checks that need no request come first, so the server is asked only where there are scores
  // fit to upload.
  if (container.Status === 2 || !scores || hasNegative(scores)) return
  if (await isScoreMissing(container)) await pmsAddScoreForFinalReports(container, scores)
}

/** The evaluation of a sheet, as the panels open it: goals, agile competencies, peers' feedback. */
export default class EvaluateGoals extends HandedPage<Container> {
  protected readonly given = openedContainer(this)
  protected readonly list = 'newGoalPanel'

  private evaluation = new Fetched(this, async () => {
    const evaluation = await evaluationOfNow(this.handed)
    // Not awaited, so the sheet shows without waiting for the upload. The empty catch keeps a
    // failed upload from surfacing as an unhandled rejection.
    makeUpLostScores(this.handed, evaluation).catch(() => {})
    return evaluation
  })
  /**
   * A function, not a fixed list: the grade is known only after the evaluation has loaded, and the
   * third step depends on it.
   */
  private steps = new Steps(this, () =>
    this.isUserAllowedForOtherFeedback ? ['Goals', 'Agile', "Peers' feedback"] : ['Goals', 'Agile'],
  )
  private assessment = new AssessmentBeside(this, this.given, 'panels')
  private verdict = new PanelVerdict(this, this.given, () => this.evaluation.value)

  private get isUserAllowedForOtherFeedback() {
    // Until the sheet is there the grade is an empty string. The employee's level never gets the
    // peers' step, whatever the grade weighs.
    const grade = this.evaluation.value?.grade ?? ''
    return this.given?.LevelId !== levels.employee && gradeWeights(grade).peers > 0
  }

  /** The manager may have given other scores since, and colleagues more feedback. */
  private scoresAsRead = () =>
    asRead(this.evaluation, sheet => [scoresOf(sheet, this.handed.LevelId), sheet.lstPromotion])

  private submit = oneAtATime(async () => {
    const { handed: container, verdict } = this
    const evaluation = this.evaluation.value
    if (!evaluation || !mayChange('evaluation')) return
    const { LevelId } = container
    // A goal is open while it has fewer evaluations than this level requires, or while a mark
    // typed for it is still unsaved. Where scorerOf gives 2, a goal with only the employee's entry
    // is open.
    const open = goalsOf(evaluation).filter(
      ({ Id, lstEvaluationDetails }) =>
        lstEvaluationDetails.length < scorerOf(LevelId) || isMarkUnsaved(container, Id, achievementName),
    )
    // Open goals don't hold the reviewer back; what unratedValues returns still can.
    const ofGoals =
      LevelId === levels.reviewer
        ? []
        : open.map(({ GoalName }) => `${GoalName}: ${t('please evaluate this goal first.')}`)
    const message = inLines(...ofGoals, ...unratedValues(evaluation, LevelId))
    if (message) {
      // Leads to the step where the gap can be filled: goals come first if both kinds are missing,
      // and the agile step opens only when each goal is done.
      this.steps.go(ofGoals.length ? 'Goals' : 'Agile')
      return alert({ title: t('Alert'), message })
    }
    verdict.calculateReviewerRating(evaluation)
    // Only the reviewer's level carries a final score; for the others it stays undefined in the
    // submission as well as in levelScores.
    const FinalScore = LevelId === levels.reviewer ? verdict.finalScore(evaluation) : undefined
    const scores = levelScores(evaluation, LevelId, FinalScore)
    // Stops before the question is asked, so a negative total is neither submitted nor uploaded.
    if (scores && hasNegative(scores)) return tell(negativeScore, 'Alert')
    if (!checkReadable(this) || !verdict.check()) return
    const question = questionOf(container, {
      title: t('Submit the evaluation?'),
      message: verdict.peers.loss,
      btnText: t('Submit'),
      // The others comment on each goal: nobody would find a remark of theirs.
      remark: LevelId === levels.reviewer,
      remarkLabel: t('Remark for the manager'),
    })
    const { isRecommended, description } = verdict.promotion(evaluation, LevelId)
    // Filled in by send while the question is open, and read after it. The starting value counts
    // as not saved, so end can't take a missing answer for success.
    let answer = { isSaved: false, message: '' }
    const send = async (remark: string) => {
      // The employee's level sends no promotion fields at all. Higher levels send both, and the
      // description goes out empty when promotion isn't recommended, even if a text was typed.
      const submission = {
        IsSentBack: false,
        Comment: remark.trim() || undefined,
        FinalScore,
        ...(LevelId > levels.employee && {
          IsRecommendedForPromotion: isRecommended,
          PromotionDescription: isRecommended ? description.trim() : '',
        }),
      }
      answer = await verdict.send(() => submitGoalsEvaluation(container, submission))
    }
    if (!(await askRemark(this, question, send, this.scoresAsRead))) return
    // Goes out only after the submission was stored, and isn't awaited: a failure here must not
    // make a stored evaluation look failed. makeUpLostScores can repeat the upload at a later
    // opening.
    if (answer.isSaved && scores) pmsAddScoreForFinalReports(container, scores).catch(() => {})
    await this.end(container, answer, 'Evaluation submitted successfully')
  })

  /**
   * Has none of submit's checks for open goals, scores or the verdict: an unfinished evaluation
   * can go back to the manager. It uses the same request, told apart by IsSentBack, and uploads no
   * scores.
   */
  private sendBack = oneAtATime(async () => {
    const container = this.handed
    if (!mayChange('evaluation')) return
    const question = questionOf(container, {
      title: t('Send back to the manager?'),
      btnText: t('Send back'),
    })
    let answer = { isSaved: false, message: '' }
    const send = async (remark: string) => {
      const submission = { IsSentBack: true, Comment: remark.trim() }
      answer = await endStep(this, () => submitGoalsEvaluation(container, submission), {
        loss: this.verdict.loss,
      })
    }
    if (!(await askRemark(this, question, send, this.scoresAsRead))) return
    await this.end(container, answer, 'Evaluation sent back to manager successfully')
  })

  private async end(container: Container, { isSaved, message }: PanelOutcome, success: string) {
    if (isSaved) {
      // Set on the container object itself, before leaving, so that whoever holds the same object
      // sees the new status.
      container.Status = 3
      return this.assessment.leave(success, this.list)
    }
    await tell(message || 'Error in submission goal evaluation, please try again', 'Error')
    // The user may have left while the message was open; navigating then would pull them off the
    // page they went to.
    if (!this.signal.aborted) leaveFor(this.list)
  }

  private async downloadEvaluationPDF(container: Container) {
    const address = await getEvaluationPDF(container)
    await saveAndOpen({ address, name: `Evaluation ${container.GoalForWhomName}.pdf` })
  }

  override render() {
    const { handed: container, steps } = this
    const download = html`<button class="btn btn-link btn-sm px-3 me-auto" @click=${() => this.downloadEvaluationPDF(container)}>
      <i class="bi bi-download"></i>${t('Download evaluation')}
    </button>`
    return html`
      <main class="app-main">
        ${sheetHeading(container, download)}
        ${this.evaluation.show(
          evaluation => html`${isDone(container) && !steps.index ? html`<div class="mb-3">${this.verdict.show(evaluation, container)}</div>` : nothing}
            ${steps.show()} ${this.step(evaluation, container)}
            ${steps.isLast && (isDone(container) || !isReadOnly(container)) ? this.verdict.show(evaluation, container) : nothing}`,
        )}
      </main>
      ${this.evaluation.value ? this.actions(container) : nothing}`
  }

  private step(evaluation: PanelEvaluation, container: Container) {
    // The cases must match the names given to Steps; the peers' feedback falls to the default. The
    // goals and agile steps change their records in place, so they get requestUpdate to have the
    // page drawn anew.
    switch (this.steps.current) {
      case 'Goals':
        return goalsStep(evaluation, container, () => this.requestUpdate())
      case 'Agile':
        return html`${agileStep(evaluation, container, () => this.requestUpdate())} ${this.assessment.hint()}`
      default:
        return peersStep(evaluation)
    }
  }

  private actions(container: Container) {
    const { steps } = this
    const isOpen = !isReadOnly(container)
    const button = (label: string, onClick: () => unknown, kind = 'btn-light') =>
      html`<button class="btn ${kind} flex-fill px-2" @click=${onClick}>${t(label)}</button>`
    // The first step has index 0, which hides “Previous”. On the last step “Submit” takes the
    // place of “Next”, unless the sheet is read-only. The reviewer can send back from any step.
    return html`<section class="app-actions d-flex gap-2">
      ${steps.index ? button('Previous', steps.back) : nothing}
      ${isOpen && container.LevelId === levels.reviewer ? button('Send back', this.sendBack) : nothing}
      ${isOpen && steps.isLast ? button('Submit', this.submit, 'btn-primary') : nothing}
      ${steps.isLast ? nothing : button('Next', steps.next, 'btn-primary')}
    </section>`
  }
}
