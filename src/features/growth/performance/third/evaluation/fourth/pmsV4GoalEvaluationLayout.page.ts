import { formatDate } from '#base/dates'
import { view } from '#frame/slot'
import { html, nothing, t } from '#frame/view'
import { isSameId } from '#server/read'
import { clockText } from '#ui/dayName'
import { field } from '#ui/field'
import { Following } from '#ui/following'
import { section } from '#ui/section'
import { Fetched, failedLine } from '#ui/states'
import { isReadOnly } from '../../../shared/container'
import { isMarkUnsaved } from '../../../shared/goalMark'
import { authenticateUserForPMS } from '../../../shared/request'
import { commentList } from '../../comments/commentList'
import type { OpenSheet } from '../../openSheet'
import { ConfiguredFrame, type ConfiguredSheet } from '../configuredFrame'
import { getEmpPotentialLevelId } from '../development/development.server'
import { noGoals } from '../goalHead'
import {
  type FourthComment,
  type FourthGoal,
  getGoalEvaluationDetails,
  submitFinalEvaluation,
} from './fourth.server'
import { calculateCommentWords, firstOpenGoal } from './levels'
import { checkQuestionerFeedBackFilledOrNot } from './questionnaireGate'

/** 05 Mar 2024 3:07 PM */
const dateOfComment = (time: number | undefined) =>
  time
    ? `${formatDate(new Date(time), { day: '2-digit', month: 'short', year: 'numeric' })} ${clockText(time).toUpperCase()}`
    : ''

const earlierComments = (comments: FourthComment[]) =>
  commentList(
    comments.map(({ comment, createdByName, createdDate, frequencyCode }) => ({
      Comments: comment,
      CreatedByName: createdByName,
      CreatedDate: createdDate,
      authorLine: `- ${[createdByName, dateOfComment(createdDate), frequencyCode].filter(Boolean).join(' | ')}`,
    })),
  )

export default class FourthEvaluation extends ConfiguredFrame {
  protected readonly variant = 'fourth'

  private details = new Fetched(this, this.ofSheet(getGoalEvaluationDetails))

  private potentialLevel = new Following(
    this,
    // However far they are: the tab stays while a colleague does their part.
    () => this.actors.value?.map(({ employeeId, actorId }) => ({ employeeId, actorId })),
    async actors => {
      const { EmployeeId } = await authenticateUserForPMS()
      const actor = actors.find(({ employeeId }) => isSameId(employeeId, EmployeeId))
      return getEmpPotentialLevelId(this.handed, actor?.actorId ?? 0)
    },
  )

  protected override get potentialLevelId() {
    return this.potentialLevel.value
  }

  protected get isReady() {
    return !!this.details.value && !!this.actors.value
  }

  protected showsScores({ settings }: ConfiguredSheet) {
    return !!settings?.isGoalScoreVisible && !settings.isRatingDisabled
  }

  protected async passesChecks(sheet: OpenSheet, { switches, settings, userId }: ConfiguredSheet) {
    const isUnsaved = ({ id }: FourthGoal) => isMarkUnsaved(sheet, id)
    const open =
      switches?.goals !== false && firstOpenGoal(this.details.value!, sheet.LevelId, settings, isUnsaved)
    if (open) return this.hasNo(`${t('Please save your evaluation of this goal first:')} ${open.goalName}`)
    const answersQuestions = ['s', 'm'].includes(this.currentActor?.actorCode ?? '')
    return !answersQuestions || checkQuestionerFeedBackFilledOrNot(sheet, userId, this.signal)
  }

  protected submitFinalEvaluation(sheet: OpenSheet) {
    return this.comment.send(({ text }) => submitFinalEvaluation(sheet, text))
  }

  protected override summary(sheet: OpenSheet, setup: ConfiguredSheet) {
    return html`${super.summary(sheet, setup)} ${failedLine(this.potentialLevel, t('The potential did not load'))}`
  }

  protected goalsTab(sheet: OpenSheet, config: ConfiguredSheet) {
    const onSaved = () => this.refreshScore()
    return this.details.show(({ perspectives }) => {
      const cards = perspectives
        .filter(({ goals }) => goals.length)
        .map(({ perspectiveName, goals }) =>
          section(
            { title: perspectiveName },
            html`<div class="stack">${goals.map(goal => view('pmsv3GEGoalListItemView', { sheet, config, goal, onSaved }))}</div>`,
          ),
        )
      return cards.length ? html`${cards}` : noGoals()
    })
  }

  protected overallComment(sheet: OpenSheet) {
    const earlier = this.details.value?.goalComments ?? []
    if (isReadOnly(sheet) && !earlier.length) return nothing
    const box = field({
      label: t('Overall comment'),
      type: 'textarea',
      note: `${t('Characters left:')} ${calculateCommentWords(this.comment.values.text)}`,
      ...this.comment.bind('text'),
    })
    return section(
      { title: t('Comments') },
      html`<div class="card card-body form">${earlierComments(earlier)} ${isReadOnly(sheet) ? nothing : box}</div>`,
    )
  }
}
