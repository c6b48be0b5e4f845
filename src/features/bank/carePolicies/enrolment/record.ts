/*
 * Turns the address and the cover as entered into the one record that is sent, with typed texts
 * trimmed and choices taken from the lists on offer.
 */
import type { Id } from '#server/read'
import type { PolicyAddress } from './address'
import { chosenIn, type Offers, type PolicyCover } from './cover'

/** What is sent to enrol. With a transaction's id it changes that draft. */
export function enrolmentRecord(
  which: { policyId: number; transactionId?: Id },
  address: PolicyAddress,
  cover: PolicyCover,
  offers: Offers,
) {
  // What is no longer on offer drops out here: family ids 15, 99 and 12 against a list of 12 and
  // 15 become '12,15'.
  const { year, familyIds, vendor, category } = chosenIn(cover, offers)
  // An employer's fields go along only while their box is ticked, so text left from before it was
  // unticked is not sent. Spreading false adds nothing.
  return {
    ...which,
    calenderId: year?.calenderId,
    familyIds: familyIds.join(','),
    vendorId: vendor?.value,
    categoryId: category?.value,
    nomineeName: cover.nomineeName.trim(),
    nomineeRelationship: cover.nomineeRelationship.trim(),
    ...(cover.currentlyEmployed && {
      nameOfEmployerSelf: cover.nameOfEmployerSelf.trim(),
      benefitsAvailableSelf: cover.benefitsAvailableSelf.trim(),
    }),
    ...(cover.spouseEmployed && {
      nameOfEmployerSpouse: cover.nameOfEmployerSpouse.trim(),
      benefitsAvailableSpouse: cover.benefitsAvailableSpouse.trim(),
    }),
    address: {
      userinputaddressline: address.addressLine.trim(),
      alternateCountry: address.country?.label,
      alternateCountryId: address.country?.value,
      alternateState: address.state?.label,
      alternateStateId: address.state?.value,
      alternateCity: address.city?.label,
      alternateCityId: address.city?.value,
      alternatePinCode: address.pinCode,
      userinputAlternateMobileNo: address.alternateNo,
    },
  }
}

export type EnrolmentRecord = ReturnType<typeof enrolmentRecord>
