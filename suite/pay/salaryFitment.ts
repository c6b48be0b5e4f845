/*
 * Keeps one salary fitment as the detail of a request that waits for approval, and answers with
 * that detail when it is opened. The key "fitment" joins the two halves and must stay the same in
 * both.
 */
import type { getSalaryFitmentDetails } from '#features/pay/salaryFitment/salaryFitment.server'
import { detail, waiting } from '#suite/approvals/waiting'
import type { Company } from '#suite/company'
import { base64, pdf } from '#suite/pdf'
import type { NewRequest } from '#suite/requests'
import type { Answers } from '#suite/suite'
import type { SentFor } from '#suite/wanted'

/**
 * Leaves out the document, because it is made from the fitment at each request and not stored with
 * it.
 */
type Fitment = Omit<Exclude<SentFor<typeof getSalaryFitmentDetails>, unknown[]>, 'document'>

export const microService: Answers['microService'] = {
  async getSalaryFitmentDetails(asking) {
    // The cast checks nothing: whatever is stored under this key has to be a Fitment.
    const fitment = detail('fitment')(asking) as Fitment
    const document = pdf('Salary fitment', [String(fitment.salaryInfo?.CandidateName)])
    return { ...fitment, document: `data:application/pdf;base64,${await base64(document)}` }
  },
}

export function requests(company: Company): NewRequest[] {
  // Nothing computes these figures, so change them together: 468,000 + 234,000 + 234,000 is the
  // gross of 936,000, and 84,000 more makes the CTC of 1,020,000, which is 21.4 % above 840,000.
  const fitment: Fitment = {
    salaryInfo: {
      CandidateName: 'Rohan Bhosale',
      CurrentCTC: 840_000,
      CTC: 1_020_000,
      PercentageHike: 21.4,
      GrossSalary: 936_000,
      VariableAmount: 84_000,
      Remarks: null,
      SalaryDeviationRemarks: '₹20,000 above the grade: he knows our dyeing line from the maker’s side.',
    },
    salaryBreakup: [
      { component: 'Basic pay', monthly: 39_000, yearly: 468_000 },
      { component: 'House rent allowance', monthly: 19_500, yearly: 234_000 },
      { component: 'Special allowance', monthly: 19_500, yearly: 234_000 },
      { component: 'Variable pay', monthly: 7_000, yearly: 84_000 },
    ],
  }
  return [
    waiting(
      company,
      'H1001',
      ['CompensationAndBenefits', 'SalaryFitment'],
      'Salary fitment of Rohan Bhosale',
      92,
      { fitment },
      { approvers: ['M1001'] },
    ),
  ]
}
