import { html, type TemplateResult } from 'lit'
import { t } from '#base/translate'
import { toastAlert } from '#frame/toast'
import type { AnyView } from '#frame/view'
import { askRemark } from '#ui/askRemark'
import type { Container } from '../shared/container'
import { mayChange } from '../shared/guard'
import { type Goal, hasStatusOf } from '../shared/sheet'
import { pmsRejectGoal } from './goals.server'

/** Asks why, and returns the goal. False where nothing was done. */
export async function rejectGoal(host: AnyView, container: Container, { Id, GoalName }: Goal) {
  if (!mayChange('approval')) return false
  const question = { title: t('Return this goal?'), message: GoalName, btnText: t('Return'), isDanger: true }
  const send = async (remark: string) =>
    toastAlert((await pmsRejectGoal(container, Id, remark)) || t('Goal Rejected.'))
  return askRemark(host, question, send)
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
