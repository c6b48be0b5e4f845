import type { Day } from '#base/days'
import { html, t, View } from '#frame/view'
import type { Id } from '#server/read'
import { sheet } from '#ui/sheet'
import { Fetched, failedLine } from '#ui/states'
import { table } from '#ui/table'
import { claimMoney } from '../../core/money'
import { getVehicleDetail } from '../vehicle.server'
import { vehicleDetails } from '../vehicleDetails'
import { knownTotal } from './claimParts'
import { type ClaimedSubType, getClaimDetails } from './reimbursements.server'

declare global {
  interface Popups {
    reimbursementViewDetailsPopup: ReimbursementViewDetailsPopup
  }
}

interface Options {
  claimTypeName: string
  requestid: Id
  claimtypeid: string
  /** A day of the claim's month, where the opener knows it. */
  month?: Day
}

const subTypeDetails = (rows: ClaimedSubType[]) =>
  table({
    label: t('Claim Details'),
    rows,
    columns: [
      { label: t('Sub Category'), cell: row => row.claimSubDesc || '–', foot: t('Total') },
      {
        label: t('Claimed'),
        cell: row => claimMoney(row.claimAmount) || '–',
        foot: claimMoney(knownTotal(rows.map(row => row.claimAmount))) || '–',
        isNumber: true,
      },
      { label: t('Approved'), cell: row => claimMoney(row.approvedAmount) || '–', isNumber: true },
    ],
  })

/** What one claim was for, with the vehicle that it counted on. */
export default class ReimbursementViewDetailsPopup extends View<Options> {
  private vehicle = new Fetched(this, () => getVehicleDetail(this.options.claimtypeid, this.options.month))
  private details = new Fetched(this, () => getClaimDetails(this.options.requestid))

  override render() {
    const { claimTypeName, requestid } = this.options
    return sheet(this, {
      title: `${t('Claim Type')} -${claimTypeName}| ${t('Claim Id')} -${requestid}`,
      body: html`
        ${this.details.show(subTypeDetails, { empty: { title: t('No data found') } })}
        ${vehicleDetails(this.vehicle.value)}
        ${failedLine(this.vehicle, t('The vehicle did not load'))}`,
    })
  }
}
