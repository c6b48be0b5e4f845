import { html, t, View } from '#frame/view'
import { Fetched, failedLine } from '#ui/states'
import { downloadBill } from '../core/bills'
import type { ClaimInHand } from '../core/claimInHand'
import { fieldValues } from '../core/fieldControls'
import { voucherSummary } from '../core/voucherCard'
import { type Voucher, valuesFrom } from '../core/vouchers'
import { FieldChoices, fieldsOf } from './fieldChoices'
import type { FormVariant } from './variants'

/** All values of a stored voucher, to read. Until its fields are known it shows the main ones. */
export default class VoucherValues extends View<{
  claim: ClaimInHand
  variant: FormVariant
  voucher: Voucher
}> {
  private described = new Fetched(this, async () => {
    const { claim, variant, voucher } = this.options
    const fields = await fieldsOf(claim, variant, voucher)
    const lists = new FieldChoices(this, { claim, variant, fields, voucher: () => voucher })
    await lists.load()
    return { fields, lists }
  })

  override render() {
    const { claim, variant, voucher } = this.options
    const { fields, lists } = this.described.value ?? {}
    const onDownload = (name: string) => downloadBill(name, claim.named(voucher.ClaimSubTypeID))
    if (!fields?.length || !lists)
      return html`${voucherSummary(voucher, { keys: variant.cardKeys, onDownload })}
      ${failedLine(this.described, t('The other values did not load'))}`
    // An id without its list says nothing.
    const readable = fields.filter(
      ({ key, kind }) => kind !== 'list' || !lists.error || lists.choices[key]?.length,
    )
    return html`${fieldValues(readable, valuesFrom(fields, voucher), { lists: lists.choices, onDownload })}
    ${failedLine(lists, t('The other values did not load'))}`
  }
}
