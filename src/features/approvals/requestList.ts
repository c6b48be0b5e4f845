import { header } from '#frame/header'
import { showPopup } from '#frame/popups'
import { state, type TemplateResult, t, View } from '#frame/view'
import { isFullPage } from '#server/read'
import { icon } from '#ui/icon'
import { Paged } from '#ui/paged'
import type { Empty } from '#ui/states'
import { chips } from '#ui/tabs'
import { type ApprovalListQuestion, type InboxFilter, listQuestion } from './approvals.server'
import { moduleTabs, requestStatuses, thisYear } from './filters'
import type { ApprovalRecord } from './record'

interface Start {
  pageSize: number
  /** The state whose requests the list shows unless the user wants others. */
  usualStatus: string
  selectedModule?: string
  /** The servers give a year at a time: the list goes on with the one before. */
  isByYear?: boolean
}

/** The year that a list has come to, and how many rows stand before it. */
interface Place {
  year?: number
  before: number
}

/** A page that lists requests by module, state, year and search text. */
export abstract class RequestList<Options = unknown> extends View<Options> {
  @state() protected filter: InboxFilter
  protected readonly list: Paged<ApprovalRecord>
  readonly #pageSize: number
  readonly #usualStatus: string
  readonly #isByYear: boolean
  #reached: Place = { before: 0 }

  constructor({ pageSize, usualStatus, selectedModule = 'allnote', isByYear = false }: Start) {
    super()
    this.#pageSize = pageSize
    this.#usualStatus = usualStatus
    this.#isByYear = isByYear
    this.filter = {
      selectedModule,
      selectedStatus: usualStatus,
      searchUserText: '',
    }
    this.list = new Paged(this, () => this.#fetchMore(), { size: pageSize, anew: () => this.#fetchShown() })
  }

  /** Gets one page. */
  protected abstract ask(question: ApprovalListQuestion): Promise<ApprovalRecord[]>

  /** Servers fill their lists up with rows that are no requests. */
  protected isListed(_record: ApprovalRecord) {
    return true
  }

  get #start(): Place {
    const year = this.filter.selectedYear ?? (this.#isByYear ? thisYear() : undefined)
    return { year, before: 0 }
  }

  /** Gets as many rows as wanted, or all that there are, beside those on show already. */
  async #fetch(size: number, { year, before }: Place, shown: ApprovalRecord[] = []) {
    const { filter } = this
    const known = new Set(shown.map(({ id }) => id))
    const rows: ApprovalRecord[] = []
    let PageIndex = Math.floor(Math.max(0, known.size - before) / size) + 1
    while (rows.length < size) {
      const question = listQuestion({ ...filter, selectedYear: year })
      const page = await this.ask({ ...question, PageIndex, PageSize: size })
      rows.push(...page.filter(record => this.isListed(record) && !known.has(record.id)))
      // An empty year ends the list, unless it has only just begun.
      const isEmpty = PageIndex === 1 && !page.length && year !== thisYear()
      if (isFullPage(page, size)) PageIndex++
      else if (year && !filter.selectedYear && !isEmpty) {
        year--
        before = known.size + rows.length
        PageIndex = 1
      } else break
    }
    if (filter === this.filter) this.#reached = { year, before }
    return rows
  }

  /** Rows leave the list while it is open: the next page begins where the rows that are left end. */
  #fetchMore() {
    const { rows } = this.list
    return this.#fetch(this.#pageSize, rows.length ? this.#reached : this.#start, rows)
  }

  async #fetchShown() {
    const size = Math.max(this.list.rows.length, this.#pageSize)
    const rows = await this.#fetch(size, this.#start)
    return { rows, hasMore: rows.length >= size }
  }

  /** Gets the rows on show anew, and leaves the user where they are. Without an answer all stays as it was. */
  protected renew() {
    const { rows, hasMore } = this.list
    if (!rows.length) return this.list.load()
    return this.list.reload(() => this.#fetchShown().catch(() => ({ rows, hasMore })))
  }

  /** Narrows what the list asks for from now on, and tells it in the header. */
  protected narrow(change: Partial<InboxFilter>) {
    this.filter = { ...this.filter, ...change }
    const { selectedStatus, selectedYear } = this.filter
    const status = requestStatuses.find(({ value }) => value === selectedStatus)!
    const isUsual = selectedStatus === this.#usualStatus && !selectedYear
    header.set({ status: isUsual ? '' : [t(status.label), selectedYear].filter(Boolean).join(', ') })
  }

  protected show(change: Partial<InboxFilter>) {
    this.narrow(change)
    this.list.load()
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

  /** What an empty list says: `usual`, unless a search has found nothing. */
  protected emptyText(usual: Empty): Empty {
    if (!this.filter.searchUserText) return usual
    return { icon: icon('search'), title: usual.title, text: t('Try another word.') }
  }

  /** One button a module; where the requests are counted, only for those that have some or always stand there. */
  protected tabs(counts?: Record<string, number>): TemplateResult {
    const { selectedModule } = this.filter
    const tabs = moduleTabs.filter(
      ({ key, isFixed }) => !counts || isFixed || key === selectedModule || counts[key],
    )
    return chips({
      label: t('Kind of request'),
      value: selectedModule,
      choices: tabs.map(({ key, label }) => ({
        value: key,
        label: t(label),
        count: counts && (counts[key] ?? 0),
      })),
      onChange: key => this.show({ selectedModule: key }),
    })
  }
}
