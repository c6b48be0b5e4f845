import { prepareTripClaims } from '#features/claims/trips/setUp'
import { connectChatSocket } from '#features/company/chat/connection'
import { inOneLine } from '#frame/lines'
import { prefetch } from '#frame/screens'
import { view } from '#frame/slot'
import { html, nothing, View } from '#frame/view'
import { now } from '#server/clock'
import { readEmployee } from '#session/employee'
import { getEmployeeName } from '#session/identity'
import { settings } from '#session/settings'
import { user } from '#session/user'
import { greeting } from '#ui/greeting'
import { avatar } from '#ui/person'
import { warnOfFamilyDeclaration } from './familyDeclaration'

declare global {
  interface Pages {
    home: Home
  }
}

const dateOf = (day: Date) => {
  const text = (format: Intl.DateTimeFormatOptions) => day.toLocaleDateString('en-GB', format)
  return `${text({ weekday: 'long' })}, ${text({ day: 'numeric', month: 'long' })}`
}

/** Each part stands for itself: it fetches what it shows and gives no sign where there is nothing to show. */
export default class Home extends View {
  override init() {
    readEmployee().then(() => this.requestUpdate())
    connectChatSocket()
    prepareTripClaims().catch(() => {})
    warnOfFamilyDeclaration().catch(() => {})
  }

  override render() {
    const today = new Date(now())
    return html`
      <main class="app-main app-wide">
        ${view('homeTabs')}
        <div class="row gx-4">
          <div class="col-lg-7">
            <div class="item p-0 mb-2">
              ${avatar(getEmployeeName(), user?.EmployeePhoto, 'lg')}
              <span
                ><b class="h1">${inOneLine(greeting(), user?.FirstName)}</b
                ><small>${dateOf(today)}</small>${settings.isAmbraApp ? view('donorBadge') : nothing}</span
              >
            </div>
            ${settings.isSelvaneCustomer ? nothing : view('punch')}
            ${view('attendanceWidget')}
            ${view('frequentlyUsedWidget')}
            ${view('digitalId')}
            ${view('employeeConnect')}
            ${view('employeeJoining')}
          </div>
          <div class="col-lg-5">
            ${view('announcements')}
            ${view('waitingForYou')}
            ${view('rewardsAtHome')}
            ${view('headsUpWidget')}
            ${view('lmsWidget')}
            ${view('homeLinks')}
          </div>
        </div>
      </main>`
  }
}

// The parts' code comes with the page's, while the password is still being typed.
for (const name of [
  'homeTabs',
  'punch',
  'digitalId',
  'frequentlyUsedWidget',
  'employeeConnect',
  'announcements',
  'waitingForYou',
])
  prefetch('view', name)
