import { sessionVars } from '#base/vars'
import { loading } from '#frame/loader'
import { type Address, navigate } from '#frame/pages'
import { confirm } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { html, nothing, type TemplateResult, t } from '#frame/view'
import { askRemark } from '#ui/askRemark'
import { HandedPage } from '#ui/handedPage'
import { Fetched } from '#ui/states'
import { type Container, type ContainerList, leaveFor, openedContainer } from '../shared/container'
import { goalsInWords, totalBar } from '../shared/goalFacts'
import { questionOf } from '../shared/goalMark'
import { goalsAsRead } from '../shared/goalsAsRead'
import { mayChange, stepOf } from '../shared/guard'
import { goalsWithoutTask, tellLacks } from '../shared/mandatoryTask'
import { pmsGetGoalsDetails, pmsReviseGoals } from '../shared/pms.server'
import {
  type Goal,
  goalsOf,
  hasStatusOf,
  isStretch,
  isUndecided,
  type Perspective,
  type PmsSheet,
} from '../shared/sheet'
import { sheetHeading } from '../shared/sheetHeading'
import { toWork } from '../shared/toWork'
import { goalsWeight, sendingFaults } from '../shared/weightage'
import { addTask } from '../tasks/openTask'
import { decisionButtons, rejectGoal } from './decisions'
import { type FinalAction, finalAction, isDeciding } from './finalAction'
import {
  approveGoals,
  pmsResetWorkFlow,
  pmsSendBackAllGoals,
  pmsSendForApproval,
  pmsSubmitFlow,
} from './goals.server'

const labels: Record<FinalAction, string> = {
  sendforapproval: 'Send for approval',
  revise: 'Revise goals',
  firstPerformAction: 'Submit',
  resetworkflow: 'Send back to employee',
  submit: 'Submit',
}

/** What an approver has yet to do: who has decided on each goal isn't done. */
const lastSteps: Partial<Record<FinalAction, string>> = {
  firstPerformAction: 'Approve or return each goal, then submit.',
  resetworkflow: 'Send the sheet back to finish.',
  submit: 'All goals are approved. Submit them to finish.',
}

const sentBack = 'Goals sent back to the employee.'

const ask = (container: Container, question: string, button: string, message?: string) =>
  confirm(questionOf(container, { title: t(question), message, btnText: t(button) }))

/** A goal sheet with all that acts on it as a whole. The panels and the board each draw its goals in their own way. */
export abstract class SheetPage extends HandedPage<Container> {
  protected readonly given = openedContainer(this)
  protected abstract override readonly list: ContainerList
  /** The page of one goal. */
  protected abstract readonly editor: Address
  protected sheet = new Fetched(this, () => pmsGetGoalsDetails(this.handed))

  protected abstract content(container: Container, sheet: PmsSheet): TemplateResult
  /** Says that every goal must be decided before the sheet goes on. */
  protected abstract tellToActFirst(): void

  /** Nothing can be done on what is outdated. */
  protected reload = () => this.sheet.load().finally(loading())

  protected addGoal(model?: Perspective) {
    if (mayChange('setting')) this.openGoal(model)
  }

  protected openGoal(model?: Perspective, goal?: Goal) {
    sessionVars.selectedPerspectiveOptions = { model, goalId: goal?.Id }
    navigate(this.editor)
  }

  protected async approve(
    container: Container,
    goals: Goal[],
    question: string,
    about = goalsInWords(goals),
  ) {
    if (!mayChange('approval') || !(await ask(container, question, 'Approve', about))) return
    await goalsAsRead(this.sheet, goals)
    const told = await approveGoals(
      container,
      goals.map(({ Id }) => Id),
    )
    toastAlert(told || t('Goal Approved.'))
    await this.decided(container)
  }

  /** With its last goal decided the sheet still has to go on: who leaves now would take it for done. */
  private async decided(container: Container) {
    await this.reload()
    const { value: sheet, error } = this.sheet
    if (this.signal.aborted || error || !sheet || goalsOf(sheet).some(isUndecided)) return
    const action = finalAction(container, sheet)
    if (action) await this.performFinalAction(action, container, sheet)
  }

  /** The approver's buttons for one goal. */
  protected decisions(container: Container, goal: Goal) {
    const onReturn = async () =>
      (await rejectGoal(this, container, this.sheet, goal)) && this.decided(container)
    return decisionButtons(goal, onReturn, () => this.approve(container, [goal], 'Approve this goal?'))
  }

  private leave(notice: string, list = this.list) {
    toastAlert(t(notice), 4000)
    if (!this.signal.aborted) leaveFor(list)
  }

  private async sendBackToEmployeeAllGoals(container: Container) {
    if (!mayChange('approval')) return
    const question = questionOf(container, {
      title: t('Send all goals back to the employee?'),
      btnText: t('Send back'),
      isDanger: true,
    })
    const send = (remark: string) => pmsSendBackAllGoals(container, remark)
    if (await askRemark(this, question, send, () => goalsAsRead(this.sheet))) this.leave(sentBack)
  }

  private async sendForApprovalGoals(container: Container, sheet: PmsSheet) {
    const faults = sendingFaults(sheet)
    const idle = goalsWithoutTask(sheet.Perspectives.filter(one => !isStretch(one)))
    if (faults.length || idle.length) {
      const goal = await tellLacks(faults, idle)
      return goal && addTask(container, goal)
    }
    if (!(await ask(container, 'Send your goals for approval?', 'Send'))) return
    await pmsSendForApproval(container)
    this.leave('Goals send for approval successfully.')
  }

  private async performFinalAction(action: FinalAction, container: Container, sheet: PmsSheet) {
    if (!mayChange(stepOf(container.Type))) return
    switch (action) {
      case 'sendforapproval':
        return this.sendForApprovalGoals(container, sheet)
      case 'firstPerformAction':
        return this.tellToActFirst()
      case 'revise':
        if (!(await ask(container, 'Take your goals back to revise them?', 'Revise'))) return
        await pmsReviseGoals(container)
        sessionVars.currentSelectedTab = 'pendingGoalsView'
        return this.leave(
          'Goals flow revised successfully. Please update goals from pending list and submit again.',
        )
      case 'resetworkflow':
        if (!(await ask(container, 'Send the goal sheet back to the employee?', 'Send back'))) return
        await goalsAsRead(this.sheet)
        await pmsResetWorkFlow(container)
        return this.leave(sentBack)
      case 'submit':
        if (!(await ask(container, 'Submit the approved goals?', 'Submit'))) return
        await goalsAsRead(this.sheet)
        await pmsSubmitFlow(container)
        return this.leave('Goals flow submitted successfully.', 'pmsMainGoalsList')
    }
  }

  private decideAll(container: Container, sheet: PmsSheet) {
    const goals = goalsOf(sheet)
    const open = goals.filter(isUndecided)
    // With an approval their remarks would be gone.
    const returned = goals.filter(goal => hasStatusOf(goal, 'rejected'))
    const question = returned.length ? 'Approve the other goals?' : 'Approve all goals?'
    const kept = [t('These stay returned:'), ...returned.map(({ GoalName }) => GoalName)].join('\n')
    const about = [goalsInWords(open), returned.length && kept].filter(Boolean).join('\n\n')
    const button = (label: string, run: () => unknown) =>
      html`<button class="btn btn-light btn-sm flex-fill" @click=${run}>${t(label)}</button>`
    // Sent back with all others, it would lose its approval or its own remark.
    const isBegun = open.length < goals.length
    if (isBegun && !open.length) return nothing
    return html`<div class="d-flex gap-2 mb-2">
      ${isBegun ? nothing : button('Send all back', () => this.sendBackToEmployeeAllGoals(container))}
      ${open.length ? button('Approve all', () => this.approve(container, open, question, about)) : nothing}
    </div>`
  }

  private actions(container: Container, sheet: PmsSheet) {
    const action = finalAction(container, sheet)
    if (!action)
      return container.isView
        ? html`<section class="app-actions d-flex">${toWork(this, container)}</section>`
        : nothing
    // The server takes pending goals, too.
    const isEarly = action === 'submit' && goalsOf(sheet).some(isUndecided)
    const lastStep = lastSteps[isEarly ? 'firstPerformAction' : action]
    return html`<section class="app-actions">
      ${isDeciding(container) ? this.decideAll(container, sheet) : nothing}
      ${lastStep ? html`<p class="small text-center mb-2" role="status">${t(lastStep)}</p>` : nothing}
      <button class="btn btn-primary w-100" @click=${() => this.performFinalAction(action, container, sheet)}>
        ${t(labels[action])}
      </button>
    </section>`
  }

  override render() {
    const container = this.handed
    const sheet = this.sheet.error ? undefined : this.sheet.value
    return html`
      <main class="app-main">
        ${sheetHeading(container, sheet ? totalBar(goalsWeight(sheet)) : nothing)}
        <div class="stack">${this.sheet.show(loaded => this.content(container, loaded))}</div>
      </main>
      ${sheet ? this.actions(container, sheet) : nothing}`
  }
}
