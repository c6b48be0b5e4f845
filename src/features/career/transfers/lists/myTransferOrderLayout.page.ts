/*
 * Shows the user's own transfer orders directly on a page instead of in the list popup.
 */
import { html, View } from '#frame/view'
import { lists } from './lists'
import { TransferList } from './transferList'

export default class MyTransferOrderLayout extends View {
  private list = new TransferList(this, lists.myTransferView)

  override render() {
    return html`<main class="app-main">${this.list.show()}</main>`
  }
}
