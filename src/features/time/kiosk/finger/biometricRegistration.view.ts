/*
 * Shows one employee's fingerprint slots and the switch that allows punching by finger.
 * Registering a finger and turning the switch both go to the server first and then await onChange,
 * with which the parent keeps and reloads its list; checking a finger compares it with the stored
 * template and records no punch. The employee object is shared with the parent's list, so a status
 * changed on it here is seen by the punch screen too.
 */
import { confirm, showPopup } from '#frame/popups'
import { toastrMessage } from '#frame/toast'
import { html, nothing, state, t, View } from '#frame/view'
import { mailText } from '#ui/mailText'
import { avatar } from '#ui/person'
import { switchRow } from '#ui/switchRow'
import { changeRegisterStatus, type KioskEmployee, registerFinger, type Slot, slots } from './finger.server'
import { isSameFinger, readFinger } from './reader'

interface Options {
  employee: KioskEmployee
  /** The server has something new about the employee. */
  onChange: () => Promise<unknown>
}

/**
 * Labels count from one: 'fingerISO1' has index 1 and is shown as "Fingerprint - 2".
 */
const labelOf = (slot: Slot) => `${t('Fingerprint')} - ${slots.indexOf(slot) + 1}`

/** An employee's fingerprints, and whether the employee may punch with them. */
export default class BiometricRegistration extends View<Options> {
  /** What the switch was just set to, until the server has answered. */
  @state() private wanted?: boolean

  private async registerBiometric(slot: Slot) {
    const { employee, onChange } = this.options
    // A free slot holds an empty string, so truthiness tells whether it is taken.
    const isTaken = !!employee[slot]
    const question = {
      title: t('Replace this fingerprint?'),
      message: labelOf(slot),
      btnText: t('Replace'),
    }
    // Asked before the reader starts, and only where a stored template would be overwritten.
    if (isTaken && !(await confirm(question))) return
    const isotemplate = await readFinger()
    // A rejection here ends the method before the success message. The new template isn't written
    // to the employee object, so the row turns to "Registered" once onChange has brought a new
    // list.
    await registerFinger({ empCode: employee.employeeCode, slot, isotemplate })
    toastrMessage({ type: 'success', message: t('The fingerprint is registered.') })
    await onChange()
  }

  private async matchFinger(slot: Slot) {
    // The computed key takes the template of just this slot, so a finger registered in another
    // slot doesn't count as a match.
    const { fullName: name, [slot]: stored } = this.options.employee
    const isGood = await isSameFinger(stored)
    await showPopup('fingerResult', {
      isGood,
      name,
      message: isGood ? t('Your Biometric Swipe Was Successful!') : t('User Biometric does not match!'),
      duration: 9000,
    })
  }

  private async deRegisterBiometric(isOn: boolean) {
    const { employee, onChange } = this.options
    // Moves the switch before the server has answered.
    this.wanted = isOn
    try {
      await changeRegisterStatus(employee.employeeCode, isOn)
      // The reader goes by the list that is here until another one comes.
      employee.registerStatus = isOn
      await onChange()
    } finally {
      // Runs on success and on failure. After a refusal registerStatus is still the old value, so
      // the switch goes back; after success it already equals isOn, so nothing jumps.
      this.wanted = undefined
    }
  }

  override render() {
    const { employee } = this.options
    const { fullName, employeeCode, email, mobileNumber, employeePhoto } = employee
    // With ?? a pending false still counts, and only undefined falls back to the employee's
    // status.
    const isOn = this.wanted ?? employee.registerStatus
    return html`
      <section class="card item flex-row">
        ${avatar(fullName, employeePhoto, 'lg')}
        <span><b>${fullName} (${employeeCode})</b><small>${mailText(email)}</small><small>${mobileNumber}</small></span>
      </section>
      <div class="head"><h2>${t('Biometric Configuration')}</h2></div>
      <div class="list-group">
        ${switchRow({
          label: isOn ? t('Active') : t('Inactive'),
          detail: isOn
            ? t('This employee will be able to Punch-In / Out using biometric attendance')
            : t('This employee will not be able to Punch-In / Out using biometric attendance'),
          isOn,
          onChange: isOn => this.deRegisterBiometric(isOn),
        })}
      </div>
      <div class="head"><h2>${t('Fingerprints')}</h2></div>
      <div class="list-group">${slots.map(slot => this.row(slot))}</div>`
  }

  private row(slot: Slot) {
    // A taken slot can still be tapped to replace its fingerprint, and it gets a separate button
    // for checking.
    const isTaken = !!this.options.employee[slot]
    return html`
      <div class="list-group-item py-0">
        <button
          class="item flex-fill px-0 border-0 bg-transparent text-start"
          @click=${() => this.registerBiometric(slot)}
        >
          <span class="icon"><i class="bi bi-fingerprint"></i></span>
          <span><b>${labelOf(slot)}</b><small>${isTaken ? t('Registered') : t('Tap to register')}</small></span>
        </button>
        ${
          isTaken
            ? html`<button
                class="btn btn-link"
                aria-label="${t('Check')} ${labelOf(slot)}"
                @click=${() => this.matchFinger(slot)}
              >
                ${t('Check')}
              </button>`
            : nothing
        }
      </div>`
  }
}
