/*
 * Loads one dependant's unmasked record, lets it be edited and sends it with a new photo. `read`
 * finds the record by its `FamilyId`, fills the form and keeps the same values in `stored`, by
 * which the checks tell new input from old. The form holds the blood group as a value with its
 * label, whereas the rules and the request take the bare id; `detailsOf` turns the one into the
 * other.
 */
import { html, t, View } from '#frame/view'
import { refused } from '#server/errors'
import { field } from '#ui/field'
import { Following } from '#ui/following'
import { Form } from '#ui/form'
import { type Master, masterField } from '#ui/masterList'
import { Fetched } from '#ui/states'
import { capitals, digits, without } from '#ui/typing'
import { editSheet } from '../editSheet'
import { fileField } from '../fileField'
import { fetchFailed } from '../pensionerService'
import { closeAndTell } from '../saving'
import { getUnMaskedDependents, updateDependent } from './details.server'
import { type PensionerField, pensionerValue, secretOf } from './fields'
import { getBloodGroups } from './masters.server'
import { type DependentDetails, validateDependent } from './rules'

const blank = {
  bloodGroup: undefined as Master | undefined,
  ContactNo: '',
  Email: '',
  Aadhaar: '',
  PanCard: '',
  ProfilePicture: undefined as File | undefined,
}

/**
 * Leaves the picture out, as it travels beside the details, and turns a blood group that isn't
 * chosen into '', which the rules report as missing.
 */
const detailsOf = ({ bloodGroup, ProfilePicture: _, ...typed }: typeof blank): DependentDetails => ({
  BloodGroupID: bloodGroup?.value ?? '',
  ...typed,
})

/** A dependant's numbers are here in full, for as long as the popup is open. */
export default class DependentEdit extends View<{ id: string }, boolean> {
  private form = new Form(this, blank, values => {
    const { BloodGroupID: bloodGroup, ...faults } = validateDependent(
      detailsOf(values),
      this.stored,
      values.ProfilePicture,
    )
    // The rules report under `BloodGroupID`, but the form knows the field as `bloodGroup`, so the
    // message has to change its name to reach it. It goes first, to keep the order of the fields.
    return { bloodGroup, ...faults }
  })
  /**
   * Blank until `read` has the record, then replaced there.
   */
  private stored = detailsOf(blank)
  private bloodGroups = new Following(this, () => true, getBloodGroups)
  private dependent = new Fetched(this, () => this.read())

  private async read() {
    const fields = (await getUnMaskedDependents()).find(
      one => pensionerValue(one, 'FamilyId') === this.options.id,
    )
    // The list came but has no such dependant, which is shown like a failed fetch.
    if (!fields) throw refused(fetchFailed)
    const stored = {
      bloodGroup: await this.bloodGroupOf(fields),
      ContactNo: pensionerValue(fields, 'ContactNo'),
      Email: pensionerValue(fields, 'Email'),
      Aadhaar: secretOf(fields, 'Aadhaar'),
      PanCard: secretOf(fields, 'PanCard'),
    }
    // The form and `stored` must get the same values, or untouched ones would be checked as new. A
    // number that `secretOf` can't read is '' in both, and the rules then ask for it.
    this.form.reset(stored)
    this.stored = detailsOf({ ...blank, ...stored })
    return { name: pensionerValue(fields, 'Name') }
  }

  /** The record may hold no more than its id. */
  private async bloodGroupOf(fields: PensionerField[]): Promise<Master | undefined> {
    const [value, label] = [pensionerValue(fields, 'BloodGroupID'), pensionerValue(fields, 'BloodGroup')]
    // A label on record needs no lookup. Without one, '', '0' or anything that isn't a number
    // means no group, while '3' goes on to the list and is shown as '3' if it isn't found there.
    if (label || !Number(value)) return label ? { value, label } : undefined
    const groups = await this.bloodGroups.answer({ isUnseen: true })
    return groups?.find(group => group.value === value) ?? { value, label: value }
  }

  private save = async () => {
    const reply = await this.form.send(values =>
      updateDependent(this.options.id, detailsOf(values), values.ProfilePicture!),
    )
    await closeAndTell(this, reply, 'Dependent detail saved successfully!')
  }

  override render() {
    const { form } = this
    return editSheet(this, {
      title: t('Edit dependant'),
      save: this.dependent.value && this.save,
      body: this.dependent.show(
        ({ name }) => html`
          <p class="h2">${name}</p>
          ${masterField(this.bloodGroups, { label: t('Blood group'), ...form.bind('bloodGroup') })}
          ${field({ label: t('Contact number'), type: 'tel', typing: digits, ...form.bind('ContactNo') })}
          ${field({ label: t('E-mail'), type: 'email', typing: without(/\s/), ...form.bind('Email') })}
          ${field({ label: t('Aadhaar number'), inputMode: 'numeric', typing: digits, ...form.bind('Aadhaar') })}
          ${field({ label: t('PAN'), typing: capitals, ...form.bind('PanCard') })}
          ${fileField({ label: t("Choose the dependant's photo"), kind: 'picture', ...form.bind('ProfilePicture') })}`,
      ),
    })
  }
}
