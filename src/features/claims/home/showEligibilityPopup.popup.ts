import { html, t, View } from '#frame/view'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import { eligibilitySection } from './eligibilitySection'
import { getEligibilityDetails } from './home.server'

/** What the employee, or the `claimant`, may claim of one type, in the year that the claims home shows. */
export default class ShowEligibilityPopup extends View<{ claimTypeId: string; claimant?: string }> {
  private details = new Fetched(this, async () => {
    const { claimTypeId, claimant } = this.options
    return claimTypeId ? getEligibilityDetails(claimTypeId, claimant) : []
  })

  override render() {
    return sheet(this, {
      title: t('Eligibility'),
      body: this.details.show(rows => html`${rows.map(eligibilitySection)}`, {
        empty: { title: t('No data found') },
      }),
    })
  }
}
