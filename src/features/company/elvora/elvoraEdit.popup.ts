/*
 * Edits an existing ticket's priority and status, with root cause, remarks and consent added when
 * the new status closes it. The form holds only what the user has changed; for the rest, getters
 * fall back to the ticket, matched against the masters. The rules for closing follow from the
 * status in force and the user type, and they steer the visible fields, the check and what is
 * sent. On saving, the masters must have answered before the update goes out, and the popup closes
 * with true.
 */
import { textMessages } from '#base/texts'
import { confirm, tell } from '#frame/popups'
import { html, nothing, t, View } from '#frame/view'
import { type Id, isSameId, number } from '#server/read'
import { failureText } from '#server/servers'
import { select } from '#ui/choices'
import { facts } from '#ui/facts'
import { field, tick } from '#ui/field'
import { Following } from '#ui/following'
import { Form } from '#ui/form'
import { sheet } from '#ui/sheet'
import { Fetched, failedLine } from '#ui/states'
import { type ElvoraTicket, updateticket } from './elvora.server'
import { getcatesubcate, getpriorityMaster, getrcaMaster, getstatusmaster } from './masters.server'
import { categoryOf, causeOf, closingRules, ticketPriority, ticketStatusOf } from './rules'

/**
 * Serves both as the starting values and as what a change to a status that asks for no cause
 * restores, so that remarks or a consent given earlier don't go out with it.
 */
const notClosing = { rca: '', remarks: '', hasConsent: false }

/**
 * An id that can't be read as a number is sent as null.
 */
const idOrNull = (id: Id) => number(id) ?? null

/** Changes a ticket's priority and status, or closes it. */
export default class ElvoraEdit extends View<{ ticket: ElvoraTicket; usertype: string }, boolean> {
  // The ticket may tell its priority, status and category only by their names; every update sends back the ids.
  private priorities = new Following(this, () => true, getpriorityMaster)
  private statuses = new Following(
    this,
    () => true,
    () => getstatusmaster(this.options.usertype),
  )
  /**
   * Not offered for change, only needed for the id of the ticket's category. The sheet has no
   * failure line for it, so a failure is told on saving.
   */
  private categories = new Following(this, () => true, getcatesubcate)
  /**
   * Not among the masters that saving waits for, as it matters only to a ticket being closed.
   */
  private causes = new Fetched(this, getrcaMaster)
  /**
   * The type is written out because the check reads `rules` and `rca`, which read the form again;
   * inferring it would go round in a circle.
   */
  private form: Form<typeof notClosing & { priorityId: string; status: string }> = new Form(
    this,
    { priorityId: '', status: '', ...notClosing },
    ({ remarks, hasConsent }) => ({
      rca: this.rules().asksCause && this.hasCauses && !this.rca && 'Please select a root cause.',
      remarks: this.rules().asksCause && !remarks.trim() && 'Please enter the closing remarks.',
      hasConsent: this.rules().asksConsent && !hasConsent && 'Please give your consent.',
    }),
  )

  // Each is the one that the user chose, else the one that the ticket has.

  private get priority() {
    // An empty form value means that nothing was chosen, so going back to the empty entry brings
    // the ticket's own priority again. That one is looked up in the master first, and the id on
    // the ticket itself is the last resort.
    const { ticket } = this.options
    return (
      this.form.values.priorityId ||
      (ticketPriority(ticket, this.priorities.value)?.value ?? ticket.priorityId)
    )
  }

  /**
   * `chosen` lets a caller ask about a status that isn't in the form yet; left out, the form's own
   * value counts.
   */
  private status(chosen = this.form.values.status) {
    const { ticket } = this.options
    return chosen || (ticketStatusOf(ticket, this.statuses.value)?.value ?? ticket.statusid)
  }

  private get rca() {
    // The cause already on the ticket counts only where the rules keep it. A cause chosen in the
    // form goes before it.
    const present = this.rules().keepsCause ? causeOf(this.options.ticket, this.causes.value) : undefined
    return this.form.values.rca || present?.value || ''
  }

  /** Without any in the master, a ticket is closed without one. */
  private get hasCauses() {
    // Only a loaded, empty master gives false. While the causes are loading or have failed the
    // value is undefined, which is not 0, so a cause is still asked for.
    return this.causes.value?.length !== 0
  }

  private isFinal(chosen?: string) {
    // Compared with `isSameId` because the form holds the status as text, while the master has its
    // own ids. Before the statuses are there, nothing is found and the status counts as not final.
    return !!this.statuses.value?.find(({ value }) => isSameId(value, this.status(chosen)))?.isfinalclose
  }

  private rules = (chosen?: string) => closingRules(this.isFinal(chosen), this.options.usertype)

  /** What closes a ticket goes with a status that doesn't. */
  private statusChanged = () => this.rules().asksCause || this.form.set(notClosing)

  private confirmSubmit = async () => {
    if (!this.form.check()) return
    const isSure = await confirm({
      title: t(textMessages.messageTitle.ohSnapTitle),
      message: this.isFinal()
        ? t('Are you sure you want to close this ticket for good?')
        : t('Are you sure you want to update this ticket?'),
      btnText: t('Update'),
    })
    if (!isSure) return
    // The ids sent below are looked up in these three, so each must have answered. The first that
    // fails ends the update with its own message, and the form stays as it is.
    for (const master of [this.priorities, this.statuses, this.categories])
      if (!(await master.answer())) return tell(failureText(master.error))
    const { ticket, usertype } = this.options
    // `categories.value!` relies on the loop above. The remarks go along only where the status
    // asks for a cause; otherwise the comment is empty.
    await this.form.send(({ remarks, hasConsent }) =>
      updateticket({
        category: idOrNull(categoryOf(ticket, this.categories.value!)?.value ?? ''),
        subCategoryId: idOrNull(ticket.subCategoryID),
        priorityId: idOrNull(this.priority),
        status: idOrNull(this.status()),
        // Nobody changes these two: where the server hasn't told them, an empty one would erase them.
        subject: ticket.subject || undefined,
        detailedComplaint: ticket.detailedComplaint || undefined,
        helpdeskId: ticket.helpDeskId,
        userType: usertype,
        CheckerConsent: hasConsent,
        rca: number(this.rca),
        comment: this.rules().asksCause ? remarks.trim() : '',
      }),
    )
    this.close(true)
  }

  private closingFields() {
    // The cause select shows `rca`, not the bare form value, so a cause that the ticket already
    // has appears as chosen.
    const { form } = this
    return html`
      ${failedLine(this.causes, t('The root causes did not load'))}
      ${
        this.hasCauses
          ? select({
              label: t('Root cause'),
              empty: t('Select'),
              choices: this.causes.value ?? [],
              ...form.bind('rca', { shown: String(this.rca) }),
            })
          : nothing
      }
      ${field({ label: t('Closing remarks'), type: 'textarea', ...form.bind('remarks') })}
      ${
        this.rules().asksConsent
          ? html`<div>${tick({ label: t('I have checked the solution and agree to close this ticket for good.'), ...form.bind('hasConsent') })}</div>`
          : nothing
      }`
  }

  override render() {
    // The status field's `loses` is true when remarks are typed and the new status asks for no
    // cause, as the change would then wipe them. It passes `chosen` on, since the rules must be
    // those of the status about to be set.
    const { form } = this
    const { subject, detailedComplaint, categoryName, subCategoryName } = this.options.ticket
    const empty = t('Select')
    return sheet(this, {
      title: t('Update ticket'),
      body: html`
        ${facts(
          {
            Category: categoryName,
            'Sub-category': subCategoryName,
            Subject: subject,
            Details: detailedComplaint,
          },
          { isInPairs: true },
        )}
        ${failedLine(this.priorities, t('The priorities did not load'))}
        ${select({ label: t('Priority'), empty, choices: this.priorities.value ?? [], ...form.bind('priorityId', { shown: String(this.priority) }) })}
        ${failedLine(this.statuses, t('The statuses did not load'))}
        ${select({
          label: t('Status'),
          empty,
          choices: this.statuses.value ?? [],
          ...form.bind('status', {
            changed: this.statusChanged,
            shown: String(this.status()),
            loses: chosen => form.values.remarks.trim() && !this.rules(chosen).asksCause,
          }),
        })}
        ${this.rules().asksCause ? this.closingFields() : nothing}`,
      foot: html`<button class="btn btn-primary w-100">${t('Save')}</button>`,
      onSubmit: this.confirmSubmit,
    })
  }
}
