/*
 * Renders approvers as an ordered list in a titled section, keeping the order in which they are
 * given. A missing level falls back on the position, so the first row shows 1, but a level of 0 is
 * shown as it is.
 */
import { html, nothing, t } from '#frame/view'
import { decisionBadge } from '#ui/badge'
import { avatar, faceOf } from '#ui/person'
import { section } from '#ui/section'
import type { ClaimApprover } from './approvers.server'

const row = ({ name, code, photo, level, status }: ClaimApprover, index: number) => html`
  <li class="list-group-item">
    ${avatar(name, faceOf(code, photo))}
    <span><b>${name || t('Approver')}</b><small>${t('Level')} ${level ?? index + 1}</small></span>
    ${decisionBadge(status)}
  </li>`

/** Who decides on a claim, in turn; nothing where they aren't known. */
export const approverChain = (approvers: ClaimApprover[] | undefined, title = t('Approval process')) =>
  approvers?.length ? section({ title }, html`<ol class="list-group">${approvers.map(row)}</ol>`) : nothing
