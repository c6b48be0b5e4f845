/*
 * Draws a request's approvers as a row of buttons, with the details of the selected one below. It
 * keeps no state: the caller holds the index in `shown` and changes it through `onTap`.
 */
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

/**
 * Looked up by what `approverMark` returns, so each mark it can give needs an entry here.
 */
const marks = {
  parallel: { sign: 'P', meaning: 'Shares this level with another approver' },
  current: { sign: icon('check'), meaning: 'Gets the request first' },
}

/** The approvers' pictures in their order, and the name of the one that was tapped. */
export function approverStrip(
  approvers: ScholarshipApprover[],
  { name, level }: ApproverFields,
  shown: number,
  onTap: (index: number) => void,
) {
  const named = approvers[shown]
  // An empty list or an index outside it hides the whole section, heading included.
  if (!named) return nothing
  const markOf = (approver: ScholarshipApprover) => {
    // The second argument includes the approver itself. With levels 1, 2 and 2, the first approver
    // comes with a list of one and the others with a list of two.
    const mark = approverMark(
      approver,
      approvers.filter(other => other[level] === approver[level]),
    )
    return mark && marks[mark]
  }
  const meaning = markOf(named)?.meaning
  const picture = (approver: ScholarshipApprover, index: number) =>
    html`<button
      class="btn scholarship-approver"
      type="button"
      aria-label=${approver[name] || t('Approver')}
      aria-pressed=${index === shown}
      @click=${() => onTap(index)}
    >
      ${avatar(approver[name], approver.employeePhoto)}
      <span class="count ${approver.isCurrent ? 'is-current' : ''}" aria-hidden="true">${markOf(approver)?.sign}</span>
    </button>`
  return section(
    { title: t('Approvers') },
    html`<div class="d-flex flex-wrap gap-2 mb-2">${approvers.map(picture)}</div>
      <p aria-live="polite">
        <b class="d-block">${named[name]}</b>
        <small>${named.employeeCode} ( ${t('Level')}: ${named[level]} )</small>
        ${meaning ? html`<small class="d-block">${t(meaning)}</small>` : nothing}
      </p>`,
  )
}
