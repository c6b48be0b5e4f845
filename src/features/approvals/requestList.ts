import { header } from '#frame/header'
import { showPopup } from '#frame/popups'
import { state, type TemplateResult, t, View } from '#frame/view'
import { isFullPage } from '#server/read'
import { Paged } from '#ui/states'
import { chips } from '#ui/tabs'
import { type Filter, type ListQuestion, listQuestion } from './approvals.server'
import { moduleTabs, statuses, thisYear } from './filters'
import type { ApprovalRecord } from './record'

interface Start {
  pageSize: number
  /** The state whose requests the list shows unless the user wants others. */
  usualStatus: string
  selectedModule?: string
}

/** A page that lists requests by module, state, year and search text. */
export abstract class RequestList extends View {
  @state() protected filter: Filter
  protected readonly list: Paged<ApprovalRecord>
  readonly #pageSize: number
  readonly #usualStatus: string

  constructor({ pageSize, usualStatus, selectedModule = 'allnote' }: Start) {
    super()
    this.#pageSize = pageSize
    this.#usualStatus = usualStatus
    this.filter = {
      selectedModule,
      selectedStatus: usualStatus,
      selectedYear: thisYear(),
      searchUserText: '',
    }
    this.list = new Paged(this, () => this.#fetchMore(), { size: pageSize })
  }

  /** Gets one page. */
  protected abstract ask(question: ListQuestion): Promise<ApprovalRecord[]>

  /** Servers fill their lists up with rows that are no requests. */
  protected isListed(_record: ApprovalRecord) {
    return true
  }

  /** Rows leave the list while it is open: the next page begins where the rows that are left end. */
  async #fetchMore() {
    const size = this.#pageSize
    const known = new Set(this.list.rows.map(({ id }) => id))
    const fresh: ApprovalRecord[] = []
    for (let index = Math.floor(known.size / size) + 1; ; index++) {
      const rows = await this.ask({ ...listQuestion(this.filter), PageIndex: index, PageSize: size })
      fresh.push(...rows.filter(record => this.isListed(record) && !known.has(record.id)))
      if (fresh.length >= size || !isFullPage(rows, size)) return fresh
    }
  }

  /** Gets the rows on show anew, and leaves the user where they are. Without an answer all stays as it was. */
  protected renew() {
    const { rows } = this.list
    if (!rows.length) return this.list.load()
    let { hasMore } = this.list
    const PageSize = Math.max(rows.length, this.#pageSize)
    const fetchAll = async () => {
      const question = { ...listQuestion(this.filter), PageIndex: 1, PageSize }
      const found = await this.ask(question).catch(() => undefined)
      if (!found) return rows
      hasMore = isFullPage(found, PageSize)
      return found.filter(record => this.isListed(record))
    }
    return this.list.reload(fetchAll, () => hasMore)
  }

  protected show(change: Partial<Filter>) {
    this.filter = { ...this.filter, ...change }
    const { selectedStatus, selectedYear } = this.filter
    const status = statuses.find(({ value }) => value === selectedStatus)!
    const isUsual = selectedStatus === this.#usualStatus && selectedYear === thisYear()
    header.set({ status: isUsual ? '' : `${t(status.label)}, ${selectedYear}` })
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
