/*
 * Draws the bar with the main tabs and the button that opens the menu. Each tab takes its address,
 * offer and count from its entry in the menu's table, and a click goes through launchFrom. The bar
 * draws itself again when the header or the unread messages change, and once more after
 * prepareMenu.
 */
import type { TemplateResult } from 'lit'
import { unreadMessages } from '#features/company/chat/unread'
import { header } from '#frame/header'
import { openMenu } from '#frame/menu'
import { html, nothing, t, View } from '#frame/view'
import { icon } from '#ui/icon'
import { entryCount, entryOf, isOffered, routeOf, type Trigger } from './entries'
import { launchFrom } from './launch'
import { prepareMenu } from './prepareMenu'

/**
 * These labels replace the entries' own: 'Requests' leads to what the menu calls 'Transaction
 * History'.
 */
const tabs: { trigger: Trigger; label: string; activeIcon: TemplateResult }[] = [
  { trigger: 'showHome', label: 'Home', activeIcon: icon('house-fill') },
  { trigger: 'showAttendanceManagement', label: 'Attendance', activeIcon: icon('calendar2-week-fill') },
  { trigger: 'showMyTransactionHistory', label: 'Requests', activeIcon: icon('send-fill') },
  { trigger: 'showApprovals', label: 'Approvals', activeIcon: icon('check-square-fill') },
]

export default class BottomMenu extends View {
  constructor() {
    super()
    header.watch(this)
    unreadMessages.watch(this)
  }

  override async init() {
    await prepareMenu()
    this.requestUpdate()
  }

  private tab({ trigger, label, activeIcon }: (typeof tabs)[number]) {
    const entry = entryOf(trigger)
    if (!isOffered(entry)) return nothing
    const address = `#${routeOf(entry)}`
    // The whole hash has to match, so '#approvals/17' marks no tab, although '#approvals' does.
    const isActive = location.hash === address
    return html`<a
      class="tab ${isActive ? 'active' : ''}"
      aria-current=${isActive ? 'page' : 'false'}
      href=${address}
      @click=${launchFrom(trigger)}
    >
      ${isActive ? activeIcon : entry.icon}${t(label)}
      ${entryCount(entry)}
    </a>`
  }

  private menuCount() {
    // Chat has no tab of its own, so its unread messages are counted on the menu button.
    const chat = entryOf('showChatList')
    return isOffered(chat) ? entryCount(chat) : nothing
  }

  override render() {
    // Where there is room for a rail it stands beside every page.
    return html`
      <nav class="app-tabs ${header.value.bottomMenu ? '' : 'is-rail'}" aria-label=${t('Main')}>
        ${tabs.map(tab => this.tab(tab))}
        <button class="tab trigger_menu_h" @click=${openMenu}>
          <i class="bi bi-grid"></i>${t('Menu')} ${this.menuCount()}
        </button>
      </nav>`
  }
}
