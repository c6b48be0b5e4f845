/*
 * Takes the amount, the claim types and the remarks of an advance in a popup and sends them as one
 * request. With editObj it starts from the values of that advance and sends its transaction id;
 * without it the form is empty and the id is '0'. On submit, raise sends the values through the
 * form, closes with true on success and shows the resulting message either way.
 */
import { tell } from '#frame/popups'
import { html, nothing, t, View } from '#frame/view'
import type { Id } from '#server/read'
import { faultText, field, tick } from '#ui/field'
import { Form } from '#ui/form'
import { amount, type Money } from '#ui/money'
import { numeric } from '#ui/numeric'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import { ticked } from '#ui/tickRow'
import { kindOf } from '../core/kinds'
import { claimMoney, decimals } from '../core/money'
import { CDGetClaimEligibilityDetails, type ClaimType } from '../core/types.server'
import type { ClaimYear } from '../core/year'
import { applyRequest } from './advance.server'

interface Options {
  /** What has been asked for, and what may be. */
  data: { claimactamt?: Money; finalamt?: Money }
  year: ClaimYear
  /** The advance's own claim type. */
  selectedType: string
  /** The advance that is being changed. */
  editObj?: { transactionId: Id; selectedClaimTypes: string[]; remarks: string }
}

/** Asks for money ahead of the claims that it is for. Gives true once the advance is raised. */
export default class AdvClaimsPopup extends View<Options, true> {
  /** It may be for the types of either category. */
  private claimTypes = new Fetched(this, () => CDGetClaimEligibilityDetails(0, this.options.year))

  /**
   * A rule gives false when the field is fine and its message otherwise. An empty or unreadable
   * sum has no gt to call, so it is refused just as 0 and negative amounts are.
   */
  private form = new Form(
    this,
    { selectedTypes: [] as string[], sum: '', remarks: '' },
    ({ selectedTypes, sum }) => ({
      sum: !amount(sum)?.gt(0) && 'Please enter the advance amount.',
      selectedTypes: !selectedTypes.length && 'Please select at least one claim type.',
    }),
  )

  /**
   * Tells one advance from another: transaction 81 gives "advance 81", while a new one of type 12
   * in this year gives "advance of type 12, CY".
   */
  override recordName() {
    const { editObj, selectedType, year } = this.options
    return `advance ${editObj?.transactionId ?? `of type ${selectedType}, ${year}`}`
  }

  override init() {
    const { editObj, data } = this.options
    if (!editObj) return
    const sum = data.claimactamt?.toString() ?? ''
    // toSorted makes a copy, so the caller's list of types keeps its order.
    this.form.reset({ selectedTypes: editObj.selectedClaimTypes.toSorted(), sum, remarks: editObj.remarks })
  }

  private raise = async () => {
    // The amount is asserted to exist because the form's rule asks for one above 0. It is sent as
    // text with fixed decimals: with two of them, 1500 becomes "1500.00".
    const { isSaved, message } = await this.form.send(({ selectedTypes, sum, remarks }) =>
      applyRequest({
        Year: this.options.year,
        ClaimTypeID: this.options.selectedType,
        TransactionId: this.options.editObj?.transactionId ?? '0',
        SelectedClaimTypes: selectedTypes.join(','),
        AppliedAmount: amount(sum)!.toFixed(decimals()),
        Remarks: remarks.trim(),
      }),
    )
    // After a failure the popup stays open behind the message, so the user can try again.
    if (isSaved) this.close(true)
    await tell(message, isSaved ? 'Success' : 'Error')
  }

  override render() {
    // Types of the kind 'advance' are filtered out of the boxes below, so an advance cannot be
    // raised for an advance.
    const { data, editObj } = this.options
    const { form } = this
    const box = ({ claimTypeID: id, claimDesc }: ClaimType) =>
      tick({
        label: claimDesc,
        isOn: form.values.selectedTypes.includes(id),
        onChange: isOn => form.set({ selectedTypes: ticked(form.values.selectedTypes, id, isOn) }),
      })
    return sheet(this, {
      title: editObj ? t('Change advance') : t('Raise an advance'),
      body: html`
        ${data.finalamt ? html`<p class="box justify-content-between">${t('Available')} <b>${claimMoney(data.finalamt)}</b></p>` : nothing}
        ${field({ label: t('Advance amount'), inputMode: 'decimal', typing: numeric({ decimals }), ...form.bind('sum') })}
        ${field({ label: t('Remarks'), type: 'textarea', ...form.bind('remarks') })}
        <fieldset>
          <legend class="h2 is-required">${t('Claim types')}</legend>
          ${this.claimTypes.show(
            types =>
              html`<div class="w-100 d-grid">${types.filter(type => kindOf(type) !== 'advance').map(box)}</div>`,
          )}
          ${faultText(form.error('selectedTypes'))}
        </fieldset>`,
      foot: html`<button class="btn btn-primary w-100">${t('Raise request')}</button>`,
      onSubmit: this.raise,
    })
  }
}
