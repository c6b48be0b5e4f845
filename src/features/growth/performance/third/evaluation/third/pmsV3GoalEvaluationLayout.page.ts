/*
 * Carries a sheet's evaluation at one level from the list of goals to the final submission, by
 * filling in the parts that EvaluationFrame leaves open. Its reads all start from the handed
 * sheet, and the page counts as ready once the evaluated sheet and the units are there. Goals are
 * rated on a page of their own, opened from the list. Before submission the checks name the goals
 * with gaps or unsaved entries; the submission then reads the sheet again and sends it back with
 * the overall comment.
 */
import { getEmployeeName } from '#base/identity'
import { track } from '#device/analytics'
import { showPopup } from '#frame/popups'
import { view } from '#frame/slot'
import { toastAlert } from '#frame/toast'
import { html, nothing, t } from '#frame/view'
import { ask, quiet } from '#server/servers'
import { asRead } from '#ui/asRead'
import { section } from '#ui/section'
import { Fetched, failedLine } from '#ui/states'
import { scoreLine } from '../../../evaluation/board/scoreLine'
import { isReadOnly } from '../../../shared/container'
import { unsavedMark } from '../../../shared/goalMark'
import { authenticateUserForPMS } from '../../../shared/request'
import { inLines, stillOpen } from '../../../shared/stillOpen'
import { commentList } from '../../comments/commentList'
import type { OpenSheet } from '../../openSheet'
import { callServiceStandardStatusWorkFlow } from '../../sheet.server'
import { openGoal } from '../chosenGoal'
import { getCompetencyDetails, unratedAt } from '../competencies/competencies.server'
import { EvaluationFrame, type Setup } from '../frame'
import { goalLink, noGoals } from '../goalHead'
import { createRequestForFinalService, ratingGap } from './bodies'
import {
  callServiceChkHygieneValidation,
  callServiceGetEvalConfigTab,
  callServiceGetFieldConfig,
  callServiceGetTabDesc,
  callServiceGetTeamMemByRespondId,
  callServiceGetUnitOfMeasurement,
  getGoalScore,
} from './templateData.server'
import {
  type EvaluatedSheet,
  getEvaluatedSheet,
  submitFinalEvaluation,
  type ThirdEvaluatedGoal,
} from './third.server'

export default class ThirdEvaluation extends EvaluationFrame<Setup> {
  protected readonly variant = 'third'

  private titles = new Fetched(this, this.ofSheet(callServiceGetTabDesc))
  private units = new Fetched(this, this.ofSheet(callServiceGetUnitOfMeasurement))
  protected actors = new Fetched(
    this,
    this.ofSheet(sheet => callServiceStandardStatusWorkFlow(sheet, 3)),
  )
  private labels = new Fetched(this, this.ofSheet(callServiceGetFieldConfig))
  /**
   * Gives the server's three flags the names of the tabs they switch. Scoring gets no switch, and
   * as tabsOf drops a tab only on an explicit false, it stays.
   */
  protected setup = new Fetched<Setup>(
    this,
    this.ofSheet(async sheet => {
      const { IsGoalsProcess, IsCompetencyEvaluation, IsDevelopmentNeeds } =
        await callServiceGetEvalConfigTab(sheet)
      return {
        switches: {
          goals: IsGoalsProcess,
          comp_eval: IsCompetencyEvaluation,
          development_needs: IsDevelopmentNeeds,
        },
      }
    }),
  )
  private team = new Fetched(this, this.ofSheet(callServiceGetTeamMemByRespondId))
  private data = new Fetched(this, this.ofSheet(getEvaluatedSheet))
  private score = new Fetched(this, this.ofSheet(getGoalScore))

  override init() {
    track('PMS', 'AddGoals', 'AddGoals')
  }

  /** Where the switches don't come, every tab shows. */
  protected override get arranged() {
    // While the switches are still under way this is undefined, which keeps waiting apart from the
    // empty object of a failure.
    return this.setup.error ? {} : this.setup.value
  }

  /**
   * A title that is empty or hasn't arrived does no harm: tabTitle then falls back to its own.
   */
  protected override get tabTitles() {
    const { Goals, Competency, DevelopmentNeeds } = this.titles.value ?? {}
    return { goals: Goals, comp_eval: Competency, development_needs: DevelopmentNeeds }
  }

  /**
   * The checks read the data with `!`, and the units tell which goals need an actual. Without them
   * gapOf would work on an empty list.
   */
  protected get isReady() {
    return !!this.data.value && !!this.units.value
  }

  /**
   * The marks in the goals list are worked out from the data, so reloading the score alone would
   * leave them as they were.
   */
  protected refreshScore() {
    this.score.load()
    this.data.load()
  }

  /**
   * The list's marks and the check before submission both come through here, so they can't
   * disagree about a goal.
   */
  private gapOf(data: EvaluatedSheet, goal: ThirdEvaluatedGoal) {
    return ratingGap(data, goal, this.units.value ?? [], this.handed.LevelId)
  }

  protected async passesChecks(sheet: OpenSheet, { switches }: Setup) {
    await ask(
      () => callServiceChkHygieneValidation(sheet),
      () => undefined,
      {},
    )
    const data = this.data.value!
    // A goal names one gap at a time, the actual before the rating: if both are missing, only the
    // actual is mentioned. With the goals switched off, none is looked for.
    const gaps = data.Goals.map(goal => {
      const gap = switches?.goals !== false && this.gapOf(data, goal)
      return gap ? t('For Goal name:{goalName} {gap}', { goalName: goal.GoalName, gap: t(gap) }) : undefined
    })
    // `gaps` has one place per goal, in the same order, so the index pairs them. A goal that
    // already has a gap is left out of the unsaved ones and isn't named twice.
    const whole = data.Goals.filter((_, index) => !gaps[index])
    const goals = whole.map(({ Id, GoalName }) => ({ id: Id, name: GoalName }))
    return this.hasNo(inLines(...gaps, unsavedMark(sheet, goals)))
  }

  protected override async unratedCompetencies(sheet: OpenSheet) {
    const open = unratedAt(sheet.LevelId, await getCompetencyDetails(sheet, quiet))
    return stillOpen(
      'Competencies that you have not rated:',
      open.map(({ competencyName }) => competencyName),
    )
  }

  protected async submitFinalEvaluation(sheet: OpenSheet) {
    // All of it goes back as it was read, also what was saved on another device.
    await asRead(this.data, ({ Goals }) => Goals.map(goal => goal.EvaluateGoalTargets))
    const { EmployeeId } = await authenticateUserForPMS()
    // The body is built inside the callback, from the sheet just read again, so the reread must
    // come first. The list of perspectives opens with their number unless the first one has weight
    // and goals: three perspectives weighted 0, 40 and 60, the last two with goals, go out as 3,
    // goals, goals.
    await this.comment.send(({ text }) =>
      submitFinalEvaluation(sheet, createRequestForFinalService(sheet, this.data.value!, EmployeeId, text)),
    )
    toastAlert(t('Data Saved Successfully'))
  }

  protected summary() {
    // The goals show their own state through `data.show` and the score through `scoreLine`, so
    // neither is in this list.
    const failures = [this.setup, this.titles, this.units, this.labels, this.team].map(read =>
      failedLine(read, t('A part of this page did not load')),
    )
    return html`${scoreLine(this.score)} ${failures}`
  }

  protected goalsTab() {
    const label = this.labels.value?.GoalWeightage
    const link = (data: EvaluatedSheet, goal: ThirdEvaluatedGoal) =>
      goalLink(
        { name: goal.GoalName, weightage: goal.GoalWeightage, label, isEvaluated: !this.gapOf(data, goal) },
        () => openGoal(goal.Id, 'pmsV3GoalEvalFeedback'),
      )
    return this.data.show(data =>
      data.Goals.length
        ? html`<div class="list-group">${data.Goals.map(goal => link(data, goal))}</div>`
        : noGoals(),
    )
  }

  protected scoringTab(sheet: OpenSheet, { switches }: Setup) {
    // Switches that are missing count as on, in line with the tabs themselves.
    const hasCompetencies = switches?.comp_eval !== false
    return view('pmsV3GEScoringView', { sheet, data: this.data.value, hasCompetencies })
  }

  /**
   * The popup starts from the text written so far. Closing it, or returning an empty text, keeps
   * that text.
   */
  private async openCommentBox({ GoalComment: comments }: EvaluatedSheet) {
    const given = await showPopup('pmsV3Comment', {
      source: 'overall_goal_evaluation',
      comments,
      comment: this.comment.values.text,
    })
    if (given?.text) this.comment.set({ text: given.text })
  }

  protected overallComment(sheet: OpenSheet) {
    const data = this.data.value
    if (!data) return nothing
    const { text } = this.comment.values
    const write = { label: t('Overall comment'), onClick: () => this.openCommentBox(data) }
    // The comment still to be sent is listed after the stored ones. It has no date yet, and its
    // author line says that it goes along with the evaluation.
    const own = text
      ? [
          {
            Comments: text,
            CreatedByName: getEmployeeName(),
            CreatedDate: undefined,
            authorLine: t('Sent with your evaluation'),
          },
        ]
      : []
    return section(
      { title: t('Comments'), all: isReadOnly(sheet) ? undefined : write },
      html`<div class="card card-body">${commentList([...data.GoalComment, ...own])}</div>`,
    )
  }
}
