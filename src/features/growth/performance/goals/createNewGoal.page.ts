/*
 * Gives one goal, or the form for a new one, a page of its own, with its tasks below. GoalPage
 * does the loading, checking and saving; it calls content to draw the middle of the page, and
 * added or updatedGoal once something was saved. Both of these leave the page here instead of
 * showing the goal again.
 */
import { backButtonHandler } from '#frame/back'
import { confirm } from '#frame/popups'
import { html, nothing, t } from '#frame/view'
import { asGiven } from '#server/read'
import { select } from '#ui/choices'
import { section } from '#ui/section'
import { containerTypes } from '../shared/container'
import { goalTasks } from '../shared/goalFacts'
import { goalInputs } from '../shared/goalInputs'
import { goalValues } from '../shared/goalValues'
import { mayChange } from '../shared/guard'
import type { Goal } from '../shared/sheet'
import { isFull } from '../shared/weightage'
import { addTask, openTask } from '../tasks/openTask'
import { GoalPage, giveUpQuestion } from './goalPage'

/** A goal as the panels open it: with its stretch target and its tasks. */
export default class CreateNewGoal extends GoalPage {
  protected readonly list = 'newGoalPanel'

  /** This road asks also before anything was entered. */
  protected override async mayCancel() {
    return !!(await confirm({ title: t(giveUpQuestion), cancelText: t('Keep'), btnText: t('Discard') }))
  }

  /**
   * No check of the signal is needed here: the caller makes it before calling. updatedGoal is
   * called without one and so has to look itself, or a user who had already left would be taken
   * back one page too far.
   */
  protected added() {
    backButtonHandler()
  }

  /** To the sheet, which has to be sent for approval. */
  protected override async updatedGoal() {
    if (!this.signal.aborted) backButtonHandler()
  }

  /**
   * Stores the whole goal again with both stretch fields emptied. The other values come from the
   * saved goal, not from the form, so nothing half entered is written along.
   */
  private async deleteStretchGoals(goal: Goal) {
    const title = t('Are you sure you want to delete stretch goals?')
    if (!mayChange('setting') || !(await confirm({ title, btnText: t('Delete'), isDanger: true }))) return
    await this.store(goal, { ...goalValues(goal), stretchTarget: '', stretchWeightage: '' })
    this.tellUpdated(goal)
    await this.reload()
    this.isEditing = false
  }

  /**
   * Drawn by content, which runs once the sheet is there. A full perspective can still be picked,
   * but its label says that no weightage is left.
   */
  private perspectiveChoice() {
    const sheet = this.sheet.value!
    const choices = sheet.Perspectives.map(one => ({
      value: one.Id,
      label: isFull(sheet, one) ? `${one.PerspectiveName} (${t('no weightage left')})` : one.PerspectiveName,
    }))
    return select({
      id: 'perspective',
      label: t('Perspective'),
      empty: t('Select'),
      isRequired: true,
      value: this.perspectiveId,
      choices,
      error: this.form.error('perspective'),
      // Going back to the empty choice clears the perspective, and the form's check then asks for
      // one.
      onChange: id => (this.perspectiveId = id ? asGiven(id, choices) : undefined),
    })
  }

  private shown(goal: Goal) {
    const hasOwnStretch =
      goal.StretchTarget && this.canChange && this.container.Type === containerTypes.setting
    return html`${this.facts(goal)}
    ${
      hasOwnStretch
        ? html`<button class="btn btn-light w-100 mt-2" @click=${() => this.deleteStretchGoals(goal)}>
            <i class="bi bi-trash"></i>${t('Delete stretch target')}
          </button>`
        : nothing
    }`
  }

  /**
   * The name is locked for a goal already under "Org Goals", while a new one can be named freely.
   * The inputs are a function so that they are built only when a form is drawn.
   */
  protected content(goal?: Goal) {
    const name = this.perspective?.PerspectiveName
    const inputs = () =>
      goalInputs(this.form, this.rules, {
        isNameLocked: !!goal && name === 'Org Goals',
        hasStretch: this.container.LevelId === 0,
      })
    if (!goal) return this.goalForm(html`${this.perspectiveChoice()}${inputs()}`)
    return html`<p class="small mb-2 px-1">${name}</p>
      ${this.isEditing ? this.goalForm(inputs()) : this.shown(goal)}
      ${section(
        { title: t('Tasks'), all: { label: t('Add task'), onClick: () => addTask(this.container, goal) } },
        goalTasks(goal, openTask),
      )}`
  }
}
