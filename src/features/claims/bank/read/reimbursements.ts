import { getMonthName } from '#base/dates'
import { dotted } from '#base/lines'
import { html, type TemplateResult, t, View } from '#frame/view'
import { decisionBadge } from '#ui/badge'
import { dayName } from '#ui/dayName'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import { claimMoney } from '../../core/money'
import { calendarYear, getTransactionDetails, type RecentClaim } from '../recentClaims.server'

const monthName = (day: string) => `${t(getMonthName(Number(day.slice(5, 7))))} ${day.slice(0, 4)}`

/** What a row of the list says. */
export function reimbursement(claim: RecentClaim) {
  const { claimTypeName, claimRequestId, month, whenEntered, appliedAmount, approvalStatus } = claim
  const details = [month ? monthName(month) : dayName(whenEntered), `${t('Claim Id')} ${claimRequestId}`]
  return html`
    <span><b>${claimTypeName || t('Claim')}</b> <small>${dotted(...details)}</small></span>
    <span class="d-flex flex-column align-items-end gap-1"><b>${claimMoney(appliedAmount)}</b> ${decisionBadge(approvalStatus)}</span>`
}

/** The claims of this calendar year: of one type where that is given. */
export abstract class Reimbursements<
  Options extends { claimTypeID?: string | number },
> extends View<Options> {
  private claims = new Fetched(this, () =>
    getTransactionDetails(calendarYear(), { claimTypeID: this.options.claimTypeID?.toString() }),
  )

  protected abstract row(claim: RecentClaim): TemplateResult

  override render() {
    return sheet(this, {
      title: t('Reimbursements'),
      body: this.claims.show(
        claims => html`<div class="list-group">${claims.map(claim => this.row(claim))}</div>`,
        {
          empty: { title: t('No reimbursements this year') },
        },
      ),
    })
  }
}
