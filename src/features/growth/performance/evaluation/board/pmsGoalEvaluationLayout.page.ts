import { oneAtATime } from '#base/oneAtATime'
import { textMessages } from '#base/texts'
import { sessionVars } from '#base/vars'
import { trackView } from '#device/analytics'
import { backButtonHandler } from '#frame/back'
import { navigate } from '#frame/pages'
import { alert, confirm, showPopup } from '#frame/popups'
import { html, nothing, t } from '#frame/view'
import { HandedPage } from '#ui/handedPage'
import { avatar } from '#ui/person'
import { section } from '#ui/section'
import { beside, emptyState, Fetched, failedLine } from '#ui/states'
import { type Container, isReadOnly, openedContainer } from '../../shared/container'
import { evaluatedBadge, weightText } from '../../shared/goalFacts'
import { questionOf, unsavedMark } from '../../shared/goalMark'
import { gradeWeights } from '../../shared/grades'
import { mayChange } from '../../shared/guard'
import { faceOfNumber } from '../../shared/people'
import { getUnitOfMeasurmentConfig } from '../../shared/pms.server'
import { sheetHeading } from '../../shared/sheetHeading'
import { stepComment } from '../../shared/stepComment'
import { inLines } from '../../shared/stillOpen'
import { AssessmentBeside } from '../assessmentBeside'
import { agileStep } from '../panels/agileStep'
import { getEvaluationGoalsData } from '../panels/evaluation.server'
import { PeersInvited } from '../panels/peersInvited'
import { unratedValues } from '../panels/scores'
import {
  type BoardGoal,
  type BoardSheet,
  calculateOverallScore,
  evaluateGoalListByEmpId,
  finalizeApproveGoal,
} from './board.server'
import { boardGap, boardGaps, getRequest } from './entries'
import { scoreLine } from './scoreLine'

function showGoalDetails({ Id }: BoardGoal) {
  sessionVars.selectedPerspectiveOptions = { goalId: Id }
  navigate('goalEvalSaveFeedback')
}

/** The evaluation of a sheet's goals, as the board opens it. */
export default class GoalEvaluation extends HandedPage<Container> {
  protected readonly given = openedContainer(this)
  protected readonly list = 'pmsMainGoalsList'
  /** Goes with the finalizing. */
  private comment = stepComment(this, this.given)

  private sheet: Fetched<BoardSheet> = new Fetched(this, () => evaluateGoalListByEmpId(this.handed), {
    onAnswer: () => this.score.load(),
  })
  private units = new Fetched(this, () => getUnitOfMeasurmentConfig(this.handed.APTemplateId))
  private score = new Fetched(this, async () => {
    const sheet = this.sheet.value
    return sheet?.Goals.length ? calculateOverallScore(getRequest(sheet, this.handed)) : undefined
  })
  /** What the employee's grade counts beside the goals. */
  private values = new Fetched(this, async () => {
    const evaluation = await getEvaluationGoalsData(this.handed)
    const weight = gradeWeights(evaluation.grade).agile
    return weight && evaluation.lstAgile.length ? { evaluation, weight } : undefined
  })
  private assessment = new AssessmentBeside(this, this.given, 'board')
  private peers = new PeersInvited(this, this.given, () => this.values.value?.evaluation.grade)

  override init() {
    trackView('PMS')
  }

  private openCommentDialog = async () => {
    const comment = await showPopup('pmsComment', {
      source: 'overall_goal_evaluation',
      comments: this.sheet.value?.GoalComment ?? [],
      comment: this.comment.values.text,
    })
    if (comment) this.comment.set({ text: comment })
  }

  private finalizeEvent = oneAtATime(async () => {
    const container = this.handed
    const sheet = this.sheet.value
    if (!sheet || !mayChange('evaluation')) return
    const goals = sheet.Goals.map(({ Id, GoalName }) => ({ id: Id, name: GoalName }))
    const gap = inLines(
      ...boardGaps(sheet, this.units.value ?? [], container.LevelId, this.comment.values.text),
      unsavedMark(container, goals),
      ...(this.values.value ? unratedValues(this.values.value.evaluation, container.LevelId) : []),
    )
    if (gap) return alert({ title: t(textMessages.messageTitle.ohSnapTitle), message: gap })
    const question = {
      title: t('Finalize the evaluation?'),
      // They may count for the score, and can't be rated afterwards.
      message: this.values.error ? t('The agile values did not load') : this.peers.loss,
      btnText: t('Finalize'),
    }
    if (!(await confirm(questionOf(container, question)))) return
    await this.comment.send(({ text }) => finalizeApproveGoal(container, text))
    container.Status = 3
    await this.assessment.leave('Data Saved Successfully', this.list)
  })

  override render() {
    const container = this.handed
    const hasGoals = !!this.sheet.value?.Goals.length
    const comment = html`<button class="btn btn-link btn-sm px-3 me-auto" ?disabled=${!hasGoals} @click=${this.openCommentDialog}>
      <i class="bi bi-chat-left-text"></i>${t('Overall comment')}
    </button>`
    return html`
      <main class="app-main">${sheetHeading(container, comment)} ${this.sheet.show(sheet => this.content(sheet, container))}</main>
      ${
        hasGoals && !isReadOnly(container)
          ? html`<section class="app-actions d-flex gap-2">
              <button class="btn btn-light flex-fill px-2" @click=${backButtonHandler}>${t('Cancel')}</button>
              <button class="btn btn-light flex-fill px-2" disabled>${t('Save draft')}</button>
              <button class="btn btn-primary flex-fill px-2" ?disabled=${!this.units.value || this.values.isLoading} @click=${this.finalizeEvent}>${t('Finalize')}</button>
            </section>`
          : nothing
      }`
  }

  private content(sheet: BoardSheet, container: Container) {
    if (!sheet.Goals.length) return emptyState({ title: t('This sheet has no goals') })
    const overall = this.comment.values.text
    return html`
      <div class="stack">
        ${scoreLine(this.score)} ${failedLine(this.units, t('The units did not load'))}
        ${overall ? html`<p class="box py-2"><span><small>${t('Overall comment')}</small>${overall}</span></p>` : nothing}
      </div>
      ${section({ title: t('Goals') }, html`<div class="list-group">${sheet.Goals.map(goal => this.row(sheet, goal, container))}</div>`)}
      ${this.agile(container)} ${this.assessment.hint()}
      ${this.peers.isMissing ? section({ title: t("Peers' feedback") }, html`<div class="card card-body gap-2">${this.peers.invitation()}</div>`) : nothing}
      ${sheet.EvaluatorRatingList.length ? this.approvers(sheet) : nothing}`
  }

  private agile(container: Container) {
    return beside(
      this.values,
      ({ evaluation, weight }) =>
        section(
          { title: `${t('Agile')} (${weight}%)` },
          agileStep(evaluation, container, () => this.requestUpdate()),
        ),
      t('The agile values did not load'),
    )
  }

  private row(sheet: BoardSheet, goal: BoardGoal, container: Container) {
    const units = this.units.value
    const status =
      units &&
      evaluatedBadge(!boardGap(sheet, goal, units, container.LevelId, this.comment.values.text), container)
    return html`<button class="list-group-item list-group-item-action" @click=${() => showGoalDetails(goal)}>
      <span><b>${goal.GoalName || t('Goal')}</b><small>${`${t('Weightage')} ${weightText(goal.GoalWeightage)}`}</small></span>
      ${status}<i class="bi bi-chevron-right"></i>
    </button>`
  }

  private approvers({ EvaluatorRatingList }: BoardSheet) {
    return section(
      { title: t('Evaluators') },
      html`<div class="list-group">
        ${EvaluatorRatingList.map(
          ({ EvaluatorId, EvaluatorName, ActorModel }) => html`<div class="list-group-item">
            ${avatar(EvaluatorName || ActorModel.Description, faceOfNumber(EvaluatorId))}<span><b>${EvaluatorName}</b><small>${ActorModel.Description}</small></span>
          </div>`,
        )}
      </div>`,
    )
  }
}
