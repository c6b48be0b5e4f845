import { html } from '#frame/view'
import { dayText } from '#ui/dayName'
import { facts } from '#ui/facts'
import { avatar } from '#ui/person'
import type { PensionerDetail } from './staff.server'

/** Whose certificate staff are looking at. */
export const pensionerInfo = (pensioner: PensionerDetail['personalDetail']) => html`
  <div class="item p-0">
    ${avatar(pensioner.employeeName, pensioner.employeePicture, 'lg')}
    <span><b>${pensioner.employeeName}</b><small>${pensioner.employeeCode}</small></span>
  </div>
  ${facts(
    {
      'Date of birth': pensioner.dateOfBirth && dayText(pensioner.dateOfBirth),
      'Mobile Number': pensioner.mobileNumber,
      Email: pensioner.email,
      Branch: pensioner.branchName,
    },
    { missing: '-', isInPairs: true },
  )}`
