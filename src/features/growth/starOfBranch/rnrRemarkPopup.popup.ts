/*
 * Shows one remark in a sheet, its text passed through `lines` for display.
 */
import { lines } from '#base/lines'
import { html, t, View } from '#frame/view'
import { sheet } from '#ui/sheet'

export default class RnrRemarkPopup extends View<{ remarkData: string }> {
  override render() {
    return sheet(this, { title: t('Remark'), body: html`<p>${lines(this.options.remarkData)}</p>` })
  }
}
