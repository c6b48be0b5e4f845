import { inOneLine, joinNames } from '#base/lines'
import { html, nothing, t } from '#frame/view'
import { badge } from '#ui/badge'
import { callLink } from '#ui/callLink'
import { facts } from '#ui/facts'
import type { Hospital, NodalOfficer } from './medical.server'

export const officerCard = ({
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

export const hospitalCard = ({ hospitalName, address, city, contactNumber }: Hospital) => html`
  <article class="border-top py-3">
    <h2>${hospitalName || t('Hospital')}</h2>
    <small class="d-block">${inOneLine(address, city)}</small>
    ${t('Phone')}: <b>${contactNumber ? callLink(contactNumber) : '-'}</b>
  </article>`
