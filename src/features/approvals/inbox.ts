import { lines } from '#base/lines'
import { textMessages } from '#base/texts'
import { trackView } from '#device/analytics'
import { checkForHRInit, getESepRoleConfiguration, initiatesForAll } from '#features/career/separation/roles'
import { isOffered, menuEntries } from '#features/home/menu/entries'
import { entryButton } from '#features/home/menu/entryButton'
import { loading } from '#frame/loader'
import { alert, confirm, showSecondPopup } from '#frame/popups'
import { showUnfolded } from '#frame/unfolded'
import { waitingEntries } from '#frame/unsent'
import { html, nothing, state, type TemplateResult, t } from '#frame/view'
import { somethingWrong } from '#server/errors'
import { updateNotificationCount } from '#session/pendingActions'
import { Following } from '#ui/following'
import { drawInPlace } from '#ui/renewal'
import { Selection } from '#ui/selection'
import { coming, Fetched, letSettle, loadingRows, soon } from '#ui/states'
import { staying } from '#ui/staying'
import {
  type ApprovalChoice,
  type ApprovalListQuestion,
  countForFilterMs,
  getApprovalList,
  type InboxFilter,
  mandatoryDetails,
  statusAfter,
} from './approvals.server'
import { cancelled } from './cancel'
import { approvalCard, requesterName, toldRow } from './card'
import { controlsOf, toldOf } from './cardControls'
import {
  approve,
  askAndReject,
  countsChanged,
  decided,
  isBeingDecided,
  keptRemark,
  outdated,
  reasonFor,
  recount,
  underWay,
  wantedRemark,
} from './decide'
import { isOwnForm, openerOf } from './details'
import { type ApprovalRecord, type InboxStatus, isOneOf } from './record'
import { RequestList } from './requestList'

/** The ways to what the user decides on in other places. */
function decidedElsewhere() {
  const entries = menuEntries.filter(entry => entry.decides?.() && isOffered(entry))
  if (!entries.length) return nothing
  return html`<p class="d-flex flex-wrap align-items-center justify-content-center gap-2 small mt-3 mb-0">
    ${t('Some requests have pages of their own:')}
    ${entries.map(entry => entryButton(entry))}
  </p>`
}

/** The row tells that its decision is on the way: the page needs no cover. A refusal says whose it is. */
const inItsRow = (record: ApprovalRecord) => ({
  asked: {
    loader: false,
    tellRefusal: (message: string) =>
      alert({ title: requesterName(record), message: t(message || somethingWrong) }),
  },
})

/** The requests that the user decides on, and those already decided. */
export abstract class Inbox<Options = unknown> extends RequestList<Options> {
  /** Names the page in the analytics. */
  protected abstract readonly pageName: string

  @staying @state() private openCard?: ApprovalRecord['id']
  /** What the open card tells. */
  private told = new Following(
    this,
    () => this.opened?.id,
    () => soon(this.read(this.opened!)),
    { onAnswer: () => this.showOpened() },
  )
  private hasBoxes = false
  /** Several are being decided on at once: nobody has ticked too few. */
  private isDecidingAll = false

  private selection = new Selection<ApprovalRecord>(this, ({ id }) => id)
  private counts = new Fetched(this, () => countForFilterMs(this.filter), {
    onAnswer: counts => this.compare(counts[this.filter.selectedModule] ?? 0),
  })
  /** How many there should be: as they were last counted, less those decided on since. */
  private expected?: number
  private separationRoles = new Fetched(this, getESepRoleConfiguration)

  constructor(selectedModule?: string) {
    super({ pageSize: 20, usualStatus: '0', selectedModule })
    underWay.watch(this)
  }

  override init() {
    trackView(this.pageName)
    updateNotificationCount().catch(() => {})
    // The first approval needn't wait for them.
    mandatoryDetails().catch(() => {})
    decided.listen((record, choice) => this.settle(record, statusAfter[choice]), this.signal)
    cancelled.listen(record => this.settle(record, 'Canceled'), this.signal)
    countsChanged.listen(() => this.counts.load(), this.signal)
    outdated.listen(async () => {
      this.expected = undefined
      recount()
      await this.renewTicked()
    }, this.signal)
  }

  private async renewTicked() {
    await this.renew()
    const { has, isBySelectAll } = this.selection
    this.selection.choose(this.list.rows.filter(has), isBySelectAll)
  }

  /** The next step of what was decided on may wait for the same user. */
  private compare(count: number) {
    if (this.expected !== undefined && count > this.expected) this.renewTicked()
    this.expected = count
  }

  protected ask(question: ApprovalListQuestion) {
    return getApprovalList(question)
  }

  protected override isListed({ name, requestId }: ApprovalRecord) {
    return !!name && Number(requestId) > 0
  }

  protected override show(change: Partial<InboxFilter>) {
    super.show(change)
    this.selection.choose([])
    this.openCard = undefined
    this.expected = undefined
    this.counts.load()
  }

  private get opened() {
    return this.list.rows.find(({ id }) => id === this.openCard)
  }

  /** The rows below have moved: none takes a tap that was meant for another. */
  private showOpened() {
    if (!this.opened) return
    letSettle(this)
    showUnfolded(this.querySelector('article [aria-expanded="true"]'))
  }

  /** What there is to read of a request here. Nothing where it is decided in its details. */
  private async read(record: ApprovalRecord) {
    return this.isBegun(record) ? undefined : toldOf(record)
  }

  /** Opens the card of a request, and what belongs to it. */
  protected async open(record: ApprovalRecord, withDetails: boolean) {
    this.openCard = record.id
    await this.updateComplete
    this.list.draw(record)
    this.querySelector('[aria-expanded="true"]')?.scrollIntoView({ block: 'center' })
    if (withDetails && controlsOf(record).details) openerOf(record)?.(record)
  }

  /** Takes a decided request out of the pending ones, or shows its new state. */
  private settle(settled: ApprovalRecord, approvalStatusString: InboxStatus) {
    const { rows } = this.list
    if (this.filter.selectedStatus === '0') {
      this.list.rows = rows.filter(({ id }) => id !== settled.id)
      if (this.expected) this.expected--
      // It may come back with its next step.
      if (this.openCard === settled.id) this.openCard = undefined
    } else
      this.list.rows = rows.map(record =>
        record.id === settled.id ? { ...record, approvalStatusString } : record,
      )
    this.selection.set(settled, false)
    letSettle(this)
    if (!this.list.rows.length) this.list.load()
    drawInPlace(this)
  }

  /** Whether "Select All" chooses a request. */
  protected isPicked(record: ApprovalRecord) {
    return (
      controlsOf(record).box &&
      isOneOf(record.moduleCode, 'ed', 'tna', 'lms', 'travel', 'geoconfig') &&
      !record.claimCode
    )
  }

  /** Worked out once for each: the page is drawn again with every further one. */
  private picked = new WeakMap<ApprovalRecord, boolean>()

  private picks(record: ApprovalRecord) {
    const known = this.picked.get(record) ?? this.isPicked(record)
    this.picked.set(record, known)
    return known
  }

  /** What is ticked, but for a request that has been decided on by itself meanwhile. */
  private get chosen() {
    return this.selection.rows.filter(record => !isBeingDecided(record))
  }

  private async decideAll(choice: ApprovalChoice) {
    const { chosen } = this
    // Many take their time, but none keeps the others waiting for good.
    const told = await Promise.all(chosen.map(record => soon(this.read(record), 10_000))).finally(loading())
    const records = chosen.filter((_, index) => told[index])
    const unread = chosen
      .filter((_, index) => !told[index])
      .map(requesterName)
      .join('\n')
    const toOpen = t('Open these one by one to decide on them')
    if (!records.length) return alert({ title: toOpen, message: unread })
    const isApproval = choice === '1'
    const { approveAll, rejectReq } = textMessages.messages
    const answer = await confirm({
      title: t(isApproval ? approveAll : rejectReq),
      message: records.length > 1 ? `${records.length} ${t('requests')}` : undefined,
      content: html`
        <ul class="list-group">${chosen.map((record, index) => told[index] && toldRow(record, told[index]))}</ul>
        ${unread && html`<h3 class="small mt-3">${toOpen}</h3><p class="small">${lines(unread)}</p>`}`,
      btnText: t(isApproval ? 'Approve' : 'Reject'),
      isDanger: !isApproval,
      remark: isApproval ? await wantedRemark(records) : 'required',
      remarkLabel: isApproval ? undefined : reasonFor(...records),
      remarkText: keptRemark(choice, records),
    })
    if (!answer) return
    this.isDecidingAll = true
    await showSecondPopup('bulkDecision', { records, choice, remark: answer.remark }).finally(() => {
      this.isDecidingAll = false
    })
    for (const record of records) this.selection.set(record, false)
  }

  override render() {
    const { selectedModule, selectedStatus } = this.filter
    const picks = this.list.rows.filter(record => this.picks(record) && !isBeingDecided(record))
    const total = this.counts.value?.[selectedModule] ?? this.list.rows.length
    const { length } = this.chosen
    const canDecide = length > 1
    this.hasBoxes = selectedStatus === '0' && this.list.rows.some(record => controlsOf(record).box)
    return html`
      <main class="app-main">
        ${this.modules()} ${this.separationButton()} ${this.requests()}
        ${this.isAtItsEnd && selectedStatus === '0' ? decidedElsewhere() : nothing}
      </main>
      ${
        this.hasBoxes
          ? this.selection.bar(
              picks,
              total,
              html`
                <button class="btn btn-light" ?disabled=${!canDecide} @click=${() => this.decideAll('2')}>
                  ${t('Reject')}
                </button>
                <button class="btn btn-primary" ?disabled=${!canDecide} @click=${() => this.decideAll('1')}>
                  ${t('Approve')}
                </button>`,
              length === 1 && !this.isDecidingAll ? t(textMessages.messageSubject.selectMultipleRecords) : '',
            )
          : nothing
      }`
  }

  private get isCounted() {
    return !!(this.counts.value || this.counts.error)
  }

  private get whyEmpty() {
    const { selectedStatus, selectedModule } = this.filter
    if (selectedStatus !== '0') return undefined
    const areOthers = selectedModule !== 'allnote' && !!this.counts.value?.allnote
    return areOthers
      ? t('Others wait for you under “All Actions”.')
      : t('Requests that need your decision appear here.')
  }

  private get isAtItsEnd() {
    const { isLoading, hasMore, error } = this.list
    return this.isCounted && !isLoading && !hasMore && !error
  }

  private requests() {
    // The kinds take several lines there, and would push the list down.
    if (!this.isCounted && matchMedia('(min-width: 768px), (min-width: 480px) and (pointer: fine)').matches)
      return loadingRows()
    return this.list.show(record => this.card(record), {
      className: 'stack',
      keyOf: ({ id }) => id,
      isHeld: this.selection.isBySelectAll,
      empty: this.emptyText({
        icon: html`<i class="bi bi-check2-all"></i>`,
        title: t('No data found'),
        text: this.whyEmpty,
      }),
    })
  }

  /** They wait for their counts, which bring some of them: none moves away under a finger. */
  private modules() {
    if (this.isCounted) return this.tabs(this.counts.value)
    return html`<div class="strip mb-2 placeholder-glow" aria-hidden="true">
      ${['col-3', 'col-4', 'col-4'].map(width => html`<span class="chip placeholder ${width}"></span>`)}
    </div>`
  }

  /** The user had entered something in its details when the phone ended the app. */
  private isBegun({ id }: ApprovalRecord) {
    return waitingEntries().some(
      ({ screen, address, places }) =>
        screen !== this.localName && `${address} ${places}`.split(/[ /,]/).includes(`${id}`),
    )
  }

  private card(record: ApprovalRecord): TemplateResult {
    const controls = controlsOf(record)
    const isOpen = record.id === this.openCard
    const isSending = isBeingDecided(record)
    const onDetails = () => openerOf(record)!(record)
    const told = isOpen ? this.told.value : undefined
    return approvalCard(record, {
      controls,
      box: this.hasBoxes ? this.box(record, controls.box && !isSending) : undefined,
      isOpen,
      isOpening: isOpen && this.told.isLoading,
      told,
      isSending,
      // There is nothing to decide on before it is filled in.
      onToggle: () => {
        if (isOwnForm(record) && record.approvalStatusString === 'Pending') onDetails()
        else this.openCard = isOpen ? undefined : record.id
      },
      onDetails,
      onReject: told ? () => askAndReject(record, inItsRow(record)) : onDetails,
      onApprove: told ? () => approve(record, inItsRow(record)) : onDetails,
    })
  }

  /** Its place stays free where there is none, so that names and pictures stand below each other. */
  private box(record: ApprovalRecord, isOffered: boolean) {
    if (!isOffered) return html`<i class="form-check-input invisible"></i>`
    const label = `${t('Choose')}: ${requesterName(record)}`
    return html`<label class="item flex-shrink-0 px-0">${this.selection.box(record, label)}</label>`
  }

  private separationButton() {
    if (!['allnote', 'esep'].includes(this.filter.selectedModule)) return nothing
    if (!initiatesForAll()) return this.separationRoles.isLoading ? coming : nothing
    return html`<button class="btn btn-light btn-sm w-100 mb-2" @click=${checkForHRInit}>
      <i class="bi bi-person-x"></i>${t('Initiate separation')}
    </button>`
  }
}
