import { html, t, View } from '#frame/view'
import { dayText } from '#ui/dayName'
import { sheet } from '#ui/sheet'
import type { EarlierClaim } from '../setUp.server'

declare global {
  interface Popups {
    previousAppliedCheckClaim: PreviousAppliedCheckClaim
  }
}

/** An earlier application for the winter allowance. */
export default class PreviousAppliedCheckClaim extends View<{ title: string; obj: EarlierClaim }> {
  override render() {
    const { title, obj } = this.options
    const applied = dayText(obj.whenEntered) || '–'
    return sheet(this, {
      title,
      body: html`<p class="box py-2">
        <span><small>${t('Details:')}</small>${`${t('Claim:')} ${obj.claimTypeName} ${t('Applied on:')} ${applied}`}</span>
      </p>`,
      foot: html`<button class="btn btn-primary w-100" @click=${() => this.close()}>${t('Continue')}</button>`,
    })
  }
}
