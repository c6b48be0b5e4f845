import type { Company, Person } from '#suite/company'
import { requestsOf } from '#suite/requests'

/** The last working day of whoever has an accepted resignation. */
export const lastDayOf = (company: Company, { code }: Person) =>
  requestsOf(company).findLast(
    ({ employee, module, status }) => employee === code && module === 'ESEP' && status === 'Approved',
  )?.to

export const isEmployedOn = (company: Company, person: Person, date: string) =>
  person.joined <= date && date <= (lastDayOf(company, person) ?? date)
