/*
 * Lets staff punch by finger and lets the operator lock or unlock the screen. A tap on the finger
 * button reads a template, looks for its owner in the employee list and hands that employee's code
 * to punchInOut, whose outcome picks the text, tone and duration of the result popup. The list
 * belongs to the parent view and arrives through the options, and so does onLock, which is called
 * after each completed attempt to lock or unlock so that the parent can draw again.
 */
import { isKioskLocked } from '#base/kioskLock'
import { hardware } from '#device/hardware'
import { writeSecret } from '#device/secrets'
import { loading } from '#frame/loader'
import { confirm, showPopup } from '#frame/popups'
import { html, t, View } from '#frame/view'
import { RequestError } from '#server/errors'
import { failureText } from '#server/servers'
import type { Fetched } from '#ui/states'
import type { KioskEmployee } from './finger.server'
import { hasPin, isUnlocked, setLock } from './lock'
import { findEmployee, readFinger } from './reader'
import { type FingerOutcome, punchInOut } from './storedSwipes'

interface Options {
  employees: Fetched<KioskEmployee[]>
  /** The screen was locked or unlocked. */
  onLock: () => void
}

/**
 * Keyed by FingerOutcome, so a new outcome doesn't compile until it has a text here.
 */
const texts: Record<FingerOutcome, string> = {
  sent: 'Your Biometric Swipe Was Successful!',
  offline:
    'Your Biometric swipe data is stored locally, As the device is Offline swipe data will sync when the device comes Online.',
  unreachable:
    'Your Biometric swipe data is stored locally, As the device is not able to connect server, swipe data will sync when the device will able to connect server.',
}

function fail(message: string, name?: string) {
  hardware.playTone('failure')
  return showPopup('fingerResult', { isGood: false, name, message, duration: 9000 })
}

const askToLock = () =>
  confirm({
    title: t('Lock the screen now?'),
    message: t('Your PIN is set. Only this PIN opens the screen again.'),
    btnText: t('Lock'),
  })

/** Where employees punch by finger, and where the operator locks the phone to this. */
export default class BiometricAttendanceMarking extends View<Options> {
  private async matchBioMetricCapture() {
    const isotemplate = await readFinger()
    writeSecret('finger_iso', isotemplate).catch(() => {})
    const employee = await findEmployee(isotemplate, this.options.employees.value!)
    if (!employee) return fail(t('User Biometric does not match!'))
    const { employeeCode, fullName: name } = employee
    try {
      // loading() runs right after the punch has started, and the function it returns runs once
      // the punch settles, so the loader also goes when the punch fails.
      const outcome = await punchInOut(employeeCode).finally(loading())
      if (outcome === 'sent') hardware.playTone('success')
      await showPopup('fingerResult', {
        isGood: true,
        name,
        message: t(texts[outcome]),
        duration: outcome === 'sent' ? 4000 : 11_000,
      })
    } catch (error) {
      // Request errors become a failure popup with the employee's name; anything else is passed on
      // to the caller.
      if (!(error instanceof RequestError)) throw error
      await fail(failureText(error), name)
    }
  }

  private async lockUnlockScreen() {
    // With the screen open and a PIN set, one tap locks at once. Otherwise the PIN popup comes
    // first, and setLock(true) follows only if it answers 'chosen' and the operator then confirms.
    const isOpen = isUnlocked() && hasPin()
    if (isOpen || ((await showPopup('kioskPin')) === 'chosen' && (await askToLock()))) setLock(true)
    this.options.onLock()
  }

  private finger = () => html`
    <section class="card text-bg-primary flex-fill">
      <button class="btn text-reset flex-column flex-fill gap-4" @click=${this.matchBioMetricCapture}>
        <span class="punch d-grid align-content-center"><i class="bi bi-fingerprint"></i></span>
        ${t('Tap here to Punch In/ Punch Out with finger print')}
      </button>
    </section>`

  override render() {
    const { employees } = this.options
    const isLocked = isKioskLocked()
    // A loaded list draws the button directly, even an empty one, since an empty array is truthy.
    // matchBioMetricCapture relies on a loaded list when it reads employees.value without a check.
    return html`
      ${employees.value ? this.finger() : employees.show(this.finger)}
      <button class="btn btn-light w-100 mt-3" @click=${this.lockUnlockScreen}>
        ${isLocked ? html`<i class="bi bi-lock-fill"></i>` : html`<i class="bi bi-unlock"></i>`}
        ${isLocked ? t('To unlock the screen tap here') : t('To lock the screen tap here')}
      </button>`
  }
}
