/*
 * Builds the page on which goals are approved or returned, one at a time or all together. Getters
 * derive from the sheet whether the user may decide and may also edit, and the cards and actions
 * show buttons accordingly. A single decision asks first, then awaits goalsAsRead, sends through
 * the variant and finally reloads to count what still waits. The decision on the user's last
 * waiting goal also carries the overall comment and leaves the page, as the decisions on all goals
 * do.
 */
import { joinNames } from '#base/lines'
import { sessionVars } from '#base/vars'
import { navigate } from '#frame/pages'
import { toastAlert } from '#frame/toast'
import { html, nothing, t } from '#frame/view'
import { isSameId } from '#server/read'
import { askRemark } from '#ui/askRemark'
import { containerTypes, isReadOnly } from '../../shared/container'
import { weightText } from '../../shared/goalFacts'
import { questionOf } from '../../shared/goalMark'
import { goalsAsRead } from '../../shared/goalsAsRead'
import { mayChange } from '../../shared/guard'
import { goalsOf, hasStatusOf, isUndecided } from '../../shared/sheet'
import { goalsWeight } from '../../shared/weightage'
import { addCommentInGoal } from '../comments/comments.server'
import { sheetGoalInWords } from '../matrix/matrixSheet'
import { isMatrix } from '../openSheet'
import type { GoalSheet, SheetGoal, SheetPerspective } from './goalSheet'
import { decisionsFor, waitingFor } from './rules'
import { SheetFrame } from './sheetFrame'

/** A sheet whose goals are approved or returned: by a manager, or by the employee for whom a manager wrote it. */
export default class PmsV3AprRejGoalLayout extends SheetFrame {
  protected readonly origin = 'APR_GOAL'

  private get isOwn() {
    return this.sheet.Type === containerTypes.setting
  }

  /**
   * An own sheet that is not read-only can be decided whatever its actor and status. On another's
   * sheet, actor 'M' needs status 2: 'M' with status 1 gets no buttons, while a different actor
   * with status 1 does.
   */
  private get isDeciding() {
    const { ActorCode, Status } = this.sheet
    return !isReadOnly(this.sheet) && (this.isOwn || ActorCode !== 'M' || Status === 2)
  }

  /**
   * The approver writes in the first generation's editor, which knows no managers' parts. What a manager wrote for an
   * employee is returned to them, or they would never hear of a change.
   */
  private get canWrite() {
    return this.isDeciding && !this.isOwn && !isMatrix(this.sheet)
  }

  private showAddEditGoal(model: SheetPerspective, goal?: SheetGoal) {
    if (!goal && !mayChange('setting')) return
    // The selection travels through sessionVars, so it must be stored before navigating. Without a
    // goal, goalId is undefined and isToEdit is false, which marks a new goal.
    sessionVars.selectedPerspectiveOptions = { model, goalId: goal?.Id, isToEdit: !!goal }
    navigate('newPMSCreateGoal')
  }

  private waiting(goals: GoalSheet) {
    return waitingFor(sessionVars.pmsAuthenticationDetails?.EmployeeId, goalsOf(goals))
  }

  private get sentBack() {
    return this.isOwn
      ? 'Goals are sent back to your manager.'
      : 'Goals are send back to employee successfully.'
  }

  private leave(notice: string) {
    toastAlert(t(notice), 3000)
    if (!this.signal.aborted) history.back()
  }

  /** With the last decision the sheet no longer waits for the user. */
  private async decided(notice: string, isLast: boolean) {
    // The count below must come from the reloaded goals, since the old ones still list the goal
    // just decided. With three waiting before, the toast then names two.
    await this.reload()
    const { value, error } = this.goals
    // After a failed reload the count stays undefined: the notice is shown without a number and
    // the page stays open. A last decision counts as 0 even if the fresh goals still list
    // something as waiting, and only then, or at a real 0, does the page leave.
    const count = error || !value ? undefined : isLast ? 0 : this.waiting(value).length
    if (count === 0) {
      const isReturned = goalsOf(value!).some(goal => hasStatusOf(goal, 'rejected'))
      return this.leave(joinNames(t(notice), isReturned && t(this.sentBack)))
    }
    const left = count === 1 ? '1 goal still waits for you.' : '{count} goals still wait for you.'
    toastAlert([t(notice), count && t(left, { count })].filter(Boolean).join(' '))
  }

  /** The overall comment, where the decision on this goal is the last one. */
  private overallWith({ Id }: SheetGoal) {
    // The result doubles as the flag for a last decision. With goals 11 and 12 waiting, deciding
    // 11 gives undefined; with 11 alone it gives the overall comment. Callers must read it before
    // decided() reloads the goals.
    return this.waiting(this.goals.value!).some(other => !isSameId(other.Id, Id)) ? undefined : this.overall
  }

  /** The goal, and what else its decision does. */
  private about(goal: SheetGoal) {
    const last =
      this.overallWith(goal) &&
      t(
        'This is the last goal that waits for you: the whole sheet is sent with it, and so is your overall comment.',
      )
    return [sheetGoalInWords(goal), last].filter(Boolean).join('\n\n')
  }

  private async approveGoal(goal: SheetGoal) {
    if (!(await this.ask('Approve this goal?', 'Approve', this.about(goal)))) return
    const overall = this.overallWith(goal)
    // Suppose this is the user's last goal but another manager's is undecided too: that makes two,
    // so the whole sheet is approved if decisionsFor allows it. With just one undecided goal, the
    // single approval below is used.
    const goals = goalsOf(this.goals.value!)
    // Some servers want everybody's word on the other managers' goals, too.
    if (overall && goals.filter(isUndecided).length > 1 && decisionsFor(goals).canApproveAll)
      return this.approveAll()
    // Awaited before the approval is sent, so a rejection here stops the decision.
    await goalsAsRead(this.goals, [goal])
    await this.variant.approveGoal(goal.Id, overall)
    await this.decided('Goal Approved.', !!overall)
  }

  private async returnGoal(goal: SheetGoal) {
    const { Id } = goal
    const overall = this.overallWith(goal)
    const question = questionOf(this.sheet, {
      title: t('Return this goal?'),
      message: this.about(goal),
      about: `goal ${Id}`,
      btnText: t('Return'),
      isDanger: true,
    })
    // Remembers the remark already saved. If the return fails after the comment was added and send
    // runs again with the same text, the comment is not added twice; a changed text is added anew.
    let stored: string | undefined
    const send = async (remark: string) => {
      if (remark !== stored) await addCommentInGoal(this.sheet, Id, remark)
      stored = remark
      await this.variant.returnGoal(Id, overall)
    }
    if (await askRemark(this, question, send, () => goalsAsRead(this.goals, [goal])))
      await this.decided('Goal returned.', !!overall)
  }

  private callMethodFinalApproveGoal = async () => {
    // Some of them lie below the screen. The other managers' count, too: a server may take this word for the whole sheet.
    const open = goalsOf(this.goals.value!).filter(isUndecided)
    const about = open.map(sheetGoalInWords).join('\n\n')
    if (await this.ask('Approve all goals?', 'Approve', about)) await this.approveAll()
  }

  private async approveAll() {
    await goalsAsRead(this.goals)
    // The text returned by the variant takes precedence as the notice; the fixed one is used only
    // when that is empty.
    this.leave((await this.variant.approveAll(this.overall)) || 'Goal Approval Done')
  }

  private sendGoalBackToEmp = async () => {
    const question = questionOf(this.sheet, {
      title: t(this.isOwn ? 'Send the goals back to your manager?' : 'Return all goals to the employee?'),
      remarkText: this.overall.text,
      btnText: t('Send back'),
    })
    let told = ''
    const send = async (remark: string) => {
      // The remark must be written into the overall comment first, because returnAll receives that
      // object and not the remark itself.
      this.overall.write(remark)
      told = await this.variant.returnAll(this.overall)
    }
    if (await askRemark(this, question, send, () => goalsAsRead(this.goals)))
      this.leave(told || this.sentBack)
  }

  protected summary(goals: GoalSheet) {
    const total = goalsWeight(goals)
    // A total of 0 is shown as a dash instead of a weight.
    return html`<p class="d-flex justify-content-between px-3 pb-3 m-0">
      ${t('Total weightage')} <b>${total ? weightText(total) : '-'}</b>
    </p>`
  }

  private goalButtons(goals: GoalSheet, perspective: SheetPerspective, goal: SheetGoal) {
    // The check with includes compares object identity, so the goal must come from the same goals
    // value that is passed in; an equal copy would get no buttons.
    if (!this.isDeciding || !this.isPhaseOpen || !this.waiting(goals).includes(goal)) return
    const button = (label: string, run: () => unknown) =>
      html`<button
        class="btn btn-light btn-sm flex-fill px-2"
        aria-label=${`${t(label)}: ${goal.GoalName}`}
        @click=${run}
      >
        ${t(label)}
      </button>`
    return html`${this.canWrite ? button('Edit', () => this.showAddEditGoal(perspective, goal)) : nothing}
    ${button('Return', () => this.returnGoal(goal))} ${button('Approve', () => this.approveGoal(goal))}`
  }

  protected cards(goals: GoalSheet) {
    // Perspectives without goals are kept only for a user who can write, since their cards offer
    // the add button.
    return goals.Perspectives.filter(({ Goals }) => Goals.length || this.canWrite).map(one =>
      this.card(goals, one, {
        onAdd: this.canWrite ? () => this.showAddEditGoal(one) : undefined,
        buttons: goal => this.goalButtons(goals, one, goal),
      }),
    )
  }

  protected actions(goals: GoalSheet) {
    if (!this.isDeciding) return
    const { canApproveAll, canReturnAll } = decisionsFor(goalsOf(goals))
    const button = (label: string, kind: string, run: () => unknown) =>
      html`<button class="btn ${kind} flex-fill px-2" ?disabled=${!this.isPhaseOpen} @click=${run}>${t(label)}</button>`
    const returnAll = this.isOwn ? 'Send back' : 'Return all'
    // On an own sheet the send-back button appears even when decisionsFor allows neither action.
    // Approving all depends on canApproveAll in either case.
    if (!canApproveAll && !canReturnAll && !this.isOwn) return
    return html`${this.isOwn || canReturnAll ? button(returnAll, 'btn-light', this.sendGoalBackToEmp) : nothing}
    ${canApproveAll ? button('Approve all', 'btn-primary', this.callMethodFinalApproveGoal) : nothing}`
  }
}
