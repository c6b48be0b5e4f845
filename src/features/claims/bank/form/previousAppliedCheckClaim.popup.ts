/*
 * Shows the claim type and day of an earlier application in a sheet, and closes without a result
 * when the user continues, so it informs but asks nothing.
 */
import { html, t, View } from '#frame/view'
import { dayText } from '#ui/dayName'
import { sheet } from '#ui/sheet'
import type { EarlierClaim } from '../setUp.server'

/** An earlier application for the winter allowance. */
export default class PreviousAppliedCheckClaim extends View<EarlierClaim> {
  override render() {
    const { claimTypeName, whenEntered } = this.options
    // A dash takes the day's place where dayText gives nothing.
    return sheet(this, {
      title: t('You have applied before'),
      body: html`<p class="box py-2">
        <span><small>${t('Details:')}</small>${`${t('Claim:')} ${claimTypeName} ${t('Applied on:')} ${dayText(whenEntered) || '–'}`}</span>
      </p>`,
      foot: html`<button class="btn btn-primary w-100" @click=${() => this.close()}>${t('Continue')}</button>`,
    })
  }
}
