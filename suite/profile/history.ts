/*
 * Tells where a person worked and lived before. Newcomers have neither: they get an empty object
 * and an empty list. Both answers are made up from fixed texts and the company's own dates, so
 * nothing is stored.
 */
import { financialYear, writeDay } from '#base/days'
import { firstDayOf } from '#suite/calendar'
import type { Company, Person } from '#suite/company'
import { promotionsOf } from '#suite/growth/talent/promotions'
import type { Answers } from '#suite/suite'
import { isNewcomer } from './configuration'

export const employmentHistory = (company: Company, person: Person): Record<string, string | null> =>
  isNewcomer(person)
    ? {}
    : {
        'Previous employer': 'Sahyadri Mills',
        'Position there': 'Graduate trainee',
        'Joined us on': writeDay(person.joined, 'D MMM YYYY'),
        'Present position': person.designation,
        'Last promotion': writeDay(promotionsOf(company, person)[0], 'D MMM YYYY') || null,
      }

export const microService: Answers['microService'] = {
  getResidentialDetails({ company, person, query }) {
    const { year } = financialYear(firstDayOf(company))
    // parseInt stops at the first character that is no digit, so '2025-26' gives 2025 and the year
    // that holds 2025-04-01.
    const asked = financialYear(`${Number.parseInt(query.financialYear!, 10)}-04-01`)
    const residences = [
      {
        accommodationType: 'Rented house',
        address: 'Flat 12, Green Meadows, Baner, Pune 411045',
        fromDate: `${year}-04-16T00:00:00`,
        toDate: null,
        monthlyRent: 18_500,
      },
      {
        accommodationType: 'Company quarters',
        address: 'Block C, Staff Colony, Plant 2, Pune 411019',
        fromDate: `${year}-04-01T00:00:00`,
        toDate: `${year}-04-15T00:00:00`,
        monthlyRent: null,
      },
    ]
    // Keeps the residences that overlap the year asked for; one without an end still lasts. ISO
    // dates sort as text, so no parsing is needed. Quarters left on 2025-04-15 are missing from
    // the year that starts in April 2026.
    return isNewcomer(person)
      ? []
      : residences.filter(
          ({ fromDate, toDate }) => fromDate <= asked.last && (!toDate || toDate >= asked.first),
        )
  },
}
