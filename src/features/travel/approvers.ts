/*
 * Fetches the approvers and lists them in a popup, each with face, level and decision. A row
 * without a Level is numbered by its place, so the first shows 1.
 */
import { showPopup } from '#frame/popups'
import { html, t } from '#frame/view'
import { decisionBadge } from '#ui/badge'
import { avatar, faceOf } from '#ui/person'
import { getTravelApprovers } from './travel.server'

/** Shows who decides on a request, or would on a new one. */
export async function showApprovers(id?: unknown) {
  const approvers = await getTravelApprovers(id)
  const rows = approvers.map(
    (
      { ApproverCode, ApproverPhoto, ApproverName, Level, Status },
      index,
    ) => html`<li class="list-group-item px-0">
      ${avatar(ApproverName, faceOf(ApproverCode, ApproverPhoto))}
      <span><b>${ApproverName}</b><small>${t('Level')} ${Level ?? index + 1}</small></span>
      ${decisionBadge(Status)}
    </li>`,
  )
  // With no rows renderElement is undefined, so no empty list is drawn.
  await showPopup('travelApproverPopup', {
    renderElement: rows.length ? html`<ol class="list-group">${rows}</ol>` : undefined,
  })
}
