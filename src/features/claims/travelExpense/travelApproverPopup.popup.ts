import { textMessages } from '#base/texts'
import { tell } from '#frame/popups'
import { html, type TemplateResult, t, View } from '#frame/view'
import { sheet } from '#ui/sheet'

/** Who approves a travel request or its expenses, as the opener lists them. */
export default class TravelApproverPopup extends View<{ renderElement?: TemplateResult }> {
  override init() {
    if (this.options.renderElement) return
    this.close()
    tell('Approver data does not exist.', textMessages.messageTitle.errorTitle)
  }

  override render() {
    return sheet(this, { title: t('Approvers'), body: html`${this.options.renderElement}` })
  }
}
