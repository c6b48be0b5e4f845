/*
 * Shows one badge request in full and, while it can still be decided, a comment field with Reject
 * and Approve. What was handed to the page names the request and says whether actions are wanted;
 * the loaded request has the last word through its status. Both buttons run through
 * `askAndDecide`, which checks the comment, asks for confirmation, sends the decision and goes
 * back. The comment rule depends on which button was pressed last.
 */
import { oneAtATime } from '#base/oneAtATime'
import { sessionVars } from '#base/vars'
import { decide } from '#features/approvals/decide'
import { backButtonHandler } from '#frame/back'
import { header } from '#frame/header'
import { confirm } from '#frame/popups'
import { html, nothing, t } from '#frame/view'
import { approverRows } from '#ui/approverRows'
import { fileRow } from '#ui/attachments'
import { decisionBadge } from '#ui/badge'
import { momentName } from '#ui/dayName'
import { facts } from '#ui/facts'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { HandedPage } from '#ui/handedPage'
import { avatar, faceOf } from '#ui/person'
import { section } from '#ui/section'
import { Fetched } from '#ui/states'
import { dashboardConfiguration } from '../configuration'
import { badgeRow } from './formParts'
import { type BadgeRequest, getBadgeDetailsWithApproverAndNominator } from './giving.server'

/**
 * `after` stands at the end of the row: the nominee gets the decision's badge there, the nominator
 * nothing.
 */
const personRow = ({ name, employeeCode, photo }: BadgeRequest['nominee'], after: unknown = nothing) =>
  html`<div class="item">${avatar(name, faceOf(employeeCode, photo))}<span><b>${name}</b><small>${employeeCode}</small></span>${after}</div>`

function details(request: BadgeRequest) {
  const { status, supportingDataURl: files } = request
  return html`
    <section class="card" aria-label=${t('Nominee')}>
      ${personRow(request.nominee, decisionBadge(status))}
      <div class="card-body d-grid gap-3 pt-0">
        ${badgeRow(request)}
        ${facts(
          {
            Reason: request.reason,
            'Business impact': request.businessImpact,
            'Reach of impact': request.reachOfImpact,
            'Certificate description': request.certificateDescription,
            Given: momentName(request.createdDate),
            "Approver's comment": request.approverComment,
          },
          { isInPairs: true },
        )}
      </div>
    </section>
    ${files.length ? section({ title: t('Attachments') }, html`<div class="stack">${files.map(fileRow)}</div>`) : nothing}
    ${section({ title: t('Nominator') }, html`<div class="card">${personRow(request.nominator)}</div>`)}
    ${approverRows(request.approvers)}`
}

/** A badge that needs approval, as its approver reads and decides it. */
export default class AllocatedBadgeDetailLayout extends HandedPage<SessionVars['allocatedBadgeDetails']> {
  protected readonly given = sessionVars.allocatedBadgeDetails
  protected readonly list = 'approvals'
  /**
   * Read by the form's check below, so it has to be set before each `check()`.
   */
  private isRejection = false
  /**
   * A comment of spaces alone counts as none. For an approval the rule yields false, so an empty
   * comment passes.
   */
  private form = new Form(this, { comment: '' }, ({ comment }) => ({
    comment: this.isRejection && !comment.trim() && 'Please enter comment',
  }))
  private configuration = new Fetched(this, dashboardConfiguration)
  /**
   * Without an id the request is asked for as 0.
   */
  private request = new Fetched(this, () =>
    getBadgeDetailsWithApproverAndNominator(this.handed.requestId || 0),
  )

  protected override updated() {
    // Only the title for `isRovanFlow` is set here; otherwise the header is left as it is. The
    // connection is checked because an update may come after the page has been left.
    if (this.configuration.value?.isRovanFlow && this.isConnected) header.set({ title: t('Vesk Details') })
  }

  private async askAndDecide(verb: 'approve' | 'reject') {
    const isRejection = verb === 'reject'
    const comment = this.form.values.comment.trim()
    // Set ahead of the check: after a refused rejection, an approval with an empty comment would
    // otherwise still be held back by the rejection's rule.
    this.isRejection = isRejection
    if (!this.form.check()) return
    // Asked only after the check, so nobody confirms a rejection that then fails for want of a
    // comment.
    const isSure = await confirm({
      title: t(
        isRejection
          ? 'Are you sure you want to reject this nominee?'
          : 'Are you sure you want to approve this nominee?',
      ),
      btnText: t(isRejection ? 'Reject' : 'Approve'),
      isDanger: isRejection,
    })
    if (!isSure) return
    // The decision goes out as '2' for a rejection and '1' for an approval, with the trimmed
    // comment.
    await this.form.send(() => decide(this.handed, isRejection ? '2' : '1', comment))
    // The user may have left while the decision was being sent; going back then would take them
    // off the page they are on now.
    if (this.isConnected) backButtonHandler()
  }

  /**
   * Wrapped so that a second tap does not start another question while the first is still open or
   * sending.
   */
  private approve = oneAtATime(() => this.askAndDecide('approve'))
  private reject = oneAtATime(() => this.askAndDecide('reject'))

  override render() {
    // The buttons wait for the loaded request, so nobody decides before seeing whom it is for. A
    // request handed over with `showActions` but already 'Approved' gets no buttons.
    const { value } = this.request
    // A server that names no status leaves it to the inbox, which offers this only for what is pending.
    const canDecide = this.handed.showActions && value && (!value.status || value.status === 'Pending')
    return html`
      <main class="app-main">${this.request.show(details)}</main>
      ${canDecide ? this.actions() : nothing}`
  }

  private actions() {
    return html`<section class="app-actions form" aria-label=${t('Your decision')}>
      ${field({ label: t('Comment'), ...this.form.bind('comment') })}
      <div class="d-flex gap-2">
        <button class="btn btn-light flex-fill" @click=${this.reject}>${t('Reject')}</button>
        <button class="btn btn-primary flex-fill" @click=${this.approve}>${t('Approve')}</button>
      </div>
    </section>`
  }
}
