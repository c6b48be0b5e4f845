import type { TemplateResult } from 'lit'
import type { Address } from '../../frame/pages'
import { canOpen } from '../../frame/pages'
import { sessionVars } from '../../session/vars'
import { icon } from '../../ui/icon'

export interface Entry {
  label: string
  icon: TemplateResult
  route: Address
  /** Offered only where the company's flag of this name is "Y". */
  flag?: string
}

export const entries: Entry[] = [
  { label: 'Home', icon: icon('house'), route: 'home' },
  { label: 'Holiday List', icon: icon('calendar-heart'), route: 'holiday_list', flag: 'HolidayList' },
]

/** Whether the user sees an entry: the company offers it and its page stands. */
export const isOffered = ({ flag, route }: Entry) =>
  canOpen(route) && (!flag || sessionVars.pageNavigationObject?.[flag] === 'Y')
