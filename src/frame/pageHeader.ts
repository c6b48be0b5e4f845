/*
 * Turns a page's row in the table into one change of the shared header state. The status, the
 * selection count and the marked entry are set first, for every page. The row's codes then decide
 * which other values join the change, and whatever is left out of it stays as the page before had
 * it.
 */
import { settings } from '#base/settings'
import { t } from '#base/translate'
import { user } from '#base/user'
import { header } from './header'
import { type HeaderCode, type PageRow, pages } from './routes'

const withoutBack = ['home', 'landingPage', 'pensionerDashboardLayout', 'userLogin', 'forgotPassword']

/** Fits the header to a page that is being loaded. A page without a row keeps what the page before left. */
export function updateHeader(page: keyof Pages, ownTitle?: string) {
  const row: PageRow | undefined = pages[page as keyof typeof pages]
  header.set({ status: '', selectedCount: undefined, selected: row?.[2] ?? '' })
  // A header already on show stays as it is; only a hidden one is brought back, and only while
  // somebody is signed in.
  if (!row) {
    // The login page leaves nothing to keep.
    if (user && !header.value.isShown)
      header.set({ isShown: true, bottomMenu: true, menuButton: true, back: true, title: '' })
    return
  }
  const [, title, , ...codes] = row
  const has = (code: HeaderCode) => codes.includes(code)
  const change: Partial<typeof header.value> = {
    isShown: !has('noHeader'),
    back: !withoutBack.includes(page),
    tripStart: has('tripStart'),
  }

  // An empty title also leaves the former one in place.
  if (!has('keepTitle')) {
    const shown = ownTitle || (has('untranslated') ? title : t(title))
    if (shown) change.title = shown
  }
  // Without a code the bar, the menu button and the bell are shown, while search, add and toggle
  // are off. A `keep` code wins over its partner, which is then not read.
  if (!has('keepBottomMenu')) change.bottomMenu = !has('noBottomMenu')
  if (!has('keepMenuButton')) change.menuButton = !has('noMenuButton')
  if (!has('keepBell')) change.approvals = !has('noBell')
  if (!has('keepSearchButton')) change.search = has('search')
  if (!has('keepSearchText')) change.isSearching = false
  if (!has('keepAddButton')) change.add = has('addShown')
  if (!has('keepToggle')) change.toggle = has('toggleShown')
  if (has('listIcon')) change.toggleIcon = 'list'
  if (has('gridIcon')) change.toggleIcon = 'grid'
  // Such a company has none, whatever page the user comes back to first.
  if (has('histHidden') || settings.isSelvaneCustomer) change.notifications = false
  else if (has('histBySelvane')) change.notifications = true
  // These have no default: a row that names neither code changes nothing, and of two opposite
  // codes the later line wins.
  if (has('footerShown')) change.footer = true
  if (has('footerHidden')) change.footer = false
  if (has('titleMenu')) change.titleMenu = true
  if (has('titleUnhooked')) change.titleMenu = false
  // The text follows the colon: `placeholder:Name` gives `t('Name')`.
  const placeholder = codes.find(code => code.startsWith('placeholder:'))
  if (placeholder) change.placeholder = t(placeholder.slice('placeholder:'.length))
  header.set(change)
}
