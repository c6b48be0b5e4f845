/*
 * Shows the goals of the manager in a sheet to read, grouped by perspective, from a single request
 * made for the container in the popup's options.
 */
import { html, t, View } from '#frame/view'
import { sheet } from '#ui/sheet'
import { emptyState, Fetched } from '#ui/states'
import type { Container } from '../shared/container'
import { weightText } from '../shared/goalFacts'
import { targetText } from '../shared/measures'
import type { Perspective } from '../shared/sheet'
import { pmsGetManagerGoals } from './goals.server'

/**
 * An empty target text also drops the label, so no lone "Target:" is left.
 */
const goals = ({ PerspectiveName, Goals }: Perspective) => html`
  <div class="head"><h2>${PerspectiveName}</h2></div>
  <ul class="stack list-unstyled m-0">
    ${Goals.map(
      goal => html`<li class="box py-2">
        <span class="flex-fill"><b>${goal.GoalName}</b><small>${targetText(goal) && `${t('Target')}: ${targetText(goal)}`}</small></span>
        <b>${weightText(goal.GoalWeightage)}</b>
      </li>`,
    )}
  </ul>`

/** The goals of the manager of the sheet's owner, to set one's own by. */
export default class PmsManagerGoals extends View<{ container: Container }> {
  /**
   * The container is read when the request runs, not when the field is set up.
   */
  private reply = new Fetched(this, () => pmsGetManagerGoals(this.options.container))

  override render() {
    return sheet(this, {
      title: t("Manager's goals"),
      body: this.reply.show(({ PerspectiveList, ErrorMessage }) => {
        // Perspectives without goals would be bare headings. If none is left, the server's message
        // or a general text is shown.
        const filled = PerspectiveList.filter(({ Goals }) => Goals.length)
        return filled.length
          ? html`${filled.map(goals)}`
          : emptyState({ title: ErrorMessage || t('No goals') })
      }),
    })
  }
}
