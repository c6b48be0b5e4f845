/*
 * Draws the invoice part of the proof form, with fields bound to the form's values and a box of
 * totals that follows them. The totals come from the base amount and `shownRate`, not from the
 * typed percent itself; `validateGSTpercent` copies a percent into `shownRate` when it is
 * acceptable. What is sent is worked out from `GSTRate` instead.
 */
import { tell } from '#frame/popups'
import { html, nothing, t } from '#frame/view'
import { select } from '#ui/choices'
import { facts } from '#ui/facts'
import { field } from '#ui/field'
import type { Form } from '#ui/form'
import { money } from '#ui/money'
import { numeric } from '#ui/numeric'
import { capitals, inTurn, without } from '#ui/typing'
import type { ProofValues } from './values'
import { goods, gstRangeFault, gstTotals, isGstRate, otherGoods, paymentModes } from './voucher'

/**
 * Keys that look like whole numbers are listed in ascending order, however the record is written.
 */
const listOf = (entries: Record<string, string>) => ({
  empty: t('Select'),
  choices: Object.entries(entries).map(([value, label]) => ({ value, label: t(label) })),
})

const wholeNumber = (whole: number) =>
  ({ inputMode: 'numeric', typing: numeric({ whole, decimals: 0 }) }) as const

/** The invoice of a leave-travel voucher, with its GST. */
export function voucherInputs(form: Form<ProofValues>) {
  const { BaseAmt, shownRate, Goodspurchased } = form.values
  const { gst, total } = gstTotals(BaseAmt, shownRate)

  function validateGSTpercent(percent: string) {
    // A single digit is let through because it may be the start of a longer percent: on a base of
    // 1000, "1" shows 10 GST and "18" then shows 180. After "4", "45" brings the message and the
    // box stays at 40. A cleared field does neither.
    if (percent.length === 1 || isGstRate(percent)) form.set({ shownRate: percent })
    else if (percent) tell(gstRangeFault)
  }

  // The GSTIN's typing rules matter to the later check, which accepts neither spaces nor small
  // letters.
  return html`
    <p class="small m-0">${t('For goods that were bought in place of a journey. Tickets belong into a claim.')}</p>
    ${field({ label: t('Invoice number'), ...form.bind('ReceiptNumber') })}
    ${field({ label: t('Invoice date'), type: 'date', ...form.bind('InvoiceDate') })}
    ${field({ label: t('Supplier name'), ...form.bind('SupplierName') })}
    ${field({ label: t('Supplier GSTIN'), typing: inTurn(without(/\s/), capitals), ...form.bind('SupplierGSTno') })}
    ${select({ label: t('Description of goods'), ...listOf(goods), ...form.bind('Goodspurchased') })}
    ${Goodspurchased === otherGoods ? field({ label: t('Others'), ...form.bind('Othersifany') }) : nothing}
    <div class="row">
      <div class="col">${field({ label: t('Base amount'), ...wholeNumber(9), ...form.bind('BaseAmt') })}</div>
      <div class="col">${field({ label: t('GST percent'), ...wholeNumber(2), ...form.bind('GSTRate', validateGSTpercent) })}</div>
    </div>
    <div class="box d-block py-2">${facts({ 'GST amount': money(gst), 'Total amount': money(total) })}</div>
    ${select({ label: t('Payment mode'), ...listOf(paymentModes), ...form.bind('PaymentMode') })}
    ${field({ label: t('Payment date'), type: 'date', ...form.bind('PaymentDate') })}
    ${field({ label: t('Number of dependants, with you'), note: t('Those whose journey these goods replace.'), ...wholeNumber(2), ...form.bind('noofperson') })}`
}
