import { html, nothing, t, View } from '#frame/view'
import { badge } from '#ui/badge'
import { Fetched, failedLine } from '#ui/states'
import { donor, getOrganDonationStatus } from './organPledge.server'

/** Honours whoever has pledged an organ. It asks once in a login, and without a word, unless it `asksAfresh`. */
export default class DonorBadge extends View<{ asksAfresh?: boolean }> {
  private donor = donor.watch(this)
  private status = new Fetched(this, async () => {
    if (this.options.asksAfresh || this.donor.isEmpDonatedOrgan === undefined) await getOrganDonationStatus()
  })

  override render() {
    if (this.donor.isEmpDonatedOrgan) return html`<div>${badge('success', 'Organ donor')}</div>`
    return this.options.asksAfresh ? failedLine(this.status, t('Your donor status did not load')) : nothing
  }
}
