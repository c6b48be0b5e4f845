import type { QuickAction } from '#frame/pages'
import { html, t, View } from '#frame/view'
import { sheet } from './sheet'

/** The footer expanded, or a row's menu; gives the action that was tapped. */
export default class QuickActions extends View<{ title?: string; actions: QuickAction[] }, QuickAction> {
  override render() {
    return sheet(this, {
      title: this.options.title ?? t('Quick Actions'),
      body: html`<div class="menu">
        ${this.options.actions.map(
          action => html`<button @click=${() => this.close(action)}>${action.icon}${action.label}</button>`,
        )}
      </div>`,
    })
  }
}
