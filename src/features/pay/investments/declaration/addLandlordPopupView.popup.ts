/*
 * Shows the landlord's name, address and PAN in a form, or as plain facts once the declaration
 * window is closed. Saving checks the form, writes the trimmed values to the shared draft and
 * closes the sheet; nothing is sent from here.
 */
import { checkPan } from '#base/checks'
import { textMessages } from '#base/texts'
import { toastAlert } from '#frame/toast'
import { html, t, View } from '#frame/view'
import { facts } from '#ui/facts'
import { Form } from '#ui/form'
import { sheet } from '#ui/sheet'
import { landlordInputs } from '../payeeInputs'
import type { Landlord } from '../records'
import { changeDraft, currentDeclaration, isClosed } from '../store'
import { windowNotice } from '../windowNotice'

const { messageSubject } = textMessages

/**
 * Builds a new object with just these three fields, so anything else on the given one is left out
 * of the draft.
 */
const trimmed = ({ LandlordName, LandlordAddress, LandlordPan }: Landlord): Landlord => ({
  LandlordName: LandlordName.trim(),
  LandlordAddress: LandlordAddress.trim(),
  LandlordPan: LandlordPan.trim(),
})

/**
 * A message marks a faulty field and false a good one. The check uses trimmed values, so a name of
 * two spaces counts as missing.
 */
function faultsOf(typed: Landlord) {
  const { LandlordName, LandlordAddress, LandlordPan } = trimmed(typed)
  return {
    LandlordName: !LandlordName && messageSubject.mandatoryFields,
    LandlordAddress: !LandlordAddress && messageSubject.mandatoryFields,
    LandlordPan: LandlordPan
      ? checkPan(LandlordPan).result && messageSubject.ValidPanCard
      : messageSubject.mandatoryFields,
  }
}

/** The landlord of the rented home, kept in the draft. */
export default class AddLandlord extends View {
  private known = currentDeclaration().form12B
  private form = new Form(
    this,
    this.known ?? { LandlordName: '', LandlordAddress: '', LandlordPan: '' },
    faultsOf,
  )

  private saveLandlord = () => {
    if (!this.form.check()) return
    // Saving an unchanged form closes the sheet without writing a draft.
    if (this.form.isChanged) changeDraft(() => ({ landlordDetails: trimmed(this.form.values) }))
    this.form.letGo()
    this.close()
    toastAlert(t('Landlord details saved locally'), 3000)
  }

  override render() {
    const title = t('Landlord details')
    // The new names double as the labels that facts shows in the closed view.
    const { LandlordName: Name, LandlordAddress: Address, LandlordPan: PAN } = this.form.values
    if (isClosed())
      return sheet(this, {
        title,
        body: html`<div class="form">${facts({ Name, PAN, Address }, { missing: '–', isInPairs: true })} ${windowNotice()}</div>`,
      })
    return sheet(this, {
      title,
      body: html`
        <p class="small">${t('If you have changed landlords this year, name both, with the PAN of the one you pay now.')}</p>
        ${landlordInputs(name => this.form.bind(name))}`,
      foot: html`<button class="btn btn-primary w-100">${this.known ? t('Update') : t('Save')}</button>`,
      onSubmit: this.saveLandlord,
    })
  }
}
