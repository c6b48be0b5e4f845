import { html, nothing, type TemplateResult } from 'lit'
import { dotted, lines } from '#base/lines'
import { t } from '#base/translate'
import type { Id } from '#server/read'
import { badge } from '#ui/badge'
import { facts } from '#ui/facts'
import { progress } from '#ui/progress'
import { type Container, isModerated } from './container'
import { measureText, targetText } from './measures'
import { type Goal, hasStatusOf } from './sheet'
import { twoDecimals } from './twoDecimals'
import { unitOfGoal, units } from './units'

export const weightText = (weightage: number | undefined) =>
  weightage === undefined ? '' : `${twoDecimals(weightage)}%`

/** What an approver agrees to: the list shows less, and part of it lies below the screen. */
export function goalInWords(goal: Goal) {
  const { GoalName, GoalWeightage, GoalDescription } = goal
  const target = targetText(goal)
  const measure = dotted(weightText(GoalWeightage), target && `${t('Target')}: ${target}`)
  return [GoalName, measure, GoalDescription].filter(Boolean).join('\n')
}

export const goalsInWords = (goals: Goal[]) => goals.map(goalInWords).join('\n\n')

export const outOf = (bound: number) => `${t('Out of')} ${weightText(bound)}`

/** What a sheet's goals weigh together, for its heading. */
export const totalBar = (total: number) => html`<div class="px-3 pb-3">
  <small>${t('Total weightage')}</small>
  ${progress({
    label: t('Total weightage'),
    value: total,
    text: total ? weightText(total) : '-',
    tone: total === 100 ? 'success' : total > 100 ? 'danger' : undefined,
  })}
</div>`

/** Once the final rating stands, no goal waits for its evaluation. */
export function evaluatedBadge(isEvaluated: boolean, sheet?: Container) {
  if (isEvaluated) return badge('success', 'Evaluated')
  return sheet && isModerated(sheet) ? nothing : badge('warning', 'Pending')
}

export function goalBadge(goal: Pick<Goal, 'ApprovalGoalStatus'>) {
  if (hasStatusOf(goal, 'approved')) return badge('success', 'Approved')
  if (hasStatusOf(goal, 'rejected')) return badge('danger', 'Returned')
  return hasStatusOf(goal, 'pending') ? badge('warning', 'Pending') : nothing
}

/**
 * Why a goal was returned, by the manager, or by the employee for whom a manager set it. It stays until the goal is approved:
 * whoever reads the changed goal sees what they had asked for.
 */
export const returnedRemark = (goal: Goal) =>
  goal.Remarks && !hasStatusOf(goal, 'approved')
    ? html`<p class="box d-block py-2">
        <small>${t(hasStatusOf(goal, 'rejected') ? 'Remark' : 'Remark when it was returned')}</small>${goal.Remarks}
      </p>`
    : nothing

/** Told before a new goal is filled in that could not be added. */
export const addingNotice = (fault: string | undefined) =>
  fault ? html`<p class="box d-block py-2" role="status">${lines(fault)}</p>` : nothing

/** A goal to read. `bound` is the most that it may weigh. */
export function goalFacts(goal: Goal, bound?: number): TemplateResult {
  const unit = unitOfGoal(goal)
  const { GoalName, GoalDescription, GoalWeightage, GoalUOM, StretchTarget, StretchWeightage } = goal
  return html`<section class="card" aria-label=${GoalName}>
    <div class="card-body form">
      <div class="d-flex align-items-start justify-content-between gap-2">
        <h2>${GoalName}</h2>
        ${goalBadge(goal)}
      </div>
      ${GoalDescription ? html`<p class="m-0">${GoalDescription}</p>` : nothing} ${returnedRemark(goal)}
      ${facts({
        Weightage: html`${weightText(GoalWeightage)}
        ${bound === undefined ? nothing : html`<small class="d-block fw-normal">${outOf(bound)}</small>`}`,
        Target: html`${targetText(goal) || '–'}
        ${GoalUOM === undefined ? nothing : html`<small class="d-block fw-normal">${t(unit.name)}</small>`}`,
        'Stretch Target': measureText(unit.field === 'text' ? units[1] : unit, StretchTarget),
        'Stretch Weightage': StretchWeightage ? weightText(StretchWeightage) : '',
      })}
    </div>
  </section>`
}

type Task = Goal['TaskList'][number]

const taskProgress = ({ TaskName, PercentageCompletion }: Task) => html`<span>
  <b class="mb-1">${TaskName}</b>
  ${progress({ label: t('Progress'), value: PercentageCompletion, max: 120, text: weightText(PercentageCompletion) })}
</span>`

/** How far a goal's tasks have come. */
export function goalTasks({ TaskList }: Goal, onOpen?: (taskId: Id) => void): TemplateResult {
  if (!TaskList.length) return html`<p class="box">${t('This goal has no tasks.')}</p>`
  return html`<div class="list-group">
    ${TaskList.map(task =>
      onOpen
        ? html`<button class="list-group-item list-group-item-action" @click=${() => onOpen(task.GoalTaskId)}>
            ${taskProgress(task)}<i class="bi bi-chevron-right"></i>
          </button>`
        : html`<div class="list-group-item">${taskProgress(task)}</div>`,
    )}
  </div>`
}
