/*
 * Fills in one family member, bank accounts included. The fields are split in two: `form` asks
 * about the person and `accounts` about the banks, so no field is asked twice. `save` needs both
 * parts to pass their checks, then joins their values into one request. The count of other members
 * with an education allowance goes into the form's questions, where the limit is applied.
 */
import { joinNames } from '#base/lines'
import { tell } from '#frame/popups'
import { html, nothing, t, View } from '#frame/view'
import { isSameId, yes } from '#server/read'
import { Following } from '#ui/following'
import { sendAll } from '#ui/sending'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import { geCordinateDetails } from '../../addresses/addresses.server'
import type { FieldConfig, ProfileStoredRecord } from '../../form/fields'
import { ProfileForm } from '../../form/profileForm'
import { type Addressed, type Family, getGeneralDetailsEduChild, saveFamilyDetails } from './family.server'
import { isAccountField, MemberAccounts } from './memberAccounts'
import { memberForm, memberValues } from './memberForm'
import { claimsAllowance } from './memberRules'

interface Options {
  /** None for a member who is being added. */
  dataModel?: ProfileStoredRecord
  fields: FieldConfig[]
  family: Family
  to: Addressed
  onSaved: () => void
}

/** Adds a family member, or changes one. */
export default class FamilyPopup extends View<Options> {
  /**
   * Made in the first `willUpdate`, which Lit runs ahead of `render`, so `render` and `save` can
   * count on it.
   */
  private accounts!: MemberAccounts
  /** A new member most likely lives with the employee. */
  private home = new Fetched(this, async () =>
    this.options.dataModel ? undefined : (await geCordinateDetails()).presentAddress?.values,
  )

  private form = new ProfileForm(
    this,
    () => {
      const { fields, dataModel: record, family } = this.options
      const own = fields.filter(field => !isAccountField(field))
      // The member being changed is left out by object identity, so `dataModel` has to be the very
      // object from `family.members`; a copy would count its own claim. With three claims in the
      // list, one of them this member's, `otherClaims` is 2.
      const others = family.members.filter(
        member => member !== record && yes(member.values.iseducationallowance),
      )
      return memberForm(this, {
        fields: own,
        record,
        allowance: family.allowance,
        otherClaims: others.length,
        home: this.home.value,
      })
    },
    { isEager: true },
  )

  constructor() {
    super()
    // The server is asked for its count; the limit is checked against the list, which tells this member from the others.
    new Following(
      this,
      () => claimsAllowance(this.form.answers) && { country: this.form.answers.value('CountryId') },
      ({ country }) => getGeneralDetailsEduChild(country),
    )
  }

  protected override willUpdate() {
    const { fields, dataModel: record, family } = this.options
    // Made once and kept: a new instance at each update would lose the declaration, the validated
    // customer and the banks added so far. A new member has no record, so the filter passes on no
    // stored banks.
    this.accounts ??= new MemberAccounts(this, {
      fields,
      record,
      familyBankDetails: family.familyBankDetails.filter(
        ({ values }) => record && isSameId(values.familyid, record.id),
      ),
      nameOfMember: () => {
        const { answers } = this.form
        return joinNames(answers.value('FirstName'), answers.value('LastName'))
      },
    })
  }

  private save = async () => {
    const { dataModel, to, onSaved } = this.options
    // The accounts aren't judged, and so aren't marked, until the member's own answers pass.
    if (!this.form.check()) return
    const { answers, missing } = this.form
    // Accounts that were taken away go with the rest.
    if (!this.accounts.check()) return

    // The account values are spread last and win where both parts hold the same key.
    const { isSaved, title, message } = await sendAll(this, () =>
      saveFamilyDetails(to, {
        familyId: dataModel?.id,
        values: { ...memberValues(answers), ...this.accounts.values },
        otherBanks: this.accounts.otherBanks,
        // A member counts as the one that was sent when `missing` returns an object without keys
        // for it.
        isIt: member => !Object.keys(missing(member)).length,
      }),
    )
    // The popup closes before the message is shown. After a failure it stays open with its
    // answers, and the message is told all the same.
    if (isSaved) {
      this.close()
      onSaved()
    }
    await tell(message, title)
  }

  /**
   * The button follows the accounts alone, that is, their declaration; faults in the member's
   * answers come up when `save` checks them.
   */
  override render() {
    return sheet(this, {
      title: t('Family Member'),
      body: html`
        ${this.options.dataModel ? html`<h2>${t('Edit Family Member Details')}</h2>` : nothing}
        ${this.form.show()} ${this.accounts.show()}`,
      foot: html`<button class="btn btn-primary w-100" ?disabled=${!this.accounts.maySave}>${t('Save')}</button>`,
      onSubmit: this.save,
    })
  }
}
