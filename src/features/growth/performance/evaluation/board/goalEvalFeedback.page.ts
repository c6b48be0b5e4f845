import { now } from '#base/clock'
import { today } from '#base/days'
import { oneAtATime } from '#base/oneAtATime'
import { textMessages } from '#base/texts'
import { sessionVars } from '#base/vars'
import { trackView } from '#device/analytics'
import { backButtonHandler } from '#frame/back'
import { unsentIn } from '#frame/entered'
import { confirm, showPopup, tell } from '#frame/popups'
import { html, nothing, state, t } from '#frame/view'
import { type Id, isSameId } from '#server/read'
import { type Attachment, Attachments } from '#ui/attachments'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { HandedPage } from '#ui/handedPage'
import { numeric } from '#ui/numeric'
import { section } from '#ui/section'
import { Fetched } from '#ui/states'
import { comment, commentFault, commentThread } from '../../shared/comments'
import { addCommentGoalEvaluation } from '../../shared/comments.server'
import { type Container, isReadOnly, openedContainer } from '../../shared/container'
import { actualsBefore, evaluatorOf, evaluatorsFeedback } from '../../shared/evaluatorsFeedback'
import { pmsFile, uploadTo } from '../../shared/files'
import { markName } from '../../shared/goalMark'
import { mayChange } from '../../shared/guard'
import { actualLabel, targetText } from '../../shared/measures'
import { getUnitOfMeasurmentConfig } from '../../shared/pms.server'
import { noEntry, ratingChoice } from '../../shared/ratingChoice'
import { actualOf, isAboveBand, ratingFaults, ratingOf, ratingValuesOf } from '../../shared/ratings'
import { authenticateUserForPMS } from '../../shared/request'
import { hasStepComment } from '../../shared/stepComment'
import type { PmsUnit } from '../../shared/units'
import {
  calculateOverallScore,
  deleteDocumentGoalEval,
  evaluateGoalListByEmpId,
  saveGoalEvaluation,
} from './board.server'
import { boardEntry, getRequest, isCommented, offeredUnit } from './entries'
import { detailScores, goalDetails } from './goalDetails'
import { scoreLine } from './scoreLine'

async function loadGoal(container: Container, goalId: Id) {
  const [sheet, units] = await Promise.all([
    evaluateGoalListByEmpId(container),
    getUnitOfMeasurmentConfig(container.APTemplateId),
  ])
  const goal = sheet.Goals.find(({ Id }) => isSameId(Id, goalId))
  if (!goal) return undefined
  const unitName = units.find(({ id }) => id === goal.GoalUOM)?.name
  return {
    container,
    sheet,
    goal,
    entry: boardEntry(goal, container.LevelId),
    unit: offeredUnit(goal, units),
    unitName,
  }
}

type Loaded = NonNullable<Awaited<ReturnType<typeof loadGoal>>>

function actualFault(actual: string, unit: PmsUnit) {
  if (!actual.trim()) return 'Enter the actual.'
  return unit.field === 'number' && !Number(actual) && 'The actual must be above 0.'
}

/** Of all levels, the last one's first. */
const allComments = ({ sheet, goal }: Loaded) =>
  goal.EvaluateGoalTargets.flatMap((entry, index) =>
    entry.GoalComment.map(one => ({
      ...one,
      CreatedByName: one.CreatedByName || (evaluatorOf(sheet, entry, index)?.EvaluatorName ?? ''),
    })),
  ).reverse()

/** One goal of an evaluation, as the board opens it. */
export default class GoalEvalFeedback extends HandedPage<Id> {
  private readonly container = openedContainer(this)
  /** The goal's id. */
  protected readonly given = this.container && sessionVars.selectedPerspectiveOptions?.goalId
  protected get list() {
    return this.container ? 'pmsGoalEvaluationLayout' : 'pmsMainGoalsList'
  }
  @state() private showsFeedback = false

  private loaded = new Fetched(this, () => loadGoal(this.container!, this.handed), { isAddedTo: true })
  /** The answer with which the form has started. */
  private started?: Loaded
  private form = new Form(
    this,
    { actual: '', rating: '', band: '', comment: '' },
    values => {
      const loaded = this.loaded.value!
      return {
        actual: loaded.unit && actualFault(values.actual, loaded.unit),
        ...ratingFaults(loaded.sheet, values, true),
        // Not each server tells of a goal's comments: what is rated already is corrected without another.
        comment:
          (values.comment || !ratingOf(loaded.entry, loaded.sheet)) &&
          this.asksComment(loaded) &&
          commentFault(values.comment),
      }
    },
    { keepAs: () => markName(this.container, this.given) },
  )
  private document = new Attachments(this, uploadTo('GOAL'), {
    label: t('Attach a document'),
    mayRemove: file => this.deleteDocument(file),
  })
  private score = new Fetched(this, async () => {
    const { value } = this.loaded
    if (value && !isAboveBand(value.sheet, this.form.values))
      return calculateOverallScore(this.request(value))
  })

  override init() {
    trackView('PMS')
  }

  protected override willUpdate() {
    const { value } = this.loaded
    if (value === this.started) return
    // Comments come anew under what is being entered.
    const isAtWork = !!this.started && unsentIn([this]).length > 0
    this.started = value
    if (value && !isAtWork) this.start(value)
  }

  private start({ sheet, goal, entry, unit }: Loaded) {
    const stored = goal.GoalDocument?.FileName
    this.form.reset({
      actual: String((unit && actualOf(entry, unit)) ?? ''),
      ...ratingValuesOf(entry, sheet),
    })
    this.document.set(stored ? [pmsFile('GOAL', stored)] : [])
    this.score.load()
  }

  private request({ sheet, container, goal, unit }: Loaded) {
    return getRequest(sheet, container, {
      goal,
      unit,
      ...this.form.values,
      document: this.document.data.at(0),
    })
  }

  private async deleteDocument(file: Attachment<string>) {
    const { goal } = this.loaded.value!
    if (file.data !== goal.GoalDocument?.FileName) return true
    const question = {
      title: t(textMessages.messageTitle.ohSnapTitle),
      message: t('Are you sure you want to delete?'),
    }
    if (!mayChange('evaluation') || !(await confirm(question))) return false
    await deleteDocumentGoalEval(goal.Id)
    goal.GoalDocument = undefined
    tell('Document Deleted Successfully', 'Success')
    return true
  }

  /** Without a comment of this level the sheet can't be finalized. */
  private asksComment({ sheet, goal, container }: Loaded): boolean {
    const isDone = isCommented(sheet, goal, container.LevelId, hasStepComment(container))
    return !isDone || !!this.form.values.comment
  }

  private commented({ container, goal, entry }: Loaded) {
    return {
      goalId: goal.Id,
      levelId: container.LevelId,
      frequencyCodeId: container.FrequencyCodeId,
      goalStatus: goal.GoalStatus,
      goalContainerId: goal.APGoalContainerId ?? container.GoalContainerId,
      apTemplateId: goal.APTemplateId ?? container.APTemplateId,
      employeeId: entry?.RespondentId ?? container.RespondentId,
      earlier: async () => (await loadGoal(container, goal.Id))?.entry?.GoalComment ?? [],
    }
  }

  private markCommented({ goal }: Loaded) {
    sessionVars.commentedGoals ??= new Set()
    sessionVars.commentedGoals.add(goal.Id)
  }

  private async openCommentBox(loaded: Loaded) {
    const Comments = await showPopup('pmsComment', { source: 'goal_evaluation', ...this.commented(loaded) })
    if (!Comments) return
    const { UserFullName } = await authenticateUserForPMS()
    const added = comment({ Comments, CreatedByName: UserFullName, CreatedDate: now() })
    const { entry } = loaded
    if (entry) entry.GoalComment = [...entry.GoalComment, added]
    this.markCommented(loaded)
    this.requestUpdate()
  }

  private save = oneAtATime(async () => {
    const loaded = this.loaded.value
    if (!loaded || !mayChange('evaluation')) return
    await this.form.send(async values => {
      const saved = await saveGoalEvaluation(this.request(loaded), loaded.goal.Id)
      if (values.comment) {
        await addCommentGoalEvaluation(this.commented(loaded), values.comment)
        this.markCommented(loaded)
      }
      return saved
    })
    await tell('Data Saved Successfully', 'Success')
    if (!this.signal.aborted) backButtonHandler()
  })

  private toggleFeedback = () => {
    this.showsFeedback = !this.showsFeedback
  }

  override render() {
    const isOpen = !isReadOnly(this.container!) && !!this.loaded.value?.entry
    return html`
      <main class="app-main">
        ${this.loaded.show(
          loaded =>
            html`${this.goal(loaded)} ${this.evaluation(loaded, isOpen)} ${this.comments(loaded, isOpen)} ${detailScores(loaded.sheet)}`,
          { empty: { title: t('This goal is no longer on the sheet') } },
        )}
      </main>
      ${isOpen ? html`<section class="app-actions"><button class="btn btn-primary w-100" @click=${this.save}>${t('Save')}</button></section>` : nothing}`
  }

  private goal({ sheet, goal, unit, unitName }: Loaded) {
    return html`<section class="card card-body gap-3 ${unit ? 'pb-1' : ''}">
      <h2 class="h1">${goal.GoalName || t('Goal')}</h2>
      ${this.showsFeedback && unit ? evaluatorsFeedback(sheet, goal.EvaluateGoalTargets, unit) : goalDetails(goal, unit, unitName)}
      ${
        unit
          ? html`<button class="btn btn-link btn-sm px-0 me-auto" @click=${this.toggleFeedback}>
              ${this.showsFeedback ? t('Hide Feedback') : t('Show Feedback')}
            </button>`
          : nothing
      }
    </section>`
  }

  private evaluation(loaded: Loaded, isOpen: boolean) {
    const { sheet, unit, entry } = loaded
    return section(
      { title: t('Evaluation') },
      html`<div class="card card-body form">
        <fieldset class="form" ?disabled=${!isOpen}>
          ${ratingChoice(sheet, this.form.bind('rating', this.score.load), this.form.bind('band'))}
          ${unit ? this.actual(loaded, unit) : nothing}
          ${isOpen && this.asksComment(loaded) ? field({ label: t('Your comment'), type: 'textarea', ...this.form.bind('comment') }) : nothing}
        </fieldset>
        ${entry || isReadOnly(this.container!) ? nothing : noEntry()}
        ${scoreLine(this.score)} ${this.document.show({ isReadOnly: !isOpen })}
      </div>`,
    )
  }

  private actual({ sheet, goal, container }: Loaded, unit: PmsUnit) {
    const kinds = {
      date: { type: 'date', max: `${Number(today().slice(0, 4)) + 10}-12-31` },
      number: { inputMode: 'decimal', typing: numeric() },
      text: { type: 'textarea', maxLength: 1000 },
    } as const
    return field({
      label: actualLabel(unit, targetText(goal, unit)),
      note: actualsBefore(sheet, goal.EvaluateGoalTargets, unit, container.LevelId),
      ...kinds[unit.field],
      ...this.form.bind('actual'),
    })
  }

  private comments(loaded: Loaded, isOpen: boolean) {
    const comments = allComments(loaded)
    return section(
      {
        title: t('Comments'),
        all: isOpen ? { label: t('Add comment'), onClick: () => this.openCommentBox(loaded) } : undefined,
      },
      html`<div class="card card-body">${comments.length ? commentThread(comments) : html`<small>${t('No Comments to display')}</small>`}</div>`,
    )
  }
}
