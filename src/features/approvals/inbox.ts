import { header } from '../../frame/header'
import { confirm, showPopup, showSecondPopup } from '../../frame/popups'
import { textMessages } from '../../frame/texts'
import { html, nothing, state, type TemplateResult, t, View } from '../../frame/view'
import { track } from '../../session/analytics'
import { updateNotificationCount } from '../../session/pendingActions'
import { sessionVars } from '../../session/vars'
import { Selection } from '../../ui/selection'
import { type Empty, Fetched, Paged } from '../../ui/states'
import { type Choice, countForFilterMs, type Filter, getApprovalList, listQuestion } from './approvals.server'
import { approvalCard } from './card'
import { controlsOf } from './cardControls'
import { approve, askAndReject, onDecision, onRecount, wantedRemark } from './decide'
import { detailsOf } from './details'
import { moduleTabs, statuses, thisYear } from './filters'
import { type ApprovalRecord, isOneOf, readRecord } from './record'

declare global {
  interface SessionVars {
    /** The module whose requests the inbox shows, by its filter key. */
    quickFilterNotification: string
  }
}

const pageSize = 20

const isRequest = ({ name, requestId }: ApprovalRecord) => !!name && Number(requestId) > 0

/** The requests that the user decides on, and those already decided. */
export abstract class Inbox extends View {
  /** Names the page in the analytics. */
  protected abstract readonly pageName: string

  @state() private filter: Filter = {
    selectedModule: sessionVars.quickFilterNotification ?? 'allnote',
    selectedStatus: '0',
    selectedYear: thisYear(),
    searchUserText: '',
  }
  @state() private openCard?: ApprovalRecord['id']

  private selection = new Selection<ApprovalRecord>(this, ({ id }) => id)
  private list = new Paged(this, () => this.fetchMore(), pageSize)
  private counts = new Fetched(this, async () => {
    const { data } = await countForFilterMs(this.filter)
    return data ?? {}
  })

  constructor() {
    super()
    header.watch(this)
  }

  override init() {
    track(sessionVars.currentPage ?? '', this.pageName, 'Mobile')
    updateNotificationCount().catch(() => {})
    onDecision((record, choice) => this.settle(record, choice), this.signal)
    onRecount(() => this.counts.load(), this.signal)
  }

  /** Rows leave the list while it is open: the next page begins where the rows that are left end. */
  private async fetchMore() {
    const known = new Set(this.list.rows.map(({ id }) => id))
    const fresh: ApprovalRecord[] = []
    for (let index = Math.floor(known.size / pageSize) + 1; ; index++) {
      const { Table1 = [] } = await getApprovalList({
        ...listQuestion(this.filter),
        PageIndex: index,
        PageSize: pageSize,
      })
      fresh.push(...Table1.map(readRecord).filter(({ id }) => !known.has(id)))
      if (fresh.length >= pageSize || Table1.length < pageSize) return fresh
    }
  }

  private show(change: Partial<Filter>) {
    this.filter = { ...this.filter, ...change }
    sessionVars.quickFilterNotification = this.filter.selectedModule
    const { selectedStatus, selectedYear } = this.filter
    const status = statuses.find(({ value }) => value === selectedStatus)!
    const isUsual = selectedStatus === '0' && selectedYear === thisYear()
    header.set({ status: isUsual ? '' : `${t(status.label)}, ${selectedYear}` })
    this.selection.choose([])
    this.openCard = undefined
    this.list.load()
    this.counts.load()
  }

  search(text: string) {
    this.show({ searchUserText: text.trim() })
  }

  cancelSearch() {
    if (this.filter.searchUserText) this.show({ searchUserText: '' })
  }

  async openFilter() {
    const chosen = await showPopup('approvalFilter', this.filter)
    if (chosen) this.show(chosen)
  }

  /** Takes a decided request out of the pending ones, or shows its new state. */
  private settle(decided: ApprovalRecord, choice: Choice) {
    const approvalStatusString = choice === '1' ? 'Approved' : 'Rejected'
    const { rows } = this.list
    this.list.rows =
      this.filter.selectedStatus === '0'
        ? rows.filter(({ id }) => id !== decided.id)
        : rows.map(record =>
            record.id === decided.id ? readRecord({ ...record, approvalStatusString }) : record,
          )
    this.selection.set(decided, false)
    if (!this.list.rows.length) this.list.load()
    this.requestUpdate()
  }

  /** Whether "Select All" chooses a request. */
  protected isPicked(record: ApprovalRecord) {
    return (
      controlsOf(record).box &&
      isOneOf(record.moduleCode, 'ed', 'tna', 'lms', 'travel', 'geoconfig') &&
      !record.claimCode
    )
  }

  private async decideAll(choice: Choice) {
    const records = this.selection.rows
    const isApproval = choice === '1'
    const { approveAll, rejectReq } = textMessages.messages
    const answer = await confirm({
      title: t(isApproval ? approveAll : rejectReq),
      message: `${records.length} ${t('requests')}`,
      btnText: t(isApproval ? 'Approve' : 'Reject'),
      isDanger: !isApproval,
      remark: isApproval ? await wantedRemark(records) : true,
    })
    if (!answer) return
    await showSecondPopup('bulkDecision', { records, choice, remark: answer.remark })
    for (const record of records) this.selection.set(record, false)
  }

  override render() {
    const { selectedModule, selectedStatus } = this.filter
    const picks = this.list.rows.filter(record => this.isPicked(record))
    const total = this.counts.value?.[selectedModule] ?? this.list.rows.length
    const isAllChosen = picks.length > 0 && picks.every(this.selection.has)
    const canDecide = this.selection.rows.length > 1
    return html`
      <main class="app-main">
        <div class="strip mb-2" role="group" aria-label=${t('Kind of request')}>${this.tabs()}</div>
        ${this.list.show(record => this.card(record), {
          className: 'stack',
          keyOf: ({ id }) => id,
          isHeld: isAllChosen,
          empty: this.emptyText(),
        })}
        ${this.olderRequests()}
      </main>
      ${
        selectedStatus === '0' && this.list.rows.some(record => controlsOf(record).box)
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
            )
          : nothing
      }`
  }

  private tabs() {
    const { selectedModule } = this.filter
    return moduleTabs
      .filter(({ key, isFixed }) => isFixed || key === selectedModule || this.counts.value?.[key])
      .map(({ key, label }) => {
        const isChosen = key === selectedModule
        return html`<button
          class="chip ${isChosen ? 'active' : ''}"
          aria-pressed=${isChosen}
          @click=${() => this.show({ selectedModule: key })}
        >
          ${t(label)} ${this.counts.value ? (this.counts.value[key] ?? 0) : nothing}
        </button>`
      })
  }

  private card(record: ApprovalRecord): TemplateResult {
    if (!isRequest(record)) return html``
    const controls = controlsOf(record)
    const isOpen = record.id === this.openCard
    return approvalCard(record, {
      controls,
      box:
        controls.box && this.filter.selectedStatus === '0'
          ? this.selection.box(record, `${t('Choose')}: ${record.name}, ${record.requestDescription}`)
          : undefined,
      isOpen,
      onToggle: () => {
        this.openCard = isOpen ? undefined : record.id
      },
      onDetails: () => detailsOf(record)!(record),
      onReject: () => askAndReject(record),
      onApprove: () => approve(record),
    })
  }

  private emptyText(): Empty {
    if (this.filter.searchUserText)
      return {
        icon: html`<i class="bi bi-search"></i>`,
        title: t('No data found'),
        text: t('Try another word.'),
      }
    return {
      icon: html`<i class="bi bi-check2-all"></i>`,
      title: t('No data found'),
      text: t(this.filter.selectedStatus === '0' ? 'What waits for your decision appears here.' : ''),
    }
  }

  /** The list shows one year; what has waited for longer must not be overlooked. */
  private olderRequests() {
    const { selectedModule, selectedStatus, selectedYear, searchUserText } = this.filter
    const count = header.value.pendingActions - (this.counts.value?.allnote ?? 0)
    const isWhole = selectedModule === 'allnote' && selectedStatus === '0' && !searchUserText
    if (!isWhole || selectedYear !== thisYear() || !this.counts.value || count <= 0) return nothing
    return html`<button
      class="btn btn-link w-100"
      @click=${() => this.show({ selectedYear: selectedYear - 1 })}
    >
      ${count} ${t('from last year')}
    </button>`
  }
}
