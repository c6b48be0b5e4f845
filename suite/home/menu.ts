/*
 * Serves one fixed menu to everybody and keeps the sorting that each person saved last.
 */
import type { EmployeeMenuItem, MenuSorting } from '#features/home/menu/menu.server'
import { type Answers, kept } from '#suite/suite'

/** Each person's pinned entries, by the person's code. */
export const sortingsOf = kept(() => new Map<string, MenuSorting>())

const menu: EmployeeMenuItem[] = [
  { screenCode: 'Attendance', screenDescription: 'Attendance' },
  { screenCode: 'HRHandbook', screenDescription: 'HR handbook' },
  { screenCode: 'SocialWall', screenDescription: 'Social wall' },
  { screenCode: 'Elvora', screenDescription: 'Elvora' },
]

export const microService: Answers['microService'] = {
  employeeMenu: () => ({ menu }),
  // Whoever has saved nothing yet gets an empty sorting instead of null.
  getMenuSorting: ({ company, person }) =>
    sortingsOf(company).get(person.code) ?? { source: 'mobile', menuUdt: [] },
  // The body replaces the former sorting as a whole; nothing is merged.
  updateMenuSorting({ company, person, body }) {
    sortingsOf(company).set(person.code, body)
  },
}
