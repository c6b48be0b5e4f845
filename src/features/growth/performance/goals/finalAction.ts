import { type Container, containerTypes, isModerated, isReadOnly } from '../shared/container'
import { goalsOf, hasStatusOf, type PmsSheet } from '../shared/sheet'

export type FinalAction = 'sendforapproval' | 'revise' | 'firstPerformAction' | 'resetworkflow' | 'submit'

/** What the sheet's main button does now; nothing where there is none. */
export function finalAction(container: Container, sheet: PmsSheet): FinalAction | undefined {
  if (container.isView || isModerated(container)) return
  if (container.Type === containerTypes.setting) {
    if (!isReadOnly(container)) return 'sendforapproval'
    return container.reviseGoalAllowed ? 'revise' : undefined
  }
  if (!isDeciding(container)) return
  const goals = goalsOf(sheet)
  if (goals.some(goal => hasStatusOf(goal, '', '0', 'created'))) return 'firstPerformAction'
  return goals.some(goal => hasStatusOf(goal, 'rejected')) ? 'resetworkflow' : 'submit'
}

/** The user has to approve or return this sheet's goals. */
export const isDeciding = (container: Container) =>
  container.Type === containerTypes.approval && !isReadOnly(container)
