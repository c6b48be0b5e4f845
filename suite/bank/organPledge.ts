import { type Answers, kept } from '#suite/suite'

/** Who has pledged an organ, by the employee's code. */
export const donorsOf = kept(() => new Set(['P1001']))

export const microService: Answers['microService'] = {
  isEmployeeDonor: ({ company, person }) => donorsOf(company).has(person.code),
}
