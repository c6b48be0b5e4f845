/*
 * Lists scholarship requests under a status filter, and for applicants also a year filter, with
 * the actions that fit a request. The years are fetched first, because the current one is the
 * default filter; the list then follows the filters and is read again when they change. One option
 * decides between the user's own requests and those to approve, and with it the source, the
 * buttons and the texts. Actions that may have changed a request are reported through `onChange`,
 * and the owner can answer with a new `revision`.
 */
import '../scholarship.css'
import { today } from '#base/days'
import { showPopup } from '#frame/popups'
import { html, nothing, state, t, View } from '#frame/view'
import { type Id, isSameId } from '#server/read'
import { select } from '#ui/choices'
import { dayText } from '#ui/dayName'
import { facts } from '#ui/facts'
import { FollowingList } from '#ui/followingList'
import { getAmountInrFraction } from '#ui/money'
import { Fetched, failedLine } from '#ui/states'
import { currentYear, scholarshipActions, yearsOffered } from '../rules'
import { getCalendarList } from '../scholarship.server'
import { getOwnRequests, rejectionNote } from './rejection'
import { requestActions } from './requestActions'
import { getApproverTransactions, type RequestRow, scholarshipPaging } from './requests.server'
import { requestTypeName, statusBadges, transactionStatus } from './statuses'

interface Options {
  /** Lists others' requests, to decide on. */
  isFromApproveReject?: boolean
  /** With another number the list is read anew. */
  revision?: number
  /** The applicant has edited, deleted or withdrawn a request. */
  onChange?: () => void
}

/** Scholarship requests under their filters: the user's own, or those that come to an approver. */
export default class ScholarshipList extends View<Options> {
  /**
   * Undefined stands for all statuses, while 0 asks for the drafts, so the two must be kept apart.
   */
  @state() private approvalStatus?: number
  /**
   * Undefined until the user picks a year; until then the default in `year` holds.
   */
  @state() private chosenYear?: Id

  /**
   * An approver has no year filter, so the calendar isn't asked for and `year` comes out as 0.
   */
  private years = new Fetched(this, async () => (this.options.isFromApproveReject ? [] : getCalendarList()))
  /**
   * Gives false while the years load, so that the list isn't first read under a wrong year. The
   * revision is not sent to the server; it is there to make the filter differ.
   */
  private requests = new FollowingList(
    this,
    () =>
      !this.years.isLoading && {
        approvalStatus: this.approvalStatus,
        calendar: this.year,
        revision: this.options.revision,
      },
    (filter, page) =>
      (this.options.isFromApproveReject ? getApproverTransactions : getOwnRequests)(filter, page),
    scholarshipPaging,
  )

  private get year() {
    // `??` and not `||`, because a chosen 0 means all time and must not fall back to the current
    // year. If the years fail to load, 0 is also the last resort.
    return this.chosenYear ?? currentYear(this.years.value ?? [], today())?.id ?? 0
  }

  private async viewRequest(tranId: Id) {
    await showPopup('viewRequestScholarship', {
      tranId,
      isFromApproveReject: this.options.isFromApproveReject,
    })
    // Runs after the popup is done, as an approver may have decided on the request in it.
    this.requests.refresh()
  }

  private actionButton({ transactionId }: RequestRow, name: keyof typeof requestActions) {
    const { label, run } = requestActions[name]
    // `onChange` is called only where `run` gives true, so a refused question or a download leaves
    // the list alone.
    const act = async () => (await run(transactionId)) && this.options.onChange?.()
    return html`<button class="btn btn-light flex-fill px-2" @click=${act}>${t(label)}</button>`
  }

  /**
   * An arrow field, since it is handed bare to the list's `show` and needs `this`. The reason is
   * there only on rejected requests of the user's own.
   */
  private row = (row: RequestRow & { reason?: string }) => {
    const { isFromApproveReject } = this.options
    const title = `${t('Request')} ${row.transactionId}`
    return html`<article class="card card-body gap-3" aria-label=${`${row.nameOfChild} ${title}`}>
      <div class="d-flex flex-wrap align-items-start justify-content-between gap-2">
        <span>
          <b class="d-block">${row.nameOfChild || t('Scholarship')}</b>
          <small>${title} · ${t(requestTypeName(row.requestType))}</small>
        </span>
        ${statusBadges(row)}
      </div>
      ${facts(
        {
          Employee: isFromApproveReject && row.employeeName,
          Course: row.courseDescription,
          Amount: getAmountInrFraction(row.totalAmt),
          Year: row.calendarDescription,
          Date: dayText(row.createdOn),
        },
        { isInPairs: true },
      )}
      ${rejectionNote(row.reason)}
      <div class="d-flex flex-wrap gap-2">
        <button class="btn btn-light flex-fill px-2" @click=${() => this.viewRequest(row.transactionId)}>${t('View')}</button>
        ${isFromApproveReject ? nothing : scholarshipActions(row).map(name => this.actionButton(row, name))}
      </div>
    </article>`
  }

  private statusFilter() {
    return select({
      id: 'scholarshipStatus',
      label: t('Status'),
      value: this.approvalStatus,
      empty: t('All'),
      choices: transactionStatus.map(({ id, label }) => ({ value: id, label: t(label) })),
      onChange: id => {
        // The choice arrives as text: '0' is truthy and becomes 0, the drafts, while the empty
        // choice becomes undefined, all statuses.
        this.approvalStatus = id ? Number(id) : undefined
      },
    })
  }

  private yearFilter() {
    const years = yearsOffered(this.years.value ?? [], today())
    return select({
      id: 'scholarshipYear',
      label: t('Year'),
      value: this.year,
      choices: [
        { value: 0, label: t('All Time') },
        ...years.map(({ id, description }) => ({ value: id, label: description })),
      ],
      onChange: id => {
        // Kept as the control gives it, perhaps as text, hence `isSameId` rather than `===` when
        // the year's name is looked up.
        this.chosenYear = id
      },
    })
  }

  override render() {
    const { isFromApproveReject } = this.options
    // No year has the id 0, so under all time, and for approvers, the plain title is used.
    const year = this.years.value?.find(({ id }) => isSameId(id, this.year))?.description
    const title = year ? t('No requests in {year}', { year }) : t('No requests')
    const text = isFromApproveReject
      ? t('Requests that come to you appear here.')
      : t('Your requests of this status and year appear here.')
    return html`
      <div class="row g-2 mb-2">
        <div class="col scholarship-filter">${this.statusFilter()}</div>
        ${isFromApproveReject ? nothing : html`<div class="col scholarship-filter">${this.yearFilter()}</div>`}
      </div>
      ${failedLine(this.years, t('The scholarship years did not load'))}
      ${this.requests.show(this.row, { className: 'stack', empty: { title, text } })}`
  }
}
