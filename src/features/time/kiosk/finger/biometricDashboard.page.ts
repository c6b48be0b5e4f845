/*
 * Runs the kiosk's main screen, with one tab that lists employees for registration and one for
 * punching. The employee list is loaded once here and shared: the punch view gets the Fetched
 * itself, the registration view gets one employee out of it. Timers and network events, set up in
 * init, send stored swipes, reload the list and keep the session alive. The lock and the stored
 * swipes live outside this view's reactive state, so code that changes them has to ask for an
 * update itself.
 */
import { isKioskLocked } from '#base/kioskLock'
import { holding } from '#base/plainText'
import { after, every } from '#base/scope'
import { textMessages } from '#base/texts'
import { trackView } from '#device/analytics'
import { onBack } from '#frame/back'
import { alert, confirm } from '#frame/popups'
import { prefetch } from '#frame/screens'
import { view } from '#frame/slot'
import { html, nothing, state, t, View } from '#frame/view'
import { restartIdleTimer } from '#session/idle'
import { badge } from '#ui/badge'
import { momentName } from '#ui/dayName'
import { longList } from '#ui/longList'
import { mailText } from '#ui/mailText'
import { avatar } from '#ui/person'
import { searchBox } from '#ui/searchBox'
import { section } from '#ui/section'
import { emptyState, Fetched } from '#ui/states'
import { chips, tabs } from '#ui/tabs'
import { getEmployeeListNew, keepEmployees } from './employees'
import { type KioskEmployee, keepAlive } from './finger.server'
import { setLock } from './lock'
import { punchInOutOnlineSync, refusedSwipes, remove } from './storedSwipes'

type Tab = 'employeelist_tab' | 'markattendance_tab'

const minute = 60_000

const statusOf = ({ registerStatus }: KioskEmployee) => (registerStatus ? 'Registered' : 'Unregistered')

/**
 * The text that the search looks through. It includes the translated status, so "registered" finds
 * "Unregistered" people as well; the status chips are what tells the two apart.
 */
const textOf = (employee: KioskEmployee) =>
  `${employee.fullName} (${employee.employeeCode}) ${employee.email} ${t(statusOf(employee))}`

function keepSessionAlive() {
  // An operator who only watches over the kiosk is not idle, nor while it is offline.
  restartIdleTimer()
  // A failed request is dropped, as the timer in init sends another one 100 seconds later.
  keepAlive().catch(() => {})
}

/** A shared phone with a fingerprint reader: the operator registers fingers, and the staff punch with them. */
export default class BiometricDashboard extends View {
  /**
   * A kiosk that was locked before a reload opens on the punch tab, because changeTab refuses to
   * move while it is locked.
   */
  @state() private tab: Tab = isKioskLocked() ? 'markattendance_tab' : 'employeelist_tab'
  @state() private text = ''
  /** Shows only those who may punch by finger, or only the others. */
  @state() private registerStatus?: boolean
  /** Whose fingerprints are open. */
  @state() private openEmployee = ''

  private employees = new Fetched(this, getEmployeeListNew)
  /** Takes back what was told of the network last. */
  private outdated = new AbortController()

  override init() {
    // The back handler, the timers and the listeners below share this signal, so that aborting it
    // ends them together.
    const { signal } = this
    if (isKioskLocked()) setLock(true)
    onBack(() => this.stay(), signal)
    trackView('biometric_dashboard', 'biometricDashboard')
    // The screens of a punch must be here when the network is not.
    prefetch('view', 'biometricAttendanceMarking')
    for (const name of ['fingerCapture', 'fingerResult', 'kioskPin']) prefetch('popup', name)

    // Swipes left from an earlier session are sent right away rather than after the first three
    // minutes.
    this.sync()
    every(3 * minute, this.sync, signal)
    every(60 * minute, this.employees.load, signal)
    every(100_000, keepSessionAlive, signal)
    // A phone that slept must not find its operator idle.
    addEventListener('visibilitychange', restartIdleTimer, { capture: true, signal })
    addEventListener('offline', () => this.tellLine('Device is Offline'), { signal })
    addEventListener(
      'online',
      () => {
        // The message changes at once, while the stored swipes follow five seconds later.
        this.tellLine('Device is Online')
        after(5000, this.sync, signal)
      },
      { signal },
    )
  }

  /** Nobody may have read for hours: what no longer holds goes. */
  private tellLine(message: string) {
    // Aborting the previous signal withdraws the alert that may still be open, so going offline
    // and online again leaves one message and not two. The new controller must be in place before
    // the next alert takes its signal.
    this.outdated.abort()
    this.outdated = new AbortController()
    const { signal } = this.outdated
    alert({ title: t(textMessages.messageTitle.ohSnapTitle), message: t(message) }, { signal })
  }

  private sync = async () => {
    await punchInOutOnlineSync()
    // refusedSwipes is read while rendering and isn't reactive, so the section of refused punches
    // changes only with a new render.
    this.requestUpdate()
  }

  /** An employee's record has changed here: that holds also where the server doesn't answer now. */
  private refresh = async () => {
    // The order matters. If the reload can't reach the server, getEmployeeListNew returns the kept
    // list, and without this write it would bring back the employee's state from before the
    // change.
    await keepEmployees(this.employees.value!)
    await this.employees.load()
  }

  /** Whether "back" has been answered here. */
  private stay() {
    // The lock is checked first, so "back" is swallowed on a locked kiosk. Otherwise it closes an
    // open employee, and with none open it returns false and leaves the step to others.
    if (isKioskLocked()) return true
    if (!this.openEmployee) return false
    this.openEmployee = ''
    return true
  }

  private changeTab(tab: Tab) {
    // Filters and the open employee are reset below, so each tab starts afresh; on a locked kiosk
    // nothing of this happens.
    if (isKioskLocked()) return
    this.tab = tab
    this.text = ''
    this.registerStatus = undefined
    this.openEmployee = ''
  }

  override render() {
    const { value } = this.employees
    // The employee is looked up by code at each render, so a reloaded list hands its new record to
    // the registration view. If the code is no longer in the list, the page falls back to its
    // tabs.
    const employee = value?.find(({ employeeCode }) => employeeCode === this.openEmployee)
    if (employee)
      return html`<main class="app-main">
        ${view('biometricRegistration', { employee, onChange: this.refresh })}
      </main>`
    // Read at each render and not stored; this is why onLock below has to request an update.
    const isLocked = isKioskLocked()
    return html`
      ${isLocked ? html`<header class="app-bar"><h1>${t(textMessages.messages.biometricAttendance)}</h1></header>` : nothing}
      <main class="app-main d-flex flex-column">
        ${isLocked ? nothing : this.tabs()}
        ${
          this.tab === 'markattendance_tab'
            ? view('biometricAttendanceMarking', {
                employees: this.employees,
                onLock: () => this.requestUpdate(),
              })
            : this.employees.show(employees => this.list(employees), {
                empty: { icon: html`<i class="bi bi-people"></i>`, title: t('No employees yet') },
              })
        }
      </main>`
  }

  private tabs() {
    return tabs({
      label: t('Task'),
      value: this.tab,
      choices: [
        { value: 'employeelist_tab', label: t('Biometric Registration') },
        { value: 'markattendance_tab', label: t('Punch In/Punch Out') },
      ],
      onChange: tab => this.changeTab(tab),
    })
  }

  private list(employees: KioskEmployee[]) {
    // Both filters must hold. With registerStatus undefined, ?? puts in the employee's own status
    // and the comparison is true for everybody; false is a real choice and isn't replaced, so it
    // keeps the unregistered.
    const isFound = holding(this.text)
    const shown = employees.filter(
      employee =>
        isFound(textOf(employee)) &&
        (this.registerStatus ?? employee.registerStatus) === employee.registerStatus,
    )
    // The search and the chips clear each other. After choosing "Registered", typing "(E1002)"
    // therefore also finds that employee if unregistered.
    return html`
      ${this.refused(employees)}
      ${searchBox({
        label: t('Search by Emp Name, Emp Code, Status'),
        text: this.text,
        onInput: text => {
          this.text = text
          this.registerStatus = undefined
        },
      })}
      ${chips({
        label: t('Status'),
        value: this.registerStatus,
        choices: [
          { value: undefined, label: t('All') },
          { value: true, label: t('Registered') },
          { value: false, label: t('Unregistered') },
        ],
        onChange: registerStatus => {
          this.registerStatus = registerStatus
          this.text = ''
        },
      })}
      ${
        shown.length
          ? longList(shown, employee => this.row(employee), { keyOf: ({ employeeCode }) => employeeCode })
          : emptyState({
              icon: html`<i class="bi bi-people"></i>`,
              title: t('Nobody found'),
              text: t('Try another name or status.'),
            })
      }`
  }

  /** Their owners have read that they would arrive. */
  private refused(employees: KioskEmployee[]) {
    const swipes = refusedSwipes()
    if (!swipes.length) return nothing
    // Falls back to the bare code, since a refused punch may belong to somebody who isn't in the
    // list.
    const nameOf = (code: string) => {
      const known = employees.find(({ employeeCode }) => employeeCode === code)
      return known ? `${known.fullName} (${code})` : code
    }
    // Removing can't be undone from here, so it waits for a confirmation. The explicit update then
    // takes the row away, and with the last row the whole section.
    const forget = async (id: string, name: string) => {
      const title = t('Remove this punch?')
      const message = t('The punch of {name} is saved on this device only.', { name })
      if (!(await confirm({ title, message, btnText: t('Remove') }))) return
      remove([id])
      this.requestUpdate()
    }
    // The stored time has a space between date and time; it is replaced by "T" to give momentName
    // an ISO form, such as 2026-03-16T09:00:00.
    return section(
      { title: t('Not recorded') },
      html`
        <p>${t('The server does not take these punches. Please have them recorded in another way.')}</p>
        <div class="list-group mb-3">
          ${swipes.map(({ id, employeeCode, punchInTime }) => {
            const name = nameOf(employeeCode)
            return html`<div class="list-group-item">
              <span><b>${name}</b><small>${momentName(punchInTime.replace(' ', 'T'))}</small></span>
              <button class="btn btn-icon" aria-label=${t('Remove')} @click=${() => forget(id, name)}>
                <i class="bi bi-trash"></i>
              </button>
            </div>`
          })}
        </div>`,
    )
  }

  private row(employee: KioskEmployee) {
    const { fullName, employeeCode, email, employeePhoto, registerStatus } = employee
    // Setting this state is enough to open the employee: the next render finds the code and shows
    // the registration view in place of the tabs.
    const open = () => {
      this.openEmployee = employeeCode
    }
    return html`
      <button class="list-group-item list-group-item-action" @click=${open}>
        ${avatar(fullName, employeePhoto)}
        <span><b>${fullName} (${employeeCode})</b><small>${mailText(email)}</small></span>
        ${badge(registerStatus ? 'success' : 'danger', statusOf(employee))}
      </button>`
  }
}
