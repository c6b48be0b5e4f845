/*
 * Works out how far a task has come towards its target and shows it as a bar, a badge and a line
 * of percentages. The calculation stands apart from the markup and takes the value separately, so
 * a figure still being typed can be judged like a stored one.
 */
import { html, t } from '#frame/view'
import { badge } from '#ui/badge'
import { progress } from '#ui/progress'
import { twoDecimals } from '../../shared/twoDecimals'
import type { GoalTask } from './team.server'

/** How much of its target a task has at this value. Only more than expected is on track. */
export function calculateCurrentProgress(
  { target, expectedProgress }: Pick<GoalTask, 'target' | 'expectedProgress'>,
  value: string | number,
) {
  // 45 of 60 gives 75. A target that is missing or 0, or a value that isn't a number, gives 0
  // rather than NaN or a division by zero.
  const completed = (target && (Number(value) * 100) / target) || 0
  return { completed, isOnTrack: expectedProgress < completed }
}

export function taskProgress(task: GoalTask, value: string | number = task.progress) {
  const { completed, isOnTrack } = calculateCurrentProgress(task, value)
  const tone = isOnTrack ? 'success' : 'danger'
  return html`<div class="d-grid gap-2">
    ${progress({ label: t('Progress'), value: completed, text: '', tone })}
    <div class="d-flex flex-wrap align-items-center gap-2">
      ${badge(tone, isOnTrack ? 'On Track' : 'At Risk')}
      <small>${twoDecimals(completed)}% ${t('Completed')} · ${task.expectedProgress}% ${t('Expected')}</small>
    </div>
  </div>`
}
