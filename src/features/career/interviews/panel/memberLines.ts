import { dotted } from '#base/lines'
import { html, nothing } from '#frame/view'
import { badge } from '#ui/badge'
import { avatar, faceOf } from '#ui/person'
import type { PanelMember } from './panel.server'

/** The content of a member's row. */
export const panelMemberLines = (
  { employeeName, employeeCode, designation, isChairman }: PanelMember,
  panelName = '',
) => html`
  ${avatar(employeeName, faceOf(employeeCode))}
  <span>
    <b>${employeeName || employeeCode}</b>
    <small>${dotted(employeeCode, designation)}</small>
    <small>${panelName}</small>
  </span>
  ${isChairman ? badge('primary', 'Chairman') : nothing}`
