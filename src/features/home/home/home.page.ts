import { ref } from 'lit/directives/ref.js'
import { now } from '#base/clock'
import { formatDate } from '#base/dates'
import { getEmployeeName } from '#base/identity'
import { inOneLine } from '#base/lines'
import { lookAgain } from '#base/lookAgain'
import { after } from '#base/scope'
import { settings } from '#base/settings'
import { user } from '#base/user'
import { isInductionAhead } from '#features/growth/learning/induction/ahead'
import { fetchNext } from '#frame/modules'
import { prefetch } from '#frame/screens'
import { view, viewAfter } from '#frame/slot'
import { html, nothing, state, t, View } from '#frame/view'
import { getEmployeeProfileData, readEmployee } from '#session/employee'
import { actionRow } from '#ui/actionRow'
import { Below } from '#ui/below'
import { greeting } from '#ui/greeting'
import { icon } from '#ui/icon'
import { avatar } from '#ui/person'
import { warnOfFamilyDeclaration } from './familyDeclaration'
import { hasTabs } from './hasTabs'
import { afterPunchButton, punchFirst } from './punchFirst'
import { tilesToCome } from './tilesToCome'
import { waitedLastTime } from './waitingForYou.view'

const dateOf = (day: Date) => {
  const text = (format: Intl.DateTimeFormatOptions) => formatDate(day, format)
  return `${text({ weekday: 'long' })}, ${text({ day: 'numeric', month: 'long' })}`
}

// Each part's place is made once: the page is drawn often, and would draw them all with it.
const [tabs, punch, waiting, attendance, identity] = (
  ['homeTabs', 'punch', 'waitingForYou', 'attendanceWidget', 'digitalId'] as const
).map(name => view(name))
const used = viewAfter(tilesToCome, 'frequentlyUsedWidget')

/** The parts below a phone's first screen; a wide window has the last five in a column of their own. */
const lower = (
  [
    'employeeConnect',
    'employeeJoining',
    'announcements',
    'rewardsAtHome',
    'headsUpWidget',
    'lmsWidget',
    'homeLinks',
  ] as const
).map(name => view(name))

const induction = () => html`<div class="list-group mt-3">
  ${actionRow(icon('mortarboard'), 'Your induction', 'A film, the code of conduct and a quiz', async () =>
    (await import('#features/growth/learning/launchLearning')).launchKelvoLearnApp(),
  )}
</div>`

const connectChat = () =>
  afterPunchButton()
    .then(() => import('#features/company/chat/connection'))
    .then(({ connectChatSocket }) => connectChatSocket())
    .catch(() => {})

/** Each part stands for itself: it fetches what it shows and gives no sign where there is nothing to show. */
export default class Home extends View {
  /** The first screen has come, and leaves the line to others. */
  @state() private isReady = false
  /** How many of the lower parts stand there: none until somebody scrolls down to them. */
  @state() private shown = 0
  private isLowerInSight = false
  /** Who has nothing to decide, as a rule, isn't kept waiting for that. */
  private isWaitingFirst = waitedLastTime()
  private below = new Below(this, async () => {
    await afterPunchButton()
    if (this.signal.aborted) return
    this.isReady = true
    this.lowerSight.observe(this.querySelector('.col-lg-5')!)
    // Other features need to know these; the first screen doesn't.
    readEmployee()
    warnOfFamilyDeclaration().catch(() => {})
    import('#features/claims/trips/setUp')
      .then(({ offerTrips }) => (this.signal.aborted ? undefined : offerTrips()))
      .catch(() => {})
    fetchNext()
  })

  private lowerSight = new IntersectionObserver(
    changes => {
      this.isLowerInSight = changes.at(-1)!.isIntersecting
      this.showLower()
    },
    // The bottom bar covers the last of a phone's screen.
    { rootMargin: '0px 0px -10%' },
  )

  /** On a phone what is still on its way above them may push them out of sight. */
  private showLower = () => {
    if (!this.isLowerInSight || this.shown) return
    const mayMove = !scrollY && innerWidth < 992 && this.querySelector('.coming, [aria-busy="true"]')
    if (mayMove) after(200, this.showLower, this.signal)
    else this.shown = 1
  }

  override init() {
    if (!settings.isSelvaneCustomer) punchFirst(this.signal)
    this.letLowerGo()
    // It reaches those who leave home at once, too.
    after(500, connectChat)
    this.readProfile()
    // A new picture may have been approved meanwhile.
    lookAgain.listen(this.readProfile, this.signal)
  }

  private readProfile = () =>
    getEmployeeProfileData().then(
      () => this.requestUpdate(),
      () => {},
    )

  override onClose() {
    this.lowerSight.disconnect()
  }

  /** Who has been away for a while and is back at the top of the page may not scroll down again. */
  private letLowerGo() {
    let leftAt = 0
    const follow = () => {
      if (document.hidden) leftAt = Date.now()
      else if (Date.now() - leftAt > 60_000 && !scrollY && !this.isLowerInSight) this.shown = 0
    }
    document.addEventListener('visibilitychange', follow, { signal: this.signal })
  }

  /** One part more with each frame: all at once would hold up the finger. */
  protected override updated() {
    const next = this.shown + 1
    if (this.shown && next <= lower.length) requestAnimationFrame(() => (this.shown &&= next))
  }

  override render() {
    const parts = lower.map((part, index) => (index < this.shown ? part : nothing))
    const today = new Date(now())
    return html`
      <main class="app-main app-wide">
        ${hasTabs() ? html`<div class="has-room" style="min-height: 3.25rem">${tabs}</div>` : nothing}
        <div class="row gx-4">
          <div class="col-lg-7">
            <div class="item p-0 mb-2">
              <a class="text-decoration-none" href="#myProfile" aria-label=${t('My profile')}
                >${avatar(getEmployeeName(), user?.EmployeePhoto, 'lg')}</a
              >
              <span
                ><b class="h1">${inOneLine(greeting(), user?.FirstName)}</b
                ><span class="has-room d-flex flex-wrap align-items-center column-gap-2"
                  ><small>${dateOf(today)}</small>${settings.isAmbraApp ? view('donorBadge') : nothing}</span
                ></span
              >
            </div>
            ${settings.isSelvaneCustomer ? nothing : punch}
            ${isInductionAhead() ? induction() : nothing}
            ${this.isWaitingFirst ? waiting : nothing}
            ${used}
            ${attendance}
            ${this.isReady ? identity : nothing}
            ${parts.slice(0, -5)}
          </div>
          <div class="col-lg-5" style=${this.shown ? nothing : 'min-height: 25vh'} ${ref(this.below.place)}>
            ${this.isWaitingFirst || !this.isReady ? nothing : waiting}
            ${parts.slice(-5)}
          </div>
        </div>
      </main>`
  }
}

// The other parts' code comes while the password is still being typed. Who types fast has the line for the first ones;
// a phone has all code within the app.
after(settings.isDeviceReady ? 0 : 3000, () => {
  for (const name of [
    'bottomMenu',
    'homeTabs',
    'frequentlyUsedWidget',
    'attendanceWidget',
    'digitalId',
    'employeeConnect',
    'announcements',
  ])
    prefetch('view', name)
})
