import '../scholarship.css'
import { html, nothing, t } from '#frame/view'
import { icon } from '#ui/icon'
import { avatar } from '#ui/person'
import { section } from '#ui/section'
import type { ScholarshipApprover } from '../requests/requests.server'
import { approverMark } from '../rules'

/** The fields that name an approver and the level. */
export interface ApproverFields {
  name: 'name' | 'employeeName'
  level: 'sequenceNo' | 'levelId'
}

const marks = { parallel: 'P', current: icon('check') }

/** The approvers' pictures in their order, and the name of the one that was tapped. */
export function approverStrip(
  approvers: ScholarshipApprover[],
  { name, level }: ApproverFields,
  shown: number,
  onTap: (index: number) => void,
) {
  const named = approvers[shown]
  if (!named) return nothing
  const picture = (approver: ScholarshipApprover, index: number) => {
    const mark = approverMark(
      approver,
      approvers.filter(other => other[level] === approver[level]),
    )
    return html`<button
      class="btn scholarship-approver"
      type="button"
      aria-label=${approver[name] || t('Approver')}
      aria-pressed=${index === shown}
      @click=${() => onTap(index)}
    >
      ${avatar(approver[name], approver.employeePhoto)}
      <span class="count ${approver.isCurrent ? 'is-current' : ''}" aria-hidden="true">${mark && marks[mark]}</span>
    </button>`
  }
  return section(
    { title: t('Approvers') },
    html`<div class="d-flex flex-wrap gap-2 mb-2">${approvers.map(picture)}</div>
      <p aria-live="polite">
        <b class="d-block">${named[name]}</b>
        <small>${named.employeeCode} ( ${t('Level')}: ${named[level]} )</small>
      </p>`,
  )
}
