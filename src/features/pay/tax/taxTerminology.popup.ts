/*
 * Shows the given pay heads as a two-column table in a sheet. Everything on view comes from the
 * heads option, so nothing is loaded here, and the button in the foot closes the view.
 */
import { settings } from '#base/settings'
import { trackView } from '#device/analytics'
import { html, t, View } from '#frame/view'
import { sheet } from '#ui/sheet'
import { table } from '#ui/table'
import type { PayHead } from './tax.server'

/** What the codes of the pay heads stand for. */
export default class TaxTerminology extends View<{ heads: PayHead[] }> {
  override init() {
    // Where isSelvaneCustomer is set, the view's name is left out of the tracking call.
    trackView('tax_terminology_popup', settings.isSelvaneCustomer ? undefined : 'taxTerminology')
  }

  override render() {
    return sheet(this, {
      title: t('INFORMATION'),
      body: table({
        label: t('Terminology'),
        rows: this.options.heads,
        columns: [
          { label: t('Code'), cell: ({ payheadCode }) => payheadCode },
          { label: t('Pay head'), cell: ({ headCode }) => headCode },
        ],
      }),
      foot: html`<button class="btn btn-primary w-100" @click=${() => this.close()}>${t('Ok')}</button>`,
    })
  }
}
