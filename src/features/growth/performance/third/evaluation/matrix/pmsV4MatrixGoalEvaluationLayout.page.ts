/*
 * Shows a matrix sheet under evaluation: its goals by perspective with a line for each manager's
 * part, and the scores by manager. It fills in the steps of ConfiguredFrame, which supplies the
 * sheet, its settings and the actors. Marks aren't entered here: a tap on a goal opens
 * pmsV4MatrixGoalListLayout. For the final submit, passesChecks looks for open goals and
 * competencies, and submitFinalEvaluation sends the overall comment ahead of the submit itself.
 */
import { html, nothing, t } from '#frame/view'
import type { Id } from '#server/read'
import { avatar } from '#ui/person'
import { section } from '#ui/section'
import { Fetched, failedLine } from '#ui/states'
import { table } from '#ui/table'
import { isReadOnly } from '../../../shared/container'
import { weightText } from '../../../shared/goalFacts'
import { isMarkUnsaved, toEvaluate } from '../../../shared/goalMark'
import { faceOfNumber } from '../../../shared/people'
import { inLines, stillOpen } from '../../../shared/stillOpen'
import { OverallComments } from '../../comments/overallComments'
import { getMatrixGoals, type MatrixGoal } from '../../matrix/matrix.server'
import type { OpenSheet } from '../../openSheet'
import { openGoal } from '../chosenGoal'
import { getCompetencyDetails } from '../competencies/competencies.server'
import { ConfiguredFrame, type ConfiguredSheet, holdsAny } from '../configuredFrame'
import { getPotentialData } from '../development/development.server'
import { goalLink, noGoals } from '../goalHead'
import { commentGap, competencyGap, isEvaluated } from './finalChecks'
import { getMatrixScoreDetials, submitFinalEvaluation } from './matrixEvaluation.server'
import { partComments } from './partComments'
import { ownPartsFirst } from './parts'

export default class MatrixEvaluation extends ConfiguredFrame {
  protected readonly variant = 'matrix'

  private perspectives = new Fetched(this, this.ofSheet(getMatrixGoals))
  private managerScores = new Fetched(this, this.ofSheet(getMatrixScoreDetials))
  private comments = new OverallComments(this, this.given, this.comment)

  /**
   * passesChecks takes the perspectives as loaded, and a goal can't be judged without knowing the
   * actor. A failed or running load therefore counts as not ready, even if an older value is still
   * there.
   */
  protected get isReady() {
    const { value, error, isLoading } = this.perspectives
    return !!value && !error && !isLoading && !!this.actors.value
  }

  protected showsScores() {
    return true
  }

  /**
   * The potential data is asked for alongside the base's own requests, so neither waits for the
   * other. Its answer is spread last and wins over a potential the base may have given.
   */
  protected override async filledTabs(sheet: OpenSheet) {
    const [others, potential] = await Promise.all([
      super.filledTabs(sheet),
      holdsAny(getPotentialData(sheet, sheet.LevelId)),
    ])
    return { ...others, potential }
  }

  /**
   * The scores by manager are a request of their own and would go stale if only the base's score
   * were loaded again.
   */
  protected override refreshScore() {
    super.refreshScore()
    this.managerScores.load()
  }

  /**
   * Checks goals and competencies together, so that one message names whatever is open in both.
   */
  protected async passesChecks(sheet: OpenSheet, { switches, settings, userId }: ConfiguredSheet) {
    const evaluator = { userId, level: sheet.LevelId }
    // Only a switch that is set to false leaves its part out; a missing one counts as on. The same
    // holds for the competencies.
    const goals = switches?.goals === false ? [] : this.perspectives.value!.flatMap(one => one.matrixGoals)
    const competencies = switches?.comp_eval === false ? [] : await getCompetencyDetails(sheet)
    // A goal with a saved mark is still open while it has unsaved changes.
    const isDone = (goal: MatrixGoal) =>
      isEvaluated(goal, evaluator, this.currentActor?.actorCode) && !isMarkUnsaved(sheet, goal.goalId)
    // A goal is named once at most: comments are only looked for where the marks are done.
    const ofGoals = inLines(
      stillOpen(
        toEvaluate,
        goals.filter(goal => !isDone(goal)).map(({ goalName }) => goalName),
      ),
      commentGap(goals.filter(isDone), evaluator),
    )
    const ofCompetencies = competencyGap(competencies, sheet.LevelId, settings)
    // If both have something open, the goals' tab is named. The competencies' tab is named only
    // once the goals are complete.
    return this.hasNo(inLines(ofGoals, ofCompetencies), ofGoals ? 'goals' : 'comp_eval')
  }

  /**
   * The submit is handed over as a function, because it may run only after the overall comment has
   * arrived.
   */
  protected submitFinalEvaluation(sheet: OpenSheet) {
    return this.comments.sendAfter(() => submitFinalEvaluation(sheet))
  }

  private goalCard(sheet: OpenSheet, userId: Id, goal: MatrixGoal) {
    const evaluator = { userId, level: sheet.LevelId }
    // While the sheet can be edited, the card needs the comments as well as the marks to count as
    // evaluated, in line with passesChecks. On a read-only sheet nobody can add a comment any
    // more, so the marks alone decide.
    const head = {
      name: goal.goalName,
      weightage: goal.weightage,
      isEvaluated:
        isEvaluated(goal, evaluator, this.currentActor?.actorCode) &&
        (isReadOnly(sheet) || !commentGap([goal], evaluator)),
    }
    // The parts of the evaluator lead the list. A change in a part's comments loads the
    // perspectives again, which brings both the count and the evaluated mark up to date.
    return html`<article class="list-group" aria-label=${goal.goalName}>
      ${goalLink(head, () => openGoal(goal.goalId, 'pmsV4MatrixGoalListLayout'))}
      ${ownPartsFirst(goal, evaluator).map(
        part => html`<div class="list-group-item">
          ${avatar(part.manager.employeeName, faceOfNumber(part.manager.employeeId), 'sm')}
          <span>${part.manager.employeeName}<small>${weightText(part.weightage)}</small></span>
          ${partComments({ sheet, evaluator, onChanged: this.perspectives.load }, goal, part)}
        </div>`,
      )}
    </article>`
  }

  /**
   * Perspectives without goals get no heading, and if none has any, noGoals takes the place of the
   * sections.
   */
  protected goalsTab(sheet: OpenSheet, { userId }: ConfiguredSheet) {
    return this.perspectives.show(perspectives => {
      const sections = perspectives
        .filter(({ matrixGoals }) => matrixGoals.length)
        .map(({ perspectiveName, matrixGoals }) =>
          section(
            { title: perspectiveName },
            html`<div class="stack">${matrixGoals.map(goal => this.goalCard(sheet, userId, goal))}</div>`,
          ),
        )
      return sections.length ? html`${sections}` : noGoals()
    })
  }

  /**
   * A failed load shows its line in this section alone, and without rows the section is left out.
   * A missing score shows as a dash, but a score of 0 stays 0.
   */
  private scoresByManager() {
    const { value: rows, error } = this.managerScores
    if (error) return failedLine(this.managerScores, t('The score did not load'))
    if (!rows?.length) return nothing
    const title = t('Scores by manager')
    return section(
      { title },
      html`<div class="card card-body py-1">
        ${table({
          label: title,
          rows,
          columns: [
            { label: t('Manager'), cell: row => row.managerName },
            { label: t('Weightage'), cell: row => weightText(row.weightage), isNumber: true },
            { label: t('Score'), cell: row => row.score ?? '–', isNumber: true },
          ],
        })}
      </div>`,
    )
  }

  protected override scoringTab(sheet: OpenSheet, setup: ConfiguredSheet) {
    return html`${super.scoringTab(sheet, setup)} ${this.scoresByManager()}`
  }

  protected overallComment() {
    return this.comments.show()
  }
}
