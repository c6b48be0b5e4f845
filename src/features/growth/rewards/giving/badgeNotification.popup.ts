/*
 * Shows a badge request from the approvals in a sheet where it can be decided. The record from the
 * list fills most of the facts at once; the receiver and the files come from a second request.
 * Approval stays off until that has loaded.
 */
import { approvalSheet } from '#features/approvals/approvalSheet'
import type { ApprovalRecord } from '#features/approvals/record'
import { html, t, View } from '#frame/view'
import { fileRow } from '#ui/attachments'
import { facts } from '#ui/facts'
import { Fetched } from '#ui/states'
import { getBadgeDetailsWithApproverAndNominator } from './giving.server'
import { showBadgeRequest } from './showBadgeRequest'

/** A badge that somebody wants to give. */
export default class BadgeNotification extends View<{ requestModel: ApprovalRecord }> {
  /** The list knows only who gives it. */
  private request = new Fetched(this, () =>
    getBadgeDetailsWithApproverAndNominator(this.options.requestModel.requestId || 0),
  )

  override render() {
    const { requestModel: record } = this.options
    // The description holds the badge's name and the reason around the first colon. "Team Player:
    // Ratio 3:1 held" gives the name "Team Player" and the pieces " Ratio 3" and "1 held", which
    // `join(':')` puts together again below. Without a colon the reason is empty.
    const [name, ...reason] = record.requestDescription.split(':')
    return approvalSheet(this, {
      title: t('Badge Details'),
      record,
      canApprove: !!this.request.value,
      body: html`<div class="d-grid gap-3">
        ${this.request.show(
          ({ nominee, supportingDataURl: files }) =>
            html`${facts({ For: `${nominee.name} ${nominee.employeeCode}`.trim() })} ${files.map(fileRow)}`,
        )}
        ${facts({
          'Request ID': record.requestId,
          Module: t('Badge'),
          'Employee Code': record.employeeCode,
          'Badge Name': name,
        })}
        ${facts({ 'Badge Description': reason.join(':').trim() })}
        <button class="btn btn-light" type="button" @click=${() => showBadgeRequest(record, { showActions: true })}>
          ${t('View details')}
        </button>
      </div>`,
    })
  }
}
