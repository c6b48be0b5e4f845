/*
 * Gives approvers the details and letters of a transfer, and provides a company with one transfer
 * that waits for its decision. That transfer is stored under the key transfer, the one that
 * getTransferRequest is set up with. Letters are worded by transferInWords, the same function that
 * words the letter sent on approval.
 */
import { addDays } from '#base/days'
import { requestOf } from '#suite/approvals/approvals'
import { detail, waiting } from '#suite/approvals/waiting'
import { dashed, todayOf } from '#suite/calendar'
import { type Company, nameOf, personOf } from '#suite/company'
import { addressOf } from '#suite/files'
import { writeLetter } from '#suite/profile/documents'
import type { NewRequest } from '#suite/requests'
import type { Answers } from '#suite/suite'
import { letters, transferInWords } from './transferRequests'

export const microService: Answers['microService'] = { getTransferRequest: detail('transfer') }

export const core: Answers['core'] = {
  getTransferSasUrl({ company, person, body }) {
    // The request is looked up only if the name is that of a known letter. Other names, and
    // letters without a request, get the address of a stored file.
    const letter = letters.find(({ LetterPath }) => LetterPath === body.FileName)
    const request = letter && requestOf({ company, person, body: { ID: body.Recordid } })
    return {
      Message: request
        ? writeLetter(company, letter.LetterName, transferInWords(company, request, letter))
        : `${addressOf(body.FileName)}?sig=demo`,
    }
  },
}

export function requests(company: Company): NewRequest[] {
  const today = todayOf(company)
  const move = {
    EmployeeName: nameOf(personOf(company, 'E1009')),
    InitiatedBy: nameOf(personOf(company, 'H1001')),
  }
  const effective = addDays(today, 31)
  // Letter 2 is the plain transfer order from the shared list; 'No letter' is added as number 1
  // here. The second attribute recommends nothing, so transferInWords leaves it out.
  const transfer = {
    action: 'Change of place',
    initiator: 'Employee',
    effectiveDate: dashed(effective),
    applicableLetterId: 2,
    attributes: [
      {
        ...move,
        Attribute: 'Location',
        CurrentAttribute: 'Plant 2, Pune',
        RecommendedAttribute: 'Plant 4, Surat',
      },
      { ...move, Attribute: 'Reporting manager', CurrentAttribute: nameOf(personOf(company, 'M1001')) },
    ],
    letters: [{ LetterId: 1, LetterName: 'No letter' }, ...letters],
    history: [{ ...move, CreatedDate: dashed(addDays(today, -2)), Remark: 'Asked for by the employee' }],
  }
  return [
    waiting(
      company,
      'E1009',
      ['transfer', 'Transfer'],
      'Transfer to Plant 4, Surat',
      103,
      { transfer },
      { askedBy: 'H1001', from: effective, to: effective },
    ),
  ]
}
