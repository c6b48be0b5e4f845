import { View } from '#frame/view'
import { sheet } from '#ui/sheet'
import { listTitle } from '../pieces'
import { lists, openList, type TransferOrderListOptions } from './lists'
import { TransferList } from './transferList'

/** A list over its dashboard. What a row opens takes its place, and brings it back with its filter. */
export default class TransferListPopup extends View<TransferOrderListOptions> {
  override className = 'h-100'
  private list!: TransferList

  protected override willUpdate() {
    this.list ??= new TransferList(this, lists[this.options.list], {
      filter: this.options.filter,
      onReturn: filter => openList({ ...this.options, filter }),
    })
  }

  override render() {
    return sheet(this, { title: listTitle(this.options.title), body: this.list.show() })
  }
}
