/*
 * Draws the tab bar: links to the pages that the user may open, then a button that opens the whole
 * menu. The tabs come from a fixed list, which every render filters with canOpen and compares with
 * sessionVars.currentPage, so no choice of tab is stored in the view.
 */
import { header } from '../../frame/header'
import { openMenu } from '../../frame/menu'
import { type Address, canOpen } from '../../frame/pages'
import { html, t, View } from '../../frame/view'
import { sessionVars } from '../../session/vars'
import { icon } from '../../ui/icon'

declare global {
  interface Views {
    bottomMenu: BottomMenu
  }
}

/**
 * route serves the link and the access check, while page is compared with sessionVars.currentPage.
 * The two can differ, as my_swipes and mySwipes do, so a new tab needs both.
 */
const items: { label: string; icon: unknown; route: Address; page: string }[] = [
  { label: 'Home', icon: icon('house'), route: 'home', page: 'home' },
  { label: 'Attendance', icon: icon('calendar2-week'), route: 'my_swipes', page: 'mySwipes' },
  { label: 'Requests', icon: icon('send'), route: 'transaction', page: 'transaction' },
  { label: 'Approvals', icon: icon('check-square'), route: 'approvals', page: 'approvals' },
]

export default class BottomMenu extends View {
  constructor() {
    super()
    header.watch(this)
  }

  override render() {
    return html`
      <nav class="app-tabs" aria-label=${t('Main')}>
        ${items
          .filter(({ route }) => canOpen(route))
          .map(({ label, icon, route, page }) => {
            const isActive = sessionVars.currentPage === page
            return html`<a class="tab ${isActive ? 'active' : ''}" aria-current=${isActive ? 'page' : 'false'} href="#${route}">
              ${icon}${t(label)}
            </a>`
          })}
        <button class="tab trigger_menu_h" @click=${openMenu}><i class="bi bi-grid"></i>${t('Menu')}</button>
      </nav>`
  }
}
