/*
 * Draws the menu as a dialog at the side, with the user's name and photo, the offered entries and
 * a button to log out. The entries are filtered with isOffered at each render, so changed rights
 * or company flags show at the next one. Both ways out, an entry and the logout, hide the menu
 * first.
 */
import { hideMenu } from '../../frame/menu'
import { navigate } from '../../frame/pages'
import { confirm } from '../../frame/popups'
import { textMessages } from '../../frame/texts'
import { html, t, View } from '../../frame/view'
import { getEmployeeName } from '../../session/identity'
import { logoutApp } from '../../session/logout'
import { user } from '../../session/user'
import { avatar } from '../../ui/person'
import { type Entry, entries, isOffered } from './entries'

declare global {
  interface Views {
    sideMenu: SideMenu
  }
}

export default class SideMenu extends View {
  /**
   * Runs on the click, before the browser follows the link's own href, which names the same route.
   */
  private open(entry: Entry) {
    hideMenu()
    navigate(entry.route)
  }

  /**
   * The menu is gone before the question appears, and logoutApp runs only after a truthy answer;
   * otherwise the user stays logged in with the menu closed.
   */
  private async logout() {
    hideMenu()
    if (await confirm({ title: t(textMessages.messageSubject.logoutMessage), btnText: t('Log out') }))
      logoutApp()
  }

  override render() {
    return html`
      <aside class="offcanvas offcanvas-start show" role="dialog" aria-label=${t('Menu')} tabindex="-1">
        <div class="offcanvas-header">
          <div class="item p-0">
            ${avatar(getEmployeeName(), user?.EmployeePhoto, 'lg')}
            <span><b class="fs-5">${user?.FirstName} ${user?.LastName}</b><small>${user?.Designation}</small></span>
          </div>
          <button class="btn btn-icon" aria-label=${t('Close menu')} @click=${hideMenu}><i class="bi bi-x-lg"></i></button>
        </div>
        <nav class="offcanvas-body menu">
          ${entries
            .filter(isOffered)
            .map(
              entry =>
                html`<a href="#${entry.route}" @click=${() => this.open(entry)}>${entry.icon}${t(entry.label)}</a>`,
            )}
        </nav>
        <div class="offcanvas-foot">
          <button class="btn btn-light w-100" @click=${this.logout}>
            <i class="bi bi-box-arrow-right"></i>${t('Log out')}
          </button>
        </div>
      </aside>`
  }
}
