/*
 * Lists a claim's vouchers as cards, with a button to add one and the totals below, or an empty
 * state when there are none. It keeps no state: the claim gives vouchers and total, and the
 * callbacks in Listing pass each wish to add, change or delete back to the caller.
 */
import { html, nothing, t } from '#frame/view'
import { facts } from '#ui/facts'
import { icon } from '#ui/icon'
import { type Money, sum } from '#ui/money'
import { emptyState } from '#ui/states'
import type { ClaimInHand } from '../../core/claimInHand'
import { fieldValues } from '../../core/fieldControls'
import { claimMoney } from '../../core/money'
import { outcomeOf, voucherCard } from '../../core/voucherCard'
import { type Voucher, voucherValue } from '../../core/vouchers'
import { bankField } from '../fields'
import { gstLabel } from '../gstLabel'
import { billFields, viewBill } from './vouchers'

interface Listing {
  /** What the chosen circle still pays: no voucher is added once the claim has reached it. */
  ceiling?: Money
  /** Says whether the vendor of a stored claim is registered. */
  hasGstLabel: boolean
  /** The user wants to change this voucher, or to add one. */
  onEntry: (voucher?: Voucher) => unknown
  onDelete: (voucher: Voucher) => unknown
}

/**
 * The file field is added to the bill's fields so that each card offers its download.
 */
const cardFields = [...billFields, bankField('FilePath')]

const roundDown = 0

/** A medical claim's vouchers with their totals. */
export function voucherList(claim: ClaimInHand, { ceiling, hasGstLabel, onEntry, onDelete }: Listing) {
  const { vouchers, total } = claim
  // The ceiling is cut to whole units first: 1500.75 becomes 1500, so a total of 1500 is already
  // full. Without a ceiling, or without vouchers, the list is not full, even where the ceiling is
  // 0.
  const isFull = vouchers.length > 0 && !!ceiling?.round(0, roundDown).lte(total)
  const card = (voucher: Voucher, index: number) => {
    // A copy for display only: the expense's name takes the place of its id. The callbacks below
    // pass on the voucher itself, so the name does not get into what is edited.
    const values = { ...voucher, expensesId: voucher.expenses, FilePath: voucherValue(voucher, 'FilePath') }
    const content = fieldValues(cardFields, values, { onDownload: () => viewBill(voucher, claim.named()) })
    return voucherCard(index + 1, html`${content} ${outcomeOf(voucher, claim.status)}`, {
      onEdit: () => onEntry(voucher),
      onDelete: () => onDelete(voucher),
    })
  }
  // Drawn only when there are vouchers. The vendor's label goes by the first voucher alone, and
  // only the text 'true' counts as verified.
  const totals = () => html`<section class="card card-body gap-2" aria-label=${t('Totals')}>
    ${facts({
      'Total Bill Amount': claimMoney(sum(vouchers.map(({ BillAmount }) => BillAmount))),
      'Total Amount Claimed': claimMoney(total),
    })}
    ${isFull ? html`<small>${t('The most that this circle pays:')} ${claimMoney(ceiling)}</small>` : nothing}
    ${hasGstLabel ? html`<div>${gstLabel(vouchers[0]?.IsVendorGstVerified === 'true')}</div>` : nothing}
  </section>`
  // The button calls onEntry without a voucher, which means a new one; passing the handler
  // directly would hand it the click event instead.
  return html`
    <div class="head">
      <h2>${t('Added Vouchers')} (${vouchers.length})</h2>
      <button class="btn btn-link btn-sm px-0" ?disabled=${isFull} @click=${() => onEntry()}>
        <i class="bi bi-plus-lg"></i>${t('Add Voucher')}
      </button>
    </div>
    ${vouchers.map(card)}
    ${
      vouchers.length
        ? totals()
        : emptyState({
            icon: icon('receipt'),
            title: t('No vouchers'),
            text: t('Add one for each bill, with its full amount.'),
          })
    }`
}
