/*
 * Serves the same fixed menu to whoever asks and keeps each person's sorting of it by company,
 * replaced whole at each update.
 */
import type { EmployeeMenuItem, MenuSorting } from '../src/features/menu/menu.server'
import { type Answers, kept } from './suite'

/** Each person's pinned entries, by the person's code. */
const sortings = kept(() => new Map<string, MenuSorting>())

const menu: EmployeeMenuItem[] = [
  { screenCode: 'Attendance', screenDescription: 'Attendance' },
  { screenCode: 'HRHandbook', screenDescription: 'HR handbook' },
]

export const microService: Answers['microService'] = {
  employeeMenu: () => ({ menu }),
  // Without a saved sorting the answer is an empty one, and reading stores nothing.
  getMenuSorting: ({ company, person }) =>
    sortings(company).get(person.code) ?? { source: 'mobile', menuUdt: [] },
  updateMenuSorting({ company, person, body }) {
    sortings(company).set(person.code, body)
  },
}
