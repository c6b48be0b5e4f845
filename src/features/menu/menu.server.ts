/*
 * Reads the employee's menu, and reads and writes the pinned entries, all as requests to the
 * micro-service with the same quiet option.
 */
import { microService } from '../../server/servers'

const quiet = { quiet: true } as const

export interface EmployeeMenuItem {
  screenCode: string
  screenDescription?: string
}

export const employeeMenu = () => microService.get<{ menu?: EmployeeMenuItem[] }>('employeeMenu', {}, quiet)

/** The user's pinned entries: the whole list goes out at each change. */
export interface MenuSorting {
  /**
   * The same literal goes out when the list is read, so both directions name one source.
   */
  source: 'mobile'
  menuUdt: { screenCode: string; sortingOrder: number }[]
}

export const getMenuSorting = () =>
  microService.get<MenuSorting>('getMenuSorting', { source: 'mobile' }, quiet)

export const updateMenuSorting = (sorting: MenuSorting) =>
  microService.post('updateMenuSorting', sorting, quiet)
