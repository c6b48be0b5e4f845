/*
 * Describes the two tables of the furniture page, the pieces held and the earlier reimbursements.
 * Both functions take a load as it stands, finished or not, and pass it on with their columns to a
 * shared folded card. The list of pieces also works out its heading from the load, so that the
 * total cost and the names can be read without opening it.
 */
import { html, t } from '#frame/view'
import { dayText } from '#ui/dayName'
import { sum } from '#ui/money'
import type { Fetched } from '#ui/states'
import { claimMoney } from '../../core/money'
import { foldedTable, reimbursementHistory } from '../foldedCard'
import type { Piece, Reimbursement } from './furniture.server'

const registerNote =
  "This data is taken from the bank's fixed-asset register. Please take up any discrepancy in the furniture " +
  'details with your branch manager, or with the premises or estate department.'

export function furnitureList(pieces: Fetched<Piece[] | undefined>) {
  // Undefined as long as there is no answer, which leaves the heading without cost and names.
  const known = pieces.error ? [] : pieces.value
  // Total excludes tax, so both go into the sum: pieces of 1000 with 180 tax and 500 with 90 tax
  // cost 1770.
  const cost = known && sum(known.flatMap(({ Total, Tax }) => [Total, Tax]))
  // A sum of zero is still an object and so passes the test; it is written as a bare 0.
  const held = cost && ` (${t('Total Cost of Furniture held:')} ${cost.eq(0) ? 0 : claimMoney(cost)})`
  // They are read before they are declared, also while the list is closed.
  const names = known?.map(({ Name }) => Name).join(', ')
  // An empty list gives an empty text for the names, and the colon is dropped with them.
  return foldedTable(
    `${t('List of Furnitures')}${held ?? ''}${names ? `: ${names}` : ''}`,
    pieces,
    [
      {
        label: t('Date Of Purchase'),
        // The column that stays in sight says which piece it is.
        cell: piece => html`<b class="d-block">${piece.Name}</b>${dayText(piece.DateOfPurchase) || '–'}`,
      },
      { label: t('Write Off Value'), cell: piece => claimMoney(piece.WriteOffValue), isNumber: true },
      { label: t('Type Code'), cell: piece => piece.TypeCode },
      { label: t('Name'), cell: piece => piece.Name },
      { label: t('FA Code'), cell: piece => piece.FACode },
      { label: t('Qty.'), cell: piece => piece.Quantity, isNumber: true },
      { label: t('Price Excl.VAT/GST'), cell: piece => claimMoney(piece.Price), isNumber: true },
      { label: t('Total Excl.VAT/GST'), cell: piece => claimMoney(piece.Total), isNumber: true },
      { label: t('VAT/GST'), cell: piece => claimMoney(piece.Tax), isNumber: true },
      { label: t('Book Value'), cell: piece => claimMoney(piece.BookValue), isNumber: true },
    ],
    html`<small class="d-block mt-3">${t(registerNote)}</small>`,
  )
}

/**
 * Amounts and dates are formatted here, while the other columns show what the server sent, with a
 * dash for a missing year.
 */
export const furnitureHistory = (history: Fetched<Reimbursement[] | undefined>) =>
  reimbursementHistory(history, [
    { label: t('Fin Year'), cell: row => row.FINYEAR || '–' },
    { label: t('Claim Id'), cell: row => row.ClaimId },
    { label: t('Old Request Id'), cell: row => row.OldRequestId },
    { label: t('Total Action Amount'), cell: row => claimMoney(row.TotalActionAmount), isNumber: true },
    { label: t('Applied Date'), cell: row => dayText(row.AppliedDate) },
    { label: t('Payment Date'), cell: row => dayText(row.PaymentDate) },
    { label: t('ESG'), cell: row => row.ESG },
    { label: t('Source'), cell: row => row.Source },
    { label: t('ZFUR VALUE'), cell: row => row.ZFURVALUE, isNumber: true },
  ])
