/*
 * Shows one page of a transfer list with a search box, filter chips and page numbers, and opens
 * the row that is clicked. Search text, page and filter together form the question that
 * `Following` is given; `read` answers it and works out the last page for the pager. A changed
 * search or filter goes through `startAgain`, which returns to page 1, while a page number changes
 * the page alone. Once a row's popup has finished, either `onReturn` takes over or the list is
 * read afresh.
 */
import { dotted } from '#base/lines'
import { transferEmployee } from '#features/career/positions/transfer/transferEmployee'
import type { ChosenUnits } from '#features/career/positions/units/chosenUnits'
import { showSecondPopup } from '#frame/popups'
import { type AnyView, html, nothing, t } from '#frame/view'
import { isFullPage } from '#server/read'
import { dayText } from '#ui/dayName'
import { filterButton, searchRow } from '#ui/filterButton'
import { Following } from '#ui/following'
import { emptyState } from '#ui/states'
import { TypedSearch } from '#ui/typedSearch'
import { employeeLine, transferBadge } from '../pieces'
import { openTransaction } from '../transactions/openTransaction'
import type { List } from './lists'
import {
  loadTransferTransactionBasedData,
  type RowsPage,
  type TransferOrderListQuestion,
  type TransferOrderRow,
  transfersPageSize,
  unitsOf,
} from './lists.server'
import { pager } from './pager'

interface Options {
  filter?: ChosenUnits
  /** What a row opened has closed again. */
  onReturn?: (filter: ChosenUnits) => unknown
}

/** Five transactions or people at a time, with a search and a filter. */
export class TransferList {
  private page = 1
  /**
   * Stays at 1 until an answer has been read, and with 1 the pager shows nothing.
   */
  private lastPage = 1
  private filter: ChosenUnits
  /**
   * Answers by the JSON of their question, so the page and the filter are part of the key.
   * Questions without a search text are not kept.
   */
  private readonly found = new Map<string, RowsPage>()
  private readonly search: TypedSearch
  private readonly rows: Following<TransferOrderListQuestion, RowsPage>
  private readonly host: AnyView
  private readonly list: List
  private readonly onReturn: Options['onReturn']

  constructor(host: AnyView, list: List, { filter = {}, onReturn }: Options = {}) {
    this.host = host
    this.list = list
    this.filter = filter
    this.onReturn = onReturn
    this.search = new TypedSearch(host, () => this.startAgain(), { delay: 700, leastLength: 3 })
    this.rows = new Following(
      host,
      () => ({ TransType: list.TransType, text: this.search.text, page: this.page, filter: this.filter }),
      (question, signal) => this.read(question, signal),
    )
  }

  /** A search is asked once. */
  private async read(question: TransferOrderListQuestion, signal: AbortSignal) {
    const asked = JSON.stringify(question)
    const answer = this.found.get(asked) ?? (await loadTransferTransactionBasedData(this.list.key, question))
    // A superseded answer must change neither `found` nor `lastPage`, which by now belong to a
    // newer question.
    if (signal.aborted) return answer
    if (question.text) this.found.set(asked, answer)
    // With five rows to a page, a total of 11 gives 3 pages. A total of 0 counts as no total and
    // takes the second way, as does a missing one: a full page 2 then gives 3 as the last page,
    // and a partly filled one gives 2.
    const { data, totalCount } = answer
    // Without a total, a full page may have one after it.
    this.lastPage = totalCount
      ? Math.ceil(totalCount / transfersPageSize)
      : question.page + Number(isFullPage(data, transfersPageSize))
    return answer
  }

  private onClickPagination = (page: number) => {
    this.page = page
    this.host.requestUpdate()
  }

  /**
   * Back to page 1, because a narrower result may have fewer pages than the number on show.
   */
  private startAgain(filter = this.filter) {
    this.filter = filter
    this.onClickPagination(1)
  }

  /**
   * Only a filter given back restarts the list. An empty object counts as one, and so clears the
   * filter.
   */
  private onClickFilter = async () => {
    const filter = await showSecondPopup('lifeCycleAttSearchPopup', { filter: this.filter }, this.host.signal)
    if (filter) this.startAgain(filter)
  }

  private open(row: TransferOrderRow) {
    const { opens, TransType: screenType } = this.list
    const { positionCode, employeeCode } = row
    return opens === 'form'
      ? transferEmployee({ positionCode, employeeCode, screenType })
      : openTransaction(opens, row, this.host.signal)
  }

  /**
   * If opening throws, as `openTransaction` does for a transaction without details, nothing after
   * the await runs and the list stays as it was.
   */
  private async onClickNext(row: TransferOrderRow) {
    const isSubmitted = await this.open(row)
    if (this.onReturn) return this.onReturn(this.filter)
    // What was refused may have been decided elsewhere.
    this.found.clear()
    // On page 1 a restart would leave the question unchanged, so the rows are loaded directly.
    // After a submission on page 3, the return to page 1 changes the question instead.
    if (this.page === 1 || !isSubmitted) this.rows.load()
    else this.startAgain()
  }

  private row = (row: TransferOrderRow) => {
    // Non-breaking spaces keep the date together on one line.
    const transfer = dotted(t(row.transType), dayText(row.effectiveDate).replaceAll(' ', '\u00a0'))
    const more = html`${transfer ? html`<small>${transfer}</small>` : nothing}${transferBadge(row)}`
    return html`<button class="list-group-item list-group-item-action" @click=${() => this.onClickNext(row)}>
      ${employeeLine(row, more)}<i class="bi bi-chevron-right"></i>
    </button>`
  }

  private get chosen() {
    return unitsOf(this.filter)
  }

  /**
   * Removing a chip leaves its type in the filter with the value undefined, and page 1 is shown
   * again.
   */
  private chips() {
    return this.chosen.map(
      ({ typeId, label }) => html`<button
        class="chip active"
        aria-label="${t('Remove')} ${label}"
        @click=${() => this.startAgain({ ...this.filter, [typeId]: undefined })}
      >
        ${label} <i class="bi bi-x-lg"></i>
      </button>`,
    )
  }

  private content = ({ data }: RowsPage) => {
    if (data.length) return html`<div class="list-group">${data.map(this.row)}</div>`
    const isNarrowed = this.search.text || this.chosen.length
    return emptyState({
      title: t('No data found'),
      text: isNarrowed ? t('Try another search or filter.') : '',
    })
  }

  show() {
    const { length: filters } = this.chosen
    return html`
      ${searchRow(this.search.show(t('Search by name or code')), filterButton(filters, this.onClickFilter))}
      ${filters ? html`<div class="d-flex flex-wrap gap-1 mb-2">${this.chips()}</div>` : nothing}
      ${this.rows.show(this.content)}
      ${pager({ page: this.page, last: this.lastPage, onChange: this.onClickPagination })}`
  }
}
