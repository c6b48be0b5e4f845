import { writeDay } from '#frame/days'
import { html, t, View } from '#frame/view'
import { facts } from '#ui/facts'
import { money } from '#ui/money'
import { section } from '#ui/section'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import { type EligibilityDetail, getEligibilityDetails } from './home.server'

declare global {
  interface Popups {
    showEligibilityPopup: ShowEligibilityPopup
  }
}

const detail = (row: EligibilityDetail) =>
  section(
    { title: row.Description || t('Eligibility') },
    facts({
      Eligibility: money(row.EligibilityAmt),
      Approved: money(row.ApprovedAmt),
      'In process': money(row.InProcessAmt),
      Balance: money(row.BalanceAmt),
      From: writeDay(row.FromDate, 'D MMM YYYY'),
      To: writeDay(row.ToDate, 'D MMM YYYY'),
      'Daily limit': money(row.DailyLimit),
    }),
  )

/** What the employee may claim of one type, in the year that the claims home shows. */
export default class ShowEligibilityPopup extends View<{ claimTypeId: string }> {
  private details = new Fetched(this, async () => {
    const { claimTypeId } = this.options
    return claimTypeId ? getEligibilityDetails(claimTypeId) : []
  })

  override render() {
    return sheet(this, {
      title: t('Eligibility'),
      body: this.details.show(rows => html`${rows.map(detail)}`, { empty: { title: t('No data found') } }),
    })
  }
}
