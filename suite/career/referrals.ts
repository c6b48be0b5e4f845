import type { Candidate } from '#features/career/referrals/referrals.server'
import type { Sent } from '#suite/sent'
import { type Answers, kept } from '#suite/suite'

/** The candidates whom each employee recommended, by the employee's code, the newest first. */
export const referralsOf = kept(
  () =>
    new Map<string, Sent<Candidate>[]>([
      [
        'E1001',
        [
          {
            CandidateID: 'C31',
            FirstName: 'Ritu',
            LastName: 'Bansal',
            EmailID: 'ritu.bansal@mail.example',
            MobileNumber: '9822012345',
            Status: 'Interview planned',
            ReferredOn: '12/12/2026',
          },
          {
            CandidateID: 'C27',
            FirstName: 'Karthik',
            LastName: 'Subramanian',
            EmailID: 'karthik.s@mail.example',
            MobileNumber: '9822054321',
            Status: 'Received',
            ReferredOn: '30/11/2026',
          },
        ],
      ],
    ]),
)

export const core: Answers['core'] = {
  getReferredCandidates({ company, person, body }) {
    const start = (Number(body.PageIndex) - 1) * Number(body.PageSize)
    const own = referralsOf(company).get(person.code) ?? []
    return { Candidatelist: own.slice(start, start + Number(body.PageSize)) }
  },
}
