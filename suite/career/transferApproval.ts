import { addDays } from '#base/days'
import { detail, waiting } from '#suite/approvals/waiting'
import { dashed, todayOf } from '#suite/calendar'
import { type Company, nameOf, personOf } from '#suite/company'
import { addressOf } from '#suite/files'
import { letterFile } from '#suite/profile/documents'
import type { NewRequest } from '#suite/requests'
import type { Answers } from '#suite/suite'

export const microService: Answers['microService'] = { getTransferRequest: detail('transfer') }

export const core: Answers['core'] = {
  getTransferSasUrl: ({ body }) => ({ Message: `${addressOf(body.FileName)}?sig=demo` }),
}

export function requests(company: Company): NewRequest[] {
  const today = todayOf(company)
  const move = {
    EmployeeName: nameOf(personOf(company, 'E1009')),
    InitiatedBy: nameOf(personOf(company, 'H1001')),
  }
  const effective = addDays(today, 31)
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
    letters: [
      { LetterId: 1, LetterName: 'No letter' },
      { LetterId: 2, LetterName: 'Transfer order', LetterPath: 'Transfer order.pdf' },
      { LetterId: 3, LetterName: 'Transfer order with relocation', LetterPath: 'Relocation order.pdf' },
    ],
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

const moved = [
  'You are transferred to the place, and from the day, that your request names.',
  'Your pay and your grade stay as they are.',
]

export const files: Answers['files'] = {
  ...letterFile('Transfer order', ...moved),
  ...letterFile('Relocation order', ...moved, 'The company pays for the move of your household.'),
}
