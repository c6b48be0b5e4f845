/*
 * Shows one goal of an evaluation with its facts, tasks and comments, and lets the employee or
 * manager enter the share of the target that was reached. The goal comes from the session
 * variables set when its card was opened, and is then looked up in a freshly fetched sheet. That
 * answer fills the form with the score already given or the progress of the tasks. Evaluating
 * stores a waiting comment first, then the shares, and goes back to the page before.
 */
import { joinNames } from '#base/lines'
import { oneAtATime } from '#base/oneAtATime'
import { sessionVars } from '#base/vars'
import { backButtonHandler } from '#frame/back'
import { alert, tell } from '#frame/popups'
import { html, nothing, t } from '#frame/view'
import { isSameId, number } from '#server/read'
import { momentName } from '#ui/dayName'
import { facts } from '#ui/facts'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { HandedPage } from '#ui/handedPage'
import { numeric } from '#ui/numeric'
import { section } from '#ui/section'
import { Fetched } from '#ui/states'
import { commentThread, type GoalComment } from '../../shared/comments'
import { type Container, containerTypes, isReadOnly, openedContainer } from '../../shared/container'
import { goalFacts } from '../../shared/goalFacts'
import { achievementName, commentName } from '../../shared/goalMark'
import { mayChange } from '../../shared/guard'
import { goalsOf, isStretch } from '../../shared/sheet'
import { inLines } from '../../shared/stillOpen'
import { twoDecimals } from '../../shared/twoDecimals'
import { tasksOfGoal } from '../../tasks/tasksOfGoal'
import { CommentBox } from './commentBox'
import { addCommentInGoal, type Commented, getComments } from './comments.server'
import { evaluateGoal, evaluationOfNow, type PanelEvaluatedGoal } from './evaluation.server'
import { givenScores } from './goalsStep'
import { achievementOf, earned, levels, mean, mostScore, scorerOf } from './scores'

function authorLine({ CreatedByName, CreatedDate }: GoalComment) {
  return `- ${CreatedByName}${CreatedDate ? ` (${momentName(CreatedDate)})` : ''}`
}

/** What follows from the share, as it is typed. */
function earnings(share: string, most: number) {
  // An empty or unreadable share, or one above mostScore, gets the general sentence in place of a
  // computed score.
  const percent = number(share)
  const isShare = percent !== undefined && percent <= mostScore
  return isShare
    ? t('100 is the whole target: {share} earns {score} of {most}.', {
        share: percent,
        score: earned(percent, most),
        most: twoDecimals(most),
      })
    : t('100 is the whole target, and earns {most}.', { most: twoDecimals(most) })
}

/** What the level has given; at first, the mean of the goal's tasks. All that a stretch goal earns is stretch score. */
function startValues(goal: PanelEvaluatedGoal, { container: { LevelId }, isStretch }: Commented) {
  const { lstEvaluationDetails, TaskList, GoalWeightage, StretchWeightage } = goal
  // The entries stand in order of level: level 1 reads index 0, the employee's, and level 2 reads
  // index 1, the manager's. A level that has given nothing finds undefined.
  const given = lstEvaluationDetails.at(LevelId - 1)
  // Without a weightage no percentage can be worked back from a score, so the tasks are used then
  // too. Tasks at 50 and 100 percent start the field at 75; with no tasks it starts empty, as a
  // mean of nothing has no value.
  if (!given || !GoalWeightage)
    return {
      achievement: TaskList.length
        ? String(twoDecimals(mean(TaskList.map(task => task.PercentageCompletion))))
        : '',
      stretch: '',
    }
  // The server keeps scores while the form takes percentages, so achievementOf converts them back.
  // For a stretch goal the stretch score is measured against GoalWeightage, since that is its main
  // field; the separate stretch field needs a StretchWeightage of its own.
  const { Score, StretchScore } = given
  return {
    achievement: String(achievementOf(isStretch ? StretchScore : Score, GoalWeightage)),
    stretch: StretchWeightage && StretchScore ? String(achievementOf(StretchScore, StretchWeightage)) : '',
  }
}

const isEvaluated = ({ Type }: Container) => Type === containerTypes.evaluation

/**
 * Gives undefined without an opened container, for a container that isn't an evaluation, or when
 * no goal was chosen. A choice without a model counts as an ordinary goal.
 */
function chosenGoal(container?: Container): Commented | undefined {
  const { goalId, model } = sessionVars.selectedPerspectiveOptions ?? {}
  if (!container || !isEvaluated(container) || !goalId) return undefined
  return { container, goal: { Id: goalId }, isStretch: !!model && isStretch(model) }
}

/** One goal of an evaluation, as the panels open it. */
export default class EvaluateGoal extends HandedPage<Commented> {
  /**
   * Must stay above given: class fields are initialised in order, and chosenGoal reads this one.
   */
  private readonly container = openedContainer(this)
  protected readonly given = chosenGoal(this.container)
  protected get list() {
    if (!this.container) return 'newGoalPanel'
    // A goal that isn't being evaluated has its fields to edit.
    return isEvaluated(this.container) ? 'evaluateGoals' : 'newPMSCreateGoal'
  }

  /**
   * Only the achievement is required, and the check asks just for a digit; the upper limit is put
   * on the field through numeric. Stretch may stay empty. The draft is kept under achievementName,
   * the name by which the sheet's page finds goals with an unsaved mark before it submits.
   */
  private form = new Form(
    this,
    { achievement: '', stretch: '' },
    ({ achievement }) => ({
      achievement: !/\d/.test(achievement) && 'Enter a percentage from 0 to 120.',
    }),
    { keepAs: () => achievementName(this.given?.container, this.given?.goal.Id) },
  )
  private goal = new Fetched(
    this,
    async () => {
      const { container, goal } = this.handed
      const goals = goalsOf(await evaluationOfNow(container))
      const isThis = ({ Id }: PanelEvaluatedGoal) => isSameId(Id, goal.Id)
      const found = goals.find(isThis)
      // Leaves this goal itself out, so it already holds before the goal is evaluated: with three
      // goals and the other two done, this is the last one. After saving, the user can then be
      // told to submit without another fetch.
      const isLast = goals.every(
        one => isThis(one) || one.lstEvaluationDetails.length >= scorerOf(container.LevelId),
      )
      // An absent goal gives undefined, which leaves the form alone and shows the message that the
      // goal is no longer on the sheet.
      return found && { ...found, isLast }
    },
    { onAnswer: goal => goal && this.form.reset(startValues(goal, this.handed)) },
  )
  /**
   * Loaded apart from the goal, so a new comment refreshes the thread without resetting the form,
   * which a new answer for the goal would do.
   */
  private comments = new Fetched(this, () => getComments(this.handed), { isAddedTo: true })
  private box = new CommentBox(this, {
    store: text => addCommentInGoal(this.handed, text),
    onStored: () => void this.comments.load(),
    keepAs: () => this.given && commentName(this.given.container, this.given.goal.Id),
  })

  private evaluateGoal = oneAtATime(async () => {
    if (!mayChange('evaluation') || !this.form.check()) return
    // A comment typed but not added would be lost on going back. If adding it throws, the
    // evaluation isn't sent. Once it is stored the box is empty, so trying again after a failed
    // evaluation doesn't post it twice.
    if (!this.box.isEmpty) await this.box.add()
    const { container, goal } = this.handed
    // An empty stretch field is sent as 0.
    const { isSaved, message } = await this.form.send(({ achievement, stretch }) =>
      evaluateGoal(container, goal.Id, Number(achievement), Number(stretch) || 0),
    )
    if (!isSaved) return tell('Error in saving goal details', 'Error')
    const next = this.goal.value?.isLast
      ? t('Your evaluation has not been sent yet: go on with “Next” to submit it.')
      : undefined
    await alert({ title: t('Success'), message: inLines(t(message), next) })
    // Goes back only if the page is still there after the message was closed; otherwise a second
    // step back would follow the user's own.
    if (!this.signal.aborted) backButtonHandler()
  })

  override render() {
    const { container } = this.handed
    // The reviewer reads goals but gives them no score, even on an open sheet.
    const mayEvaluate = !isReadOnly(container) && container.LevelId !== levels.reviewer
    return html`
      <main class="app-main">
        ${this.goal.show(
          goal => html`
            ${goalFacts(goal)}
            ${tasksOfGoal(goal)}
            ${mayEvaluate || goal.lstEvaluationDetails.length ? this.evaluation(goal, mayEvaluate) : nothing}
            ${this.commentSection(container)}`,
          { empty: { title: t('This goal is no longer on the sheet') } },
        )}
      </main>
      <section class="app-actions d-flex gap-2">
        <button class="btn btn-light flex-fill" @click=${backButtonHandler}>${t('Back')}</button>
        ${mayEvaluate && this.goal.value ? html`<button class="btn btn-primary flex-fill" @click=${this.evaluateGoal}>${t('Evaluate')}</button>` : nothing}
      </section>`
  }

  private evaluation(goal: PanelEvaluatedGoal, mayEvaluate: boolean) {
    // True while this level has no entry yet and the goal has tasks, which is when startValues
    // offers their progress. The note on the achievement field depends on it, so the two
    // conditions belong together.
    const isOfTasks =
      !!goal.TaskList.length && !goal.lstEvaluationDetails.at(this.handed.container.LevelId - 1)
    const share = (label: string, name: 'achievement' | 'stretch', most: number) => {
      const bound = this.form.bind(name)
      const isPreset = isOfTasks && name === 'achievement' && bound.isGiven
      return field({
        label,
        inputMode: 'decimal',
        typing: numeric({ max: mostScore }),
        note: joinNames(
          isPreset && t("This is the progress of the goal's tasks, until you change it."),
          earnings(bound.value, most),
        ),
        ...bound,
      })
    }
    // The scores already given stay visible when the fields are not offered. The stretch field
    // needs a StretchWeightage, as there would be nothing for it to earn otherwise.
    return section(
      { title: t('Evaluation') },
      html`<div class="card card-body form">
        ${goal.lstEvaluationDetails.length ? facts(givenScores(goal, this.handed.isStretch, this.handed.container)) : nothing}
        ${mayEvaluate ? share(t('% of the target reached'), 'achievement', goal.GoalWeightage) : nothing}
        ${mayEvaluate && goal.StretchWeightage ? share(t('% of the stretch target'), 'stretch', goal.StretchWeightage) : nothing}
      </div>`,
    )
  }

  private commentSection(container: Container) {
    const thread = (comments: GoalComment[]) =>
      html`${comments.length ? commentThread(comments, authorLine) : html`<small>${t('No Comments to display')}</small>`}`
    // A read-only sheet loses the box for writing, while the thread can still be read.
    return section(
      { title: t('Comments') },
      html`<div class="card card-body form">${isReadOnly(container) ? nothing : this.box.show()} ${this.comments.show(thread)}</div>`,
    )
  }
}
