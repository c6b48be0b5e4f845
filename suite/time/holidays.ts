/*
 * Answers which holidays a year has, which years can be shown and which attributes exist, counting
 * from the company's today.
 */
import { holidaysOf, todayOf } from '#suite/calendar'
import type { Company } from '#suite/company'
import type { Answers } from '#suite/suite'

const yearOf = (company: Company) => Number(todayOf(company).slice(0, 4))

export const microService: Answers['microService'] = {
  // With today in 2025 this gives 2024, 2025 and 2026.
  get_leave_years: ({ company }) => [-1, 0, 1].map(more => ({ displayYear: yearOf(company) + more })),
  // Without a year the current one counts.
  getHolidayList: ({ company, query }) =>
    holidaysOf(query.year ?? yearOf(company)).filter(day => query.attribute !== 'office' || !day.isOptional),
  getHolidayAttributes: () => [
    { value: 'plant', html: 'Plants', isOwn: true },
    { value: 'office', html: 'Head office', isOwn: false },
  ],
}
