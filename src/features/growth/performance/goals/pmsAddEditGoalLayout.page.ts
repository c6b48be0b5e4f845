/*
 * Draws a goal sheet for the board, with comments, deletion and decisions as buttons on each
 * goal's card. What can be done follows from the container: a read-only sheet loses adding and
 * deleting, and decisions need `isDeciding`. A deletion reloads the sheet, and an added comment
 * calls the sheet's `load`, so that the cards and their comment counts are current.
 */
import { textMessages } from '#base/texts'
import { confirm, showPopup, tell } from '#frame/popups'
import { html, nothing, t } from '#frame/view'
import { type Container, isReadOnly } from '../shared/container'
import { mayChange } from '../shared/guard'
import { perspectiveCard } from '../shared/perspectiveCard'
import { type Goal, isStretch, type PmsSheet } from '../shared/sheet'
import { isDeciding } from './finalAction'
import { commentedGoal } from './goalComments'
import { pmsDeleteGoal } from './goals.server'
import { SheetPage } from './sheetPage'

/** A goal sheet as the board opens it. */
export default class PmsAddEditGoalLayout extends SheetPage {
  protected readonly list = 'pmsMainGoalsList'
  protected readonly editor = 'saveGoals'

  protected tellToActFirst() {
    tell('Please perform action on goals first.', textMessages.messageTitle.errorTitle)
  }

  /**
   * The period is checked before the question, so nobody confirms a deletion that can't happen.
   * The sheet is reloaded only after the server has answered; if the request throws, the goal
   * stays on show.
   */
  private async deleteGoal(container: Container, { Id }: Goal) {
    const message = t('Are you sure you want to delete this goal? Please confirm.')
    if (!mayChange('setting')) return
    if (!(await confirm({ title: t('Confirm'), message, btnText: t('Delete'), isDanger: true }))) return
    await pmsDeleteGoal(container, Id)
    await this.reload()
  }

  /**
   * Takes the container first and gives back the function that a card calls for each goal.
   * Comments stay available on a read-only sheet, and a count of 0 is left out.
   */
  private goalActions = (container: Container) => (goal: Goal) =>
    html`
    ${isDeciding(container) ? html`<div class="d-flex gap-2 w-100">${this.decisions(container, goal)}</div>` : nothing}
    <button
      class="btn btn-light btn-sm flex-fill"
      @click=${() => showPopup('pmsComment', { ...commentedGoal(container, goal), onAdded: this.sheet.load })}
    >
      <i class="bi bi-chat"></i>${t('Comments')}
      ${goal.CommentCount ? html`<span class="count">${goal.CommentCount}</span>` : nothing}
    </button>
    ${
      isReadOnly(container)
        ? nothing
        : html`<button class="btn btn-light btn-sm flex-fill" @click=${() => this.deleteGoal(container, goal)}>
            <i class="bi bi-trash"></i>${t('Delete')}
          </button>`
    }`

  /** Stretch goals are added from the panels; those that there are must be decided here too. */
  protected content(container: Container, { Perspectives }: PmsSheet) {
    // An ordinary perspective without goals stays, as its card is where the first goal is added.
    // An empty stretch perspective would offer nothing here and is dropped.
    return html`${Perspectives.filter(one => one.Goals.length || !isStretch(one)).map(perspective =>
      perspectiveCard(perspective, {
        onAdd: isReadOnly(container) || isStretch(perspective) ? undefined : () => this.addGoal(perspective),
        onOpen: goal => this.openGoal(perspective, goal),
        actions: this.goalActions(container),
      }),
    )}`
  }
}
