/*
 * Draws the tabs for personal details, roles, approval path and history. Each tab function creates
 * its reads when called and returns a function that draws from them. The first call belongs to the
 * opening of a tab, the second to each render: calling the outer function at each render would
 * read everything again. The reads report to the host view, which draws anew as they come in.
 */
import { dotted } from '#base/lines'
import { type AnyView, html, nothing, type TemplateResult, t } from '#frame/view'
import { dayText } from '#ui/dayName'
import { facts } from '#ui/facts'
import { fold } from '#ui/fold'
import { avatar } from '#ui/person'
import { Fetched, failedLine } from '#ui/states'
import type { Position } from '../positions.server'
import {
  getPositionApproverAllModule,
  getPositionCodeEmployeePersonalInfo,
  getPositionCodePOSEMpDetails,
  getPositionCodeRoleholderHistory,
  getPositionRoleAndAccess,
} from './holder.server'

/** Starts a tab's reads, and gives what draws it. */
export type PositionTab = (host: AnyView, position: Position) => () => TemplateResult

export const personalTab: PositionTab = (host, { positionCode, holderCode, status }) => {
  const details = new Fetched(host, () => getPositionCodePOSEMpDetails(positionCode))
  // The personal data belong to the holder, so for a vacant position this gives undefined without
  // a request.
  const personal = new Fetched(host, async () =>
    holderCode ? getPositionCodeEmployeePersonalInfo(holderCode) : undefined,
  )
  // The two reads are shown together but do not wait for each other. Gender and the dates stay
  // blank until the personal data arrive; if those fail, a line below says so and the other facts
  // remain.
  return () => html`<div class="form">
    ${details.show(row =>
      facts(
        [
          ['Position code', positionCode],
          ['Status', t(status)],
          ['Reporting position', row.reportingPositionCode],
          ['Manager', row.manager],
          [row.empCodeLable || 'Employee code', row.empCode],
          ['Phone', row.connumber],
          ['Email', row.email],
          ['Gender', t(personal.value?.gender ?? '')],
          ['Date of birth', dayText(personal.value?.dateOfBirth)],
          ['Date of joining', dayText(personal.value?.dateOfJoining)],
        ],
        { isInPairs: true },
      ),
    )}
    ${failedLine(personal, t('The personal details did not load'))}
  </div>`
}

export const rolesTab: PositionTab = (host, { positionCode }) => {
  // Filters while reading, not while drawing: a position that holds none of the listed roles then
  // counts as empty and gets the text for that.
  const roles = new Fetched(host, async () =>
    (await getPositionRoleAndAccess(positionCode)).filter(({ isHeld }) => isHeld),
  )
  return () =>
    roles.show(
      held => html`<ul class="list-group">
        ${held.map(
          ({ name }) => html`<li class="list-group-item px-0">
            <span class="icon"><i class="bi bi-key"></i></span><span><b>${name || '-'}</b></span>
          </li>`,
        )}
      </ul>`,
      { empty: { title: t('This position has no roles') } },
    )
}

export const approvalPathTab: PositionTab = (host, { positionCode }) => {
  const path = new Fetched(host, () => getPositionApproverAllModule(positionCode))
  // The level is the index plus one, which is right only because `approvalPath` keeps a place for
  // each level. With "A", "" and "B" first, level 1 shows A, level 2 "-" and level 3 B; dropping
  // the empty one would move B to level 2.
  const levels = (approvers: string[]) =>
    facts(
      approvers.map((approver, index) => [`${t('Level')} ${index + 1}`, approver]),
      { missing: '-', isInPairs: true },
    )
  return () =>
    path.show(rows => html`${rows.map(({ module, approvers }) => fold(module || '-', levels(approvers)))}`, {
      empty: { title: t('No approver data exist.') },
    })
}

export const historyTab: PositionTab = (host, { positionCode }) => {
  const history = new Fetched(host, () => getPositionCodeRoleholderHistory(positionCode))
  // A missing date is dropped together with the dash, so a holder with only a start shows that one
  // date. The line for duration and remarks appears if either has text.
  return () =>
    history.show(
      holders => html`<ul class="list-group">
        ${holders.map(
          ({ name, code, employeePhoto, fromDate, toDate, duration, remarks }) => html`
            <li class="list-group-item px-0">
              ${avatar(name, employeePhoto)}
              <span>
                <b>${dotted(name, code) || '-'}</b>
                <small>${[fromDate, toDate].filter(Boolean).map(dayText).join(' – ')}</small>
                ${duration || remarks ? html`<small>${dotted(duration, remarks)}</small>` : nothing}
              </span>
            </li>`,
        )}
      </ul>`,
      { empty: { title: t('Nobody has held this position before') } },
    )
}
