/*
 * Collects a new ticket, asks for confirmation, sends it and closes with true. The choice between
 * oneself and others decides whose contact details are fetched, and these go out with the ticket
 * along with the attachments. Whether that choice shows at all depends on the user type and on a
 * role that the server tells. Submitting runs in a fixed order: check the form, confirm, wait for
 * the contact details, send, then tell the user.
 */
import { getEmployeeCode } from '#base/identity'
import { textMessages } from '#base/texts'
import { confirm } from '#frame/popups'
import { toastrMessage } from '#frame/toast'
import { html, nothing, t, View } from '#frame/view'
import { asGiven } from '#server/read'
import { radios, select } from '#ui/choices'
import { getEmployeeDirectory } from '#ui/directory.server'
import { facts } from '#ui/facts'
import { field } from '#ui/field'
import { Following } from '#ui/following'
import { Form } from '#ui/form'
import { type Entry, searchField } from '#ui/searchList'
import { sheet } from '#ui/sheet'
import { emptyState, Fetched, failedLine, nothingToChoose } from '#ui/states'
import { createTicket, type NewTicket } from './elvora.server'
import { getcatesubcate, getMobileemail, getpriorityMaster, ishrRole } from './masters.server'
import { categoryPicker, filesOf, noCategory } from './parts'

/**
 * Asks for one page of 50, so a broad term may not bring everybody and the user has to type more.
 * The code stands beside the name to tell namesakes apart.
 */
async function searchEmplist(searchTerm: string): Promise<Entry[]> {
  const { data } = await getEmployeeDirectory({ pageSize: 50, searchTerm })
  return data.map(({ code, name }) => ({ value: code, label: name, detail: code }))
}

/**
 * The casts widen the types: without them `ticketFor` and `employee` would be typed by their
 * starting values alone and could not take the later choices.
 */
const blank = {
  ticketFor: 'self' as NewTicket['ticketFor'],
  employee: undefined as Entry | undefined,
  ...noCategory,
  priorityId: '',
  subject: '',
  details: '',
}

interface Options {
  usertype: string
  /** The user type by which this user can raise a ticket for others, where another one is chosen. */
  desk?: string
}

/** Raises a ticket. */
export default class ElvoraCreatetick extends View<Options, boolean> {
  /**
   * A sub-category is required only where the chosen category has some: with none, the length 0
   * ends the condition and the ticket goes out with a null sub-category. Subject and details are
   * trimmed here as they are on sending, so spaces alone count as empty.
   */
  private form = new Form(
    this,
    blank,
    ({ ticketFor, employee, category, subCategory, priorityId, subject, details }) => ({
      employee: ticketFor === 'others' && !employee && 'Please select an employee.',
      category: !category && 'Please select a category.',
      subCategory: category?.subCategories.length && !subCategory && 'Please select a sub-category.',
      priorityId: !priorityId && 'Please select a priority.',
      subject: !subject.trim() && 'Please enter a subject.',
      details: !details.trim() && 'Please describe the matter.',
    }),
  )
  /**
   * For a user type other than hrDesk the condition ends at false and the role is not asked for.
   */
  private mayRaiseForOthers = new Fetched(this, async () => this.options.usertype === 'hrDesk' && ishrRole())
  private priorities = new Fetched(this, getpriorityMaster)
  private categories = new Fetched(this, getcatesubcate)
  /**
   * Follows the person whom the ticket is for: the user's own code for 'self', the chosen
   * employee's for 'others', and an empty one until somebody is chosen.
   */
  private contact = new Following(
    this,
    () => (this.form.values.ticketFor === 'others' ? this.empCode : getEmployeeCode()),
    getMobileemail,
  )
  private files = filesOf(this)

  /**
   * Empty for a ticket of one's own, since a change of `ticketFor` drops the employee. The ticket
   * is sent with this same value.
   */
  private get empCode() {
    return String(this.form.values.employee?.value ?? '')
  }

  private confirmSubmit = async () => {
    // Checked before the question, so that nobody is asked to confirm a form that can't be sent
    // yet.
    if (!this.form.check()) return
    const isSure = await confirm({
      title: t(textMessages.messageTitle.ohSnapTitle),
      message: t('Once submitted,you cannot edit your ticket. Are you sure you want to continue?'),
      btnText: t('Submit'),
    })
    if (!isSure) return
    // Waits for details that may still be loading. Where none come, both fall back to empty texts
    // and the ticket is raised without them instead of being held up.
    const { mobileNo = '', email = '' } = (await this.contact.answer()) ?? {}
    // `category!` rests on the check above, which refuses a form without a category. The priority
    // is text in the form, so it goes through `asGiven` together with the ids of the loaded
    // master.
    await this.form.send(({ ticketFor, category, subCategory, priorityId, subject, details }) =>
      createTicket({
        userType: this.options.usertype,
        ticketFor,
        empCode: this.empCode,
        categoryId: category!.value,
        subCategoryId: subCategory?.value ?? null,
        priorityId: asGiven(
          priorityId,
          (this.priorities.value ?? []).map(({ value }) => value),
        ),
        subject: subject.trim(),
        detailedComplaint: details.trim(),
        mobileNo,
        email,
        attachments: this.files.data,
      }),
    )
    // Reached only when sending did not throw; otherwise the popup stays open with what the user
    // typed.
    toastrMessage({ type: 'success', message: t('The ticket has been raised.') })
    this.close(true)
  }

  private ticketFor() {
    // Switching between the two clears the employee. Otherwise one chosen for 'others' would stay
    // in the form unseen, and the code would go out with the user's own ticket.
    const { form } = this
    return html`
      ${radios({
        label: t('Ticket for'),
        isInline: true,
        choices: [
          { value: 'self', label: t('Myself') },
          { value: 'others', label: t('Others') },
        ],
        ...form.bind('ticketFor', () => form.set({ employee: undefined })),
      })}
      ${
        form.values.ticketFor === 'others'
          ? searchField({
              label: t('Employee'),
              choices: searchEmplist,
              noMatch: t('Nobody found'),
              ...form.bind('employee'),
            })
          : nothing
      }`
  }

  /** As high before the answer as after it: the fields above keep their place. */
  private contactBox(contact?: { mobileNo: string; email: string }) {
    // Tells two states apart: '…' while there is no answer yet, '–' for a detail that the answer
    // lacks.
    const missing = contact ? '–' : '…'
    return html`<div class="box d-grid gap-3 py-2">
      ${facts({ Mobile: contact?.mobileNo }, { missing })} ${facts({ 'E-mail': contact?.email }, { missing })}
    </div>`
  }

  override render() {
    const { form } = this
    const { desk } = this.options
    // The box shows while loading and once there is an answer. After a failure it gives way to the
    // failure line alone.
    const { isLoading, value: contact } = this.contact
    return sheet(this, {
      title: t('New ticket'),
      body: html`
        ${
          desk
            ? html`<p class="box">
                ${t('This ticket is your own. For a colleague, first choose the user type {desk}.', { desk })}
              </p>`
            : nothing
        }
        ${failedLine(this.mayRaiseForOthers, t('Your role did not load'))}
        ${this.mayRaiseForOthers.value ? this.ticketFor() : nothing}
        ${categoryPicker(this.categories, form)}
        ${failedLine(this.priorities, t('The priorities did not load'))}
        ${
          this.priorities.value?.length === 0
            ? emptyState(nothingToChoose(t('No priorities to choose from')))
            : select({
                label: t('Priority'),
                empty: t('Select'),
                choices: this.priorities.value ?? [],
                ...form.bind('priorityId'),
              })
        }
        ${field({ label: t('Subject'), ...form.bind('subject') })}
        ${field({ label: t('Details'), type: 'textarea', ...form.bind('details') })}
        ${this.files.show()}
        ${failedLine(this.contact, t('The contact details did not load'))}
        ${contact || isLoading ? this.contactBox(contact) : nothing}`,
      foot: html`<button class="btn btn-primary w-100">${t('Raise ticket')}</button>`,
      onSubmit: this.confirmSubmit,
    })
  }
}
