/*
 * Shows what one voucher holds, to read. For the voucher in the options, described loads the
 * fields first and then the choice lists that turn ids into words. Until that is done, or if there
 * are no fields, render falls back to the short summary, with a line below it if the loading
 * failed.
 */
import { html, t, View } from '#frame/view'
import { Following } from '#ui/following'
import { amount } from '#ui/money'
import { failedLine } from '#ui/states'
import { downloadBill } from '../core/bills'
import type { ClaimInHand } from '../core/claimInHand'
import { fieldValues } from '../core/fieldControls'
import type { ClaimField } from '../core/fields'
import { voucherSummary } from '../core/voucherCard'
import { type Voucher, valuesFrom } from '../core/vouchers'
import { FieldChoices, fieldsOf } from './fieldChoices'
import type { FormVariant } from './variants'

/** All values of a voucher, to read. Until its fields are known it shows the main ones. */
export default class VoucherValues extends View<{
  claim: ClaimInHand
  variant: FormVariant
  voucher: Voucher
}> {
  private described = new Following(
    this,
    () => this.options.voucher,
    async voucher => {
      const { claim, variant } = this.options
      const fields = await fieldsOf(claim, variant, voucher)
      // Hands out the voucher that this load began with, not the one in the options, which may
      // have changed while the fields were loading.
      const lists = new FieldChoices(this, { claim, variant, fields, voucher: () => voucher })
      await lists.load()
      return { fields, lists }
    },
  )

  override render() {
    const { claim, variant, voucher } = this.options
    const { fields, lists } = this.described.value ?? {}
    const onDownload = (name: string) => downloadBill(name, claim.named(voucher.ClaimSubTypeID))
    if (!fields?.length || !lists)
      return html`${voucherSummary(voucher, { keys: variant.cardKeys, onDownload })}
      ${failedLine(this.described, t('The other values did not load'))}`
    const values = valuesFrom(fields, voucher)
    // An id without its list says nothing, nor does an amount of 0.
    const isTelling = ({ key, kind }: ClaimField) =>
      kind === 'list'
        ? !lists.error || lists.choices[key]?.length
        : kind !== 'amount' || !amount(values[key])?.eq(0)
    // A list field goes if the lists failed and it has no choices. An amount that cannot be read
    // stays, as there is no 0 to compare with.
    return html`${fieldValues(fields.filter(isTelling), values, { lists: lists.choices, onDownload })}
    ${failedLine(lists, t('The other values did not load'))}`
  }
}
