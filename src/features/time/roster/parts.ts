import './roster.css'
import { getColorCodes } from '#base/checks'
import type { Day } from '#base/days'
import { html, nothing, t } from '#frame/view'
import { daySpan } from '#ui/dayName'
import { avatar } from '#ui/person'
import { failedLine } from '#ui/states'
import type { Days, RosterEmployee, RosterShift } from './roster.server'
import { noShift, shiftIdOn } from './rules'
import { isUpToDate, refreshRoster, roster, rosterPhoto } from './store'

export const rosterName = ({ EmployeeName, EmployeeCode }: RosterEmployee) => EmployeeName || EmployeeCode

export const rosterDaysText = ({ from, to }: Days) => daySpan(from, to)

export const plainShift = (ShiftId: string, ShiftName: string): RosterShift => ({
  ShiftId,
  sentId: ShiftId,
  ShiftName,
  shiftColorCodeId: '',
})

export function shiftOn(employee: RosterEmployee, day: Day): RosterShift {
  const ShiftId = shiftIdOn(employee, day)
  const { shiftList, hasNoShifts } = roster().value
  const known = shiftList.find(shift => shift.ShiftId === ShiftId)
  if (known) return known
  // Until the shifts have come, nobody knows its name.
  const other = shiftList.length || hasNoShifts ? t('Other shift') : ''
  return plainShift(ShiftId, ShiftId === noShift ? t('No shift') : other)
}

/** A shift's name behind its colour. */
export function shiftLabel({ ShiftName, shiftColorCodeId }: RosterShift) {
  const colour = getColorCodes(shiftColorCodeId)
  return html`${colour ? html`<i class="shift-dot" style="background: ${colour}"></i>` : nothing}${ShiftName}`
}

/** What a row says of a person; with a day, their shift on it. */
export const rosterPerson = (employee: RosterEmployee, day?: Day) => html`
  ${avatar(rosterName(employee), rosterPhoto(employee))}
  <span><b>${rosterName(employee)}</b> <small>${employee.EmployeeCode}</small></span>
  ${day ? html`<small class="roster-shift">${shiftLabel(shiftOn(employee, day))}</small>` : nothing}`

/** Says that a refresh didn't come, after a change, a search or a filter; or that the shifts alone are missing. */
export function outdatedLine() {
  const { loading, hasNoShifts } = roster().value
  const error = !loading && (!isUpToDate() || hasNoShifts)
  return failedLine(
    { error, load: () => refreshRoster() },
    isUpToDate() ? t('The shifts did not load') : t('The roster is not up to date'),
  )
}

interface Choice {
  label: unknown
  isChosen: boolean
  onTap: () => void
}

/** Chips to switch on and off, in a sheet. */
export const choiceChips = (label: string, choices: Choice[]) => html`
  <div class="roster-choices" role="group" aria-label=${label}>
    ${choices.map(
      ({ label, isChosen, onTap }) =>
        html`<button class="chip ${isChosen ? 'active' : ''}" type="button" aria-pressed=${isChosen} @click=${onTap}>
          ${label}
        </button>`,
    )}
  </div>`
