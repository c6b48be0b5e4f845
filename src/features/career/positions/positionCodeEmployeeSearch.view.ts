/*
 * Finds a holder by typed text and hands the position code of the tapped row to the caller.
 * TypedSearch triggers a load of the paged list, whose loader reads the current text and asks the
 * server for one page. The view doesn't close itself: choosing and cancelling both end in a
 * callback.
 */
import { dotted } from '#base/lines'
import { html, t, View } from '#frame/view'
import { Paged } from '#ui/paged'
import { avatar } from '#ui/person'
import { TypedSearch } from '#ui/typedSearch'
import { getPositionCodeEmployeeSearch, type PositionHolder, searchPageSize } from './positions.server'

interface Options {
  onChoose: (positionCode: string) => void
  onCancel: () => void
}

/** Everybody who holds a position, narrowed by a part of a name or code. */
export default class PositionCodeEmployeeSearch extends View<Options> {
  /**
   * The arrow function puts off the access to holders, a field that is set up after this one.
   * Passing this.holders.load directly would fail during construction.
   */
  private search = new TypedSearch(this, () => this.holders.load(), { leastLength: 3 })
  private holders: Paged<PositionHolder> = new Paged(
    this,
    index => getPositionCodeEmployeeSearch(this.search.text, index),
    { size: searchPageSize, first: 1 },
  )

  override init() {
    this.querySelector('input')?.focus()
  }

  /**
   * A holder without a name is shown by position code instead.
   */
  private row = ({
    name,
    employeeCode,
    employeePhoto,
    positionCode,
    positionDescription,
  }: PositionHolder) => html`
    <button class="list-group-item list-group-item-action" @click=${() => this.options.onChoose(positionCode)}>
      ${avatar(name, employeePhoto)}
      <span><b>${name || positionCode}</b><small>${dotted(employeeCode, positionDescription)}</small></span>
      <i class="bi bi-chevron-right"></i>
    </button>`

  override render() {
    return html`
      <div class="d-flex align-items-start gap-2">
        <div class="flex-fill">${this.search.show(t('Name or code'))}</div>
        <button class="btn btn-link btn-sm px-0" @click=${this.options.onCancel}>${t('Cancel')}</button>
      </div>
      ${this.holders.show(this.row, { empty: { title: t('Nobody found'), text: t('Try another word.') } })}`
  }
}
