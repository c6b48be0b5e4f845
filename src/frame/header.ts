import { Shared } from '#base/shared'
import type { MenuKey } from './routes'

const beforeLogin = {
  title: '',
  /** The whole header bar. */
  isShown: false,
  bottomMenu: false,
  menuButton: true,
  back: false,
  approvals: true,
  notifications: true,
  search: false,
  isSearching: false,
  placeholder: '',
  /** A line under the title, as "Online" in a chat. */
  status: '',
  /** How many rows are chosen; a bar to choose all or none stands in place of the title. */
  selectedCount: undefined as number | undefined,
  add: false,
  toggle: false,
  /** The view that a tap on the toggle brings. */
  toggleIcon: 'list' as 'list' | 'grid',
  contactCard: false,
  /** The running trip's id, the empty text while there is none; undefined where trips can't be claimed. */
  tripId: undefined as string | undefined,
  /** The page offers to start a trip; one that runs is shown on every page. */
  tripStart: false,
  /** The footer, where the page has quick actions. */
  footer: false,
  /** A tap on the title does what the menu button does. */
  titleMenu: false,
  /** The menu entry of the page, by its key. */
  selected: '' as MenuKey | '',
  pendingActions: 0,
  /** How many notifications are new. */
  news: 0,
}

/** What the header, the bottom bar and the menus show around the page. */
export const header = new Shared({ ...beforeLogin })

/** Many a page keeps what the page before left in the header; the next person's must find nothing there. */
export const resetHeader = () => header.set(beforeLogin)
