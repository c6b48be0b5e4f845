/*
 * Shows the goals of a sheet for rating and decides whether the evaluation is complete enough to
 * submit. The answer of the server lands in `details`, and its goal objects go to the cards, which
 * write what they save into the same objects; that is how the final checks see new marks without
 * another request. On submit, `passesChecks` looks at the goals, then the questionnaire, then the
 * competencies, and stops at the first that fails. `submitFinalEvaluation` then sends the overall
 * comment along with the request.
 */
import { formatDate } from '#base/dates'
import { joinNames } from '#base/lines'
import { textMessages } from '#base/texts'
import { alert } from '#frame/popups'
import { view } from '#frame/slot'
import { html, nothing, t } from '#frame/view'
import { isSameId } from '#server/read'
import { clockText } from '#ui/dayName'
import { field } from '#ui/field'
import { Following } from '#ui/following'
import { section } from '#ui/section'
import { Fetched, failedLine } from '#ui/states'
import { isReadOnly } from '../../../shared/container'
import { isMarkUnsaved, toEvaluate } from '../../../shared/goalMark'
import { authenticateUserForPMS } from '../../../shared/request'
import { stillOpen } from '../../../shared/stillOpen'
import { commentList } from '../../comments/commentList'
import type { OpenSheet } from '../../openSheet'
import { competenciesOf, getCompetencyDetails, unratedAt } from '../competencies/competencies.server'
import { ConfiguredFrame, type ConfiguredSheet } from '../configuredFrame'
import { getEmpPotentialLevelId } from '../development/development.server'
import { noGoals } from '../goalHead'
import {
  type FourthComment,
  type FourthGoal,
  getGoalEvaluationDetails,
  submitFinalEvaluation,
} from './fourth.server'
import { calculateCommentWords, openGoals } from './levels'
import { checkQuestionerFeedBackFilledOrNot } from './questionnaireGate'

/** 05 Mar 2024 3:07 PM */
const dateOfComment = (time: number | undefined) =>
  time
    ? `${formatDate(new Date(time), { day: '2-digit', month: 'short', year: 'numeric' })} ${clockText(time).toUpperCase()}`
    : ''

/**
 * An empty part is dropped together with its separator: a comment without a date reads “- name |
 * code”, not “- name |  | code”.
 */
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

  /**
   * Finds the level at which this user rates the potential, by looking the user up among the
   * actors of the sheet. Only the two ids are handed on, so the other fields of an actor play no
   * part in what is followed.
   */
  private potentialLevel = new Following(
    this,
    // However far they are: the tab stays while a colleague does their part.
    () => this.actors.value?.map(({ employeeId, actorId }) => ({ employeeId, actorId })),
    async actors => {
      const { EmployeeId } = await authenticateUserForPMS()
      const actor = actors.find(({ employeeId }) => isSameId(employeeId, EmployeeId))
      // A user who is not among the actors asks with actor id 0.
      return getEmpPotentialLevelId(this.handed, actor?.actorId ?? 0)
    },
  )

  /**
   * While this is undefined, as it is before the answer has come, the frame offers no potential
   * tab unless the template's switches turn it on.
   */
  protected override get potentialLevelId() {
    return this.potentialLevel.value
  }

  /**
   * Keeps Submit disabled until both have come: `passesChecks` reads `details.value` without
   * testing for undefined.
   */
  protected get isReady() {
    return !!this.details.value && !!this.actors.value
  }

  protected showsScores({ settings }: ConfiguredSheet) {
    return !!settings?.isGoalScoreVisible && !settings.isRatingDisabled
  }

  /** What nobody has rated earns nothing, and can't be rated once the evaluation is submitted. */
  private async mayLeaveUnrated(sheet: OpenSheet, config: ConfiguredSheet) {
    const { switches, settings, evalConfigTab, scaleMaster } = config
    // Leaves before the request: with the tab switched off or its ratings disabled, there is
    // nothing that the user could make up for.
    if (switches?.comp_eval === false || settings?.isRatingDisabledForCompetency) return true
    const groups = await getCompetencyDetails(sheet)
    const open = unratedAt(sheet.LevelId, groups)
    // Nothing unrated gives true. With gaps on a page that was left in the meantime it gives
    // false, so neither an alert nor a submit follows.
    if (!open.length || this.signal.aborted) return !open.length
    // A falsy value, such as a weight of 0, leaves the sentence about the score out of the alert.
    const weight = evalConfigTab?.isCompetency !== false && scaleMaster?.competencyWeightage
    const answer = await alert({
      title: t(textMessages.messageTitle.alert),
      message: joinNames(
        t('{count} of {total} competencies are not rated.', {
          count: open.length,
          total: competenciesOf(groups).length,
        }),
        weight && t('Competencies count for {weight}% of the score; one left out counts as 0.', { weight }),
      ),
      btnText: t('Rate them'),
      secondBtnTxt: t('Leave out'),
    })
    if (answer === 'main') this.selectTabView(sheet, 'comp_eval')
    // Only “Leave out” lets the submission go on. “Rate them” leads to the competencies tab and
    // stops it, as does any other way out of the alert.
    return answer === 'second'
  }

  protected async passesChecks(sheet: OpenSheet, config: ConfiguredSheet) {
    const { switches, settings, userId } = config
    // A goal with a complete saved mark still counts as open while its card holds newer, unsaved
    // input; without this the older mark would be submitted unnoticed.
    const isUnsaved = ({ id }: FourthGoal) => isMarkUnsaved(sheet, id)
    const open =
      switches?.goals === false ? [] : openGoals(this.details.value!, sheet.LevelId, settings, isUnsaved)
    const names = open.map(({ goalName }) => goalName)
    // `hasNo` gives true when there is no gap. Otherwise it shows the gap, switches to the goals
    // tab and gives false.
    if (!(await this.hasNo(stillOpen(toEvaluate, names)))) return false
    // Actors with another code, or a page without a current actor, skip the questionnaire.
    const answersQuestions = ['s', 'm'].includes(this.currentActor?.actorCode ?? '')
    if (answersQuestions && !(await checkQuestionerFeedBackFilledOrNot(sheet, userId, this.signal)))
      return false
    // Stands last because its gaps are the only ones here that the user may accept, which is worth
    // asking only once the rest is complete.
    return this.mayLeaveUnrated(sheet, config)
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
      // Perspectives without goals get no empty section; if none is left, the sheet is shown as
      // having no goals.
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

  /**
   * A submitted sheet without earlier comments gets no section at all. An open one shows the box
   * even before the details have come, as `earlier` is then an empty list.
   */
  protected overallComment(sheet: OpenSheet) {
    const earlier = this.details.value?.goalComments ?? []
    if (isReadOnly(sheet) && !earlier.length) return nothing
    // The note counts down from 3000 without spaces: “Good work” has 8 other characters and leaves
    // 2992.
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
