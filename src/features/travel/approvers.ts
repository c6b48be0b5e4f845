import { showPopup } from '#frame/popups'
import { html, t } from '#frame/view'
import { decisionBadge } from '#ui/badge'
import { avatar } from '#ui/person'
import { getTravelApprovers } from './travel.server'

/** Shows who decides on a request, or would on a new one. */
export async function showApprovers(id?: unknown) {
  const approvers = await getTravelApprovers(id)
  const rows = approvers.map(
    ({ ApproverName, Level, Status }, index) => html`<li class="list-group-item px-0">
      ${avatar(ApproverName)}
      <span><b>${ApproverName}</b><small>${t('Level')} ${Level ?? index + 1}</small></span>
      ${decisionBadge(Status)}
    </li>`,
  )
  await showPopup('travelApproverPopup', {
    renderElement: rows.length ? html`<ol class="list-group">${rows}</ol>` : undefined,
  })
}
