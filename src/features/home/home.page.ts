/*
 * Greets the user by name, with picture and date, and sets up the page header and bottom menu for
 * home. The header is set once at the start; greeting and date are worked out with each drawing.
 */
import { header } from '../../frame/header'
import { html, t, View } from '../../frame/view'
import { now } from '../../server/clock'
import { getEmployeeName } from '../../session/identity'
import { user } from '../../session/user'
import { avatar } from '../../ui/person'

declare global {
  interface Pages {
    home: Home
  }
}

/**
 * Hour 11 is still morning, 12 to 16 are afternoon, and 17 starts the evening.
 */
const greeting = (hour: number) =>
  hour < 12 ? t('Good morning') : hour < 17 ? t('Good afternoon') : t('Good evening')

export default class Home extends View {
  override init() {
    header.set({
      title: 'KelvoHR',
      isShown: true,
      bottomMenu: true,
      menuButton: true,
      back: false,
      selected: 'home',
    })
  }

  override render() {
    // Read once, so that greeting and date can't fall on different sides of midnight.
    const today = new Date(now())
    return html`
      <main class="app-main app-wide">
        <div class="item p-0 mb-2">
          ${avatar(getEmployeeName(), user?.EmployeePhoto, 'lg')}
          <span
            ><b class="h1">${greeting(today.getHours())}, ${user?.FirstName}</b
            ><small>${today.toLocaleDateString('en-GB', { weekday: 'long', day: 'numeric', month: 'long' })}</small></span
          >
        </div>
      </main>`
  }
}
