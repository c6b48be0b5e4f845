/*
 * Shows the employee's details and the year, and creates a tax return from them. A changed number
 * or address first goes through the verification popup, whose result replaces the details held
 * here. Only then is the return requested, and the popup closes with the address that comes back.
 */
import { showSecondPopup } from '#frame/popups'
import { html, nothing, state, t, View } from '#frame/view'
import { select } from '#ui/choices'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { sheet } from '#ui/sheet'
import { staying } from '#ui/staying'
import type { Year } from '../financialYears.server'
import { contactFault, contactField, isVerified } from './contacts'
import { createItr, type Filer } from './form16.server'

/** The details that a new return is made with; gives its address once it is created. */
export default class EmpInfoPopup extends View<{ filer: Filer; year: string; years: Year[] }, string> {
  @staying @state() private isEditing = false
  /** With the number and the address that were verified last. */
  private verified!: Filer

  /**
   * A value equal to the verified one gives false and so is not checked for its form; only a
   * changed one has to pass contactFault.
   */
  private form = new Form(this, { mobileNumber: '', emailId: '', year: '' }, ({ mobileNumber, emailId }) => ({
    mobileNumber:
      mobileNumber !== this.verified.mobileNumber && contactFault({ channel: 'mobile', value: mobileNumber }),
    emailId: emailId !== this.verified.emailId && contactFault({ channel: 'email', value: emailId }),
  }))

  /**
   * The options are read here, so verified and the form are filled before the first render and
   * before any check compares against them.
   */
  override connectedCallback() {
    super.connectedCallback()
    const { filer, year } = this.options
    this.verified = filer
    this.form.reset({ mobileNumber: filer.mobileNumber, emailId: filer.emailId, year })
  }

  private createItr = async () => {
    if (!this.form.check()) return
    const { mobileNumber, emailId } = this.form.values
    // The flags come from comparing with verified, not from its own flags, so verified must hold
    // only contacts that have been confirmed. With the number changed to 9000011111 and the
    // address left alone, only isMobileVerified becomes false.
    const entered = {
      ...this.verified,
      mobileNumber,
      emailId,
      isMobileVerified: mobileNumber === this.verified.mobileNumber,
      isEmailVerified: emailId === this.verified.emailId,
    }
    const filer = isVerified(entered)
      ? entered
      : await showSecondPopup('tax2WinVerificationPopup', { filer: entered })
    // The verification was given up: nothing is created, and the entered values stay in the form.
    if (!filer) return
    // Kept before the return is requested, so that a refused request, for instance for a year that
    // has a return already, does not lead to a second verification at the next try.
    this.verified = filer
    // The filing service has them.
    this.form.preset({ mobileNumber: filer.mobileNumber, emailId: filer.emailId })
    // The bare createItr is the imported request, not this method. close waits for its address, so
    // the popup stays open if the request fails.
    this.close(await this.form.send(({ year }) => createItr(year, filer)))
  }

  /**
   * Nothing sets this back, so the fields stay open for changes until the popup closes. The
   * employee's name stays disabled regardless.
   */
  private edit = () => {
    this.isEditing = true
  }

  override render() {
    const { filer, years } = this.options
    const { form } = this
    const isDisabled = !this.isEditing
    return sheet(this, {
      title: t('Your details'),
      body: html`
        ${filer.employeeName && field({ id: 'empName', label: t('Employee Name'), value: filer.employeeName, isDisabled: true })}
        ${filer.mobileNumber && field({ ...contactField('mobile'), isDisabled, ...form.bind('mobileNumber') })}
        ${filer.emailId && field({ ...contactField('email'), isDisabled, ...form.bind('emailId') })}
        ${select({ label: t('Assessment Year'), choices: years, isDisabled, ...form.bind('year') })}
        <small>${t('The financial year in which you had the income.')}</small>`,
      foot: html`<div class="d-flex gap-2 w-100">
        ${isDisabled ? html`<button class="btn btn-light" type="button" @click=${this.edit}>${t('Edit')}</button>` : nothing}
        <button class="btn btn-primary flex-fill">${t('Create ITR')}</button>
      </div>`,
      onSubmit: this.createItr,
    })
  }
}
