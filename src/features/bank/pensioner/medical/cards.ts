/*
 * Draws the cards for hospitals and nodal officers, and the choice of a circle above the officers.
 * The functions hold no state: the caller keeps the chosen circle, passes it in, and gets a new
 * one through `choose`.
 */
import { inOneLine, joinNames } from '#base/lines'
import { html, nothing, t } from '#frame/view'
import { badge } from '#ui/badge'
import { callLink } from '#ui/callLink'
import { select } from '#ui/choices'
import { facts } from '#ui/facts'
import type { Hospital, NodalOfficer } from './medical.server'

const officerCard = ({
  circleName,
  firstName,
  lastName,
  employeeCode,
  email,
  mobileNumber,
}: NodalOfficer) => html`
  <article class="stack border-top py-3">
    ${circleName ? html`<div>${badge('primary', circleName)}</div>` : nothing}
    ${facts(
      {
        Name: joinNames(firstName, lastName),
        'PF Index': employeeCode,
        Email: email,
        'Mobile Number': mobileNumber && callLink(mobileNumber),
      },
      { missing: '-', isInPairs: true },
    )}
  </article>`

/** The officers of one circle, which the user chooses where there are several, or of all. */
export function officersByCircle(all: NodalOfficer[], chosen: string, choose: (circle: string) => void) {
  // The set keeps each circle once, in the order in which the officers come. Officers without a
  // circle add no choice, and with fewer than two circles the select is left out.
  const circles = [...new Set(all.map(({ circleName }) => circleName))].filter(Boolean)
  // A choice that is not among the circles filters nothing, so the empty choice shows everybody.
  // Once a real circle is chosen, officers without one are hidden.
  const isSought = ({ circleName }: NodalOfficer) => !circles.includes(chosen) || circleName === chosen
  return html`
    ${
      circles.length > 1
        ? select({
            id: 'officerCircle',
            label: t('Circle'),
            value: chosen,
            empty: t('All circles'),
            choices: circles.map(value => ({ value, label: value })),
            onChange: choose,
          })
        : nothing
    }
    ${all.filter(isSought).map(officerCard)}`
}

export const hospitalCard = ({ hospitalName, address, city, contactNumber }: Hospital) => html`
  <article class="border-top py-3">
    <h2>${hospitalName || t('Hospital')}</h2>
    <small class="d-block">${inOneLine(address, city)}</small>
    ${t('Phone')}: <b>${contactNumber ? callLink(contactNumber) : '-'}</b>
  </article>`
