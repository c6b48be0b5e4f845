/*
 * Shows one claim as a sheet: a table of its sub-types, then the vehicle, then a line if the
 * vehicle failed to load. The claim passed in as options supplies the ids for two separate
 * requests, `details` and `vehicle`. Neither waits for the other, so the table can show while the
 * vehicle is missing.
 */
import { html, t, View } from '#frame/view'
import { sheet } from '#ui/sheet'
import { Fetched, failedLine } from '#ui/states'
import { table } from '#ui/table'
import { claimMoney } from '../../core/money'
import type { RecentClaim } from '../recentClaims.server'
import { getVehicleDetail } from '../vehicle.server'
import { vehicleDetails } from '../vehicleDetails'
import { knownTotal } from './claimParts'
import { type ClaimedSubType, getClaimDetails } from './reimbursements.server'

/**
 * `knownTotal` adds up the claimed amounts for the foot of the table; the approved column has no
 * total. A dash fills a cell whose text would be empty.
 */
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
export default class ReimbursementViewDetailsPopup extends View<RecentClaim> {
  /**
   * Looked up by claim type and month, not by the claim's id.
   */
  private vehicle = new Fetched(this, () => getVehicleDetail(this.options.claimTypeId, this.options.month))
  private details = new Fetched(this, () => getClaimDetails(this.options.claimRequestId))

  override render() {
    const { claimTypeName, claimRequestId } = this.options
    return sheet(this, {
      title: `${t('Claim Type')} -${claimTypeName}| ${t('Claim Id')} -${claimRequestId}`,
      body: html`
        ${this.details.show(subTypeDetails, { empty: { title: t('No data found') } })}
        ${vehicleDetails(this.vehicle.value)}
        ${failedLine(this.vehicle, t('The vehicle did not load'))}`,
    })
  }
}
