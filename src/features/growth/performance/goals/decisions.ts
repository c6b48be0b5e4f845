/*
 * Holds the approver's two decisions on a goal: returning it with a remark, and the pair of
 * buttons from which a decision is made. The buttons merely call the handlers they are given and
 * are disabled by the goal's present status, so an approved goal can still be returned and a
 * returned one approved.
 */
import { html, type TemplateResult } from 'lit'
import { t } from '#base/translate'
import { toastAlert } from '#frame/toast'
import type { AnyView } from '#frame/view'
import { askRemark } from '#ui/askRemark'
import type { Container } from '../shared/container'
import { goalsAsRead, type ShownGoals } from '../shared/goalsAsRead'
import { mayChange } from '../shared/guard'
import { type Goal, hasStatusOf } from '../shared/sheet'
import { pmsRejectGoal } from './goals.server'

/** Asks why, and returns the goal of this sheet. False where nothing was done. */
export async function rejectGoal(host: AnyView, container: Container, sheet: ShownGoals, goal: Goal) {
  // Checked before the question opens, so nobody writes a remark that can't be sent.
  if (!mayChange('approval')) return false
  const { Id, GoalName } = goal
  const question = {
    title: t('Return this goal?'),
    message: GoalName,
    about: `goal ${Id}`,
    btnText: t('Return'),
    isDanger: true,
  }
  // The server's own message is told if it gives one; the fixed text stands in for an empty one as
  // well, hence ||.
  const send = async (remark: string) =>
    toastAlert((await pmsRejectGoal(container, Id, remark)) || t('Goal Rejected.'))
  return askRemark(host, question, send, () => goalsAsRead(sheet, [goal]))
}

/** What has been decided already can't be decided again, but it can be turned. */
export const decisionButtons = (
  goal: Goal,
  onReturn: () => void,
  onApprove: () => void,
): TemplateResult => html`
  <button
    class="btn btn-light btn-sm flex-fill"
    aria-label=${`${t('Return')}: ${goal.GoalName}`}
    ?disabled=${hasStatusOf(goal, 'rejected')}
    @click=${onReturn}
  >
    <i class="bi bi-arrow-return-left"></i>${t('Return')}
  </button>
  <button
    class="btn btn-light btn-sm flex-fill"
    aria-label=${`${t('Approve')}: ${goal.GoalName}`}
    ?disabled=${hasStatusOf(goal, 'approved')}
    @click=${onApprove}
  >
    <i class="bi bi-check-lg"></i>${t('Approve')}
  </button>`
