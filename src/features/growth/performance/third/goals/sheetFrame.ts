/*
 * Loads and draws a goal sheet for pages that supply its summary, cards and actions. The kind of
 * sheet picks a variant, through which the goals, the state of the phase and the actors are
 * fetched. The phase comes first: the goals' content is drawn inside its `show`, and its message
 * stands above them. The cards lead from a goal to its editor and to the comment popup, after
 * which the goals are loaded again if the popup reports a change.
 */
import { dotted } from '#base/lines'
import { sessionVars } from '#base/vars'
import { loading } from '#frame/loader'
import { navigate } from '#frame/pages'
import { confirm, showPopup } from '#frame/popups'
import { html, nothing, type TemplateResult, t } from '#frame/view'
import { HandedPage } from '#ui/handedPage'
import { emptyState, Fetched } from '#ui/states'
import { isReadOnly } from '../../shared/container'
import { weightText } from '../../shared/goalFacts'
import { questionOf } from '../../shared/goalMark'
import { perspectiveCard } from '../../shared/perspectiveCard'
import { isStretch } from '../../shared/sheet'
import { sheetHeading } from '../../shared/sheetHeading'
import { weightageOf } from '../../shared/weightage'
import { commentsButton } from '../comments/commentList'
import type { SheetComment } from '../comments/comments.server'
import type { GoalOfSheet } from '../comments/flows'
import { OverallComments } from '../comments/overallComments'
import { partList } from '../matrix/matrixSheet'
import { isAtAddress, isMatrix, type OpenSheet, openedSheet } from '../openSheet'
import { workflow } from '../workflow'
import type { GoalSheet, SheetGoal, SheetPerspective } from './goalSheet'
import { perspectiveRule } from './rules'
import { sheetVariant } from './variants'

/** What the page on which goals are set and the one on which they are approved have in common. */
export abstract class SheetFrame extends HandedPage<OpenSheet> {
  /**
   * Must stand above `overall`, whose initial value reads it: class fields are set in the order in
   * which they are written.
   */
  protected readonly given = openedSheet(this, isAtAddress)
  protected readonly list = 'pmsV3dashboard'
  protected goals = new Fetched(this, () => this.variant.load())
  private launch = new Fetched(this, () => this.variant.launch())
  private actors = new Fetched(this, () => this.variant.actors())
  protected overall = new OverallComments(this, this.given)

  /** Names the flow to the comment popup. */
  protected abstract readonly origin: 'CR_GOAL' | 'APR_GOAL'
  protected abstract summary(goals: GoalSheet): TemplateResult
  protected abstract cards(goals: GoalSheet): TemplateResult[]
  protected abstract actions(goals: GoalSheet): TemplateResult | undefined

  protected get sheet() {
    return this.handed
  }

  /**
   * Built anew on every read from the sheet at hand, so nothing can be kept on it from one read to
   * the next.
   */
  protected get variant() {
    return sheetVariant(this.sheet)
  }

  /**
   * False also as long as the state of the phase hasn't been loaded.
   */
  protected get isPhaseOpen() {
    return !!this.launch.value?.IsProcess
  }

  /** Nothing can be done on what is outdated. */
  protected reload = () => this.goals.load().finally(loading())

  /**
   * `question` and `button` are translated here, but `message` is passed on as it is and must come
   * translated.
   */
  protected ask(question: string, button: string, message?: string) {
    return confirm(questionOf(this.sheet, { title: t(question), message, btnText: t(button) }))
  }

  /**
   * The choice is put into the session variables before the navigation, so that it is there when
   * the editor opens. Without a goal, `goalId` is undefined and only the perspective is handed
   * over.
   */
  protected openGoal(model: SheetPerspective, goal?: SheetGoal) {
    sessionVars.selectedPerspectiveOptions = {
      model,
      goalId: goal?.Id,
      isComplete: this.origin === 'APR_GOAL',
    }
    navigate(this.variant.editor)
  }

  private async showCommentDetailsPopup(goal: GoalOfSheet) {
    if (await showPopup('pmsV3Comment', goal)) await this.goals.load()
  }

  /**
   * Every manager's part has its own comments, so its button passes the part's `matrixGoalId` and
   * a prefixed flow, such as `MTX_CR_GOAL`.
   */
  private parts(goal: SheetGoal) {
    const about = { sheet: this.sheet, goalId: goal.Id, goalName: goal.GoalName }
    return partList(goal, ({ matrixGoalId, manager, comments }) =>
      commentsButton(`${goal.GoalName}, ${manager.employeeName}`, comments.length, () =>
        this.showCommentDetailsPopup({ ...about, from: `MTX_${this.origin}`, matrixGoalId }),
      ),
    )
  }

  private goalComments({ Id, GoalName, CommentCount }: SheetGoal) {
    const goal = { sheet: this.sheet, from: this.origin, goalId: Id, goalName: GoalName }
    return commentsButton(GoalName, CommentCount, () => this.showCommentDetailsPopup(goal))
  }

  protected card(
    goals: GoalSheet,
    perspective: SheetPerspective,
    { onAdd, buttons }: { onAdd?: () => void; buttons: (goal: SheetGoal) => TemplateResult | undefined },
  ) {
    const given = weightText(weightageOf(perspective))
    const bound = perspective.IsBasicPerspective ? perspective.Weightage : perspective.MaxWeightage
    // A function, as the text is needed in just one of the three cases below. Where the sheet
    // restricts goals and the perspective takes from 1 to 3, the second part reads '1 to 3 goals'.
    const share = () =>
      dotted(
        t('{count} of {total}', { count: given, total: weightText(bound) }),
        perspectiveRule(goals, perspective),
      )
    // A stretch perspective shows no share, and a sheet that is read-only shows the weightage
    // given without its bound.
    return perspectiveCard<SheetGoal>(perspective, {
      share: isStretch(perspective) ? undefined : isReadOnly(this.sheet) ? given : share(),
      onAdd,
      onOpen: goal => this.openGoal(perspective, goal),
      details: goal => this.parts(goal),
      // In a matrix the comments hang on the managers' parts, which are shown as details, so the
      // goal itself gets no comment button.
      actions: goal =>
        isMatrix(this.sheet) ? buttons(goal) : html`${this.goalComments(goal)}${buttons(goal)}`,
    })
  }

  /** The server only names who wrote an overall comment. */
  private signed = (comment: SheetComment) => {
    // A name can belong to two people. The id is added only if exactly one actor bears the name;
    // with none, as before the actors are loaded, or with two, the comment stays as it came.
    const [author, namesake] = (this.actors.value ?? []).filter(
      ({ employeeName }) => employeeName === comment.CreatedByName,
    )
    return author && !namesake ? { ...comment, CreatedById: author.employeeId } : comment
  }

  private content(goals: GoalSheet) {
    const cards = this.cards(goals)
    return html`<div class="stack">${cards.length ? cards : emptyState({ title: t('No goals') })}</div>
      ${this.overall.show({ comments: goals.GoalComment1.map(this.signed), isDisabled: !this.isPhaseOpen })}`
  }

  override render() {
    const notice = this.launch.value?.Message
    // A failed load counts as no goals, even if an earlier value is still held, so neither the
    // summary nor the actions rest on outdated goals. They also wait until the state of the phase
    // is known.
    const goals = this.launch.value && !this.goals.error ? this.goals.value : undefined
    const actions = goals && this.actions(goals)
    return html`
      <main class="app-main">
        ${sheetHeading(this.sheet, goals ? this.summary(goals) : nothing)}
        ${
          notice
            ? html`<p class="box bg-warning-subtle text-warning-emphasis mb-2" role="status">
                <i class="bi bi-info-circle"></i>${notice}
              </p>`
            : nothing
        }
        ${this.launch.show(() => this.goals.show(loaded => this.content(loaded)))} ${workflow(this.actors)}
      </main>
      ${actions ? html`<section class="app-actions d-flex gap-2">${actions}</section>` : nothing}`
  }
}
