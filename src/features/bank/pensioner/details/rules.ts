/*
 * Checks what the popups for contacts, dependants and identities are about to send. Each validator
 * returns one entry per field: a message, or something falsy where there is no fault. For contacts
 * and dependants a format is checked only where the value differs from the stored one; an identity
 * number is checked each time.
 */
import { checkPan } from '#base/checks'

export const isMobile = (text: string) => /^\d{10}$/.test(text)
const isEmail = (text: string) => /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(text)
const isAadhaar = (text: string) => /^\d{12}$/.test(text)
/**
 * A truthy `result` stands for a PAN that fails.
 */
const isPan = (text: string) => !checkPan(text).result

export type ContactDetails = Record<'MobileNumber' | 'AlternateMobileNumber' | 'PersonalEmailId', string>

/** What stands on record, a number abroad for instance, doesn't hold up a change beside it. */
export function validateContactDetails(details: ContactDetails, stored: ContactDetails) {
  // Clearing a value is a change too: an emptied mobile number is a fault, while an emptied
  // alternate number or e-mail passes.
  const isNew = (name: keyof ContactDetails) => details[name] !== stored[name]
  const { MobileNumber: mobile, AlternateMobileNumber: alternate, PersonalEmailId: email } = details
  return {
    MobileNumber:
      isNew('MobileNumber') && !isMobile(mobile) && 'Please enter a valid 10-digit mobile number.',
    AlternateMobileNumber:
      isNew('AlternateMobileNumber') &&
      alternate &&
      !isMobile(alternate) &&
      'Please enter a valid 10-digit alternate mobile number.',
    PersonalEmailId:
      isNew('PersonalEmailId') && email && !isEmail(email) && 'Please enter a valid e-mail address.',
  }
}

/**
 * The messages follow the order of these entries and quote their keys.
 */
const dependentRules = {
  // Blank and '0' are caught before this rule runs, so any id that was chosen passes.
  BloodGroupID: (text: string) => /./.test(text),
  ContactNo: isMobile,
  Email: isEmail,
  Aadhaar: isAadhaar,
  PanCard: isPan,
}

export type DependentDetails = Record<keyof typeof dependentRules, string>

export function validateDependent(
  details: DependentDetails,
  stored: DependentDetails,
  picture: File | undefined,
) {
  const faults = Object.entries(dependentRules).map(([name, isValid]): [string, string | false] => {
    const value = details[name as keyof DependentDetails]
    // This comes before the comparison, so a blank or '0' is a fault even where the record holds
    // the same.
    if (!value || value === '0') return [name, `Please enter a value for ${name}.`]
    const isNew = value !== stored[name as keyof DependentDetails]
    return [name, isNew && !isValid(value) && `Please enter a valid ${name}.`]
  })
  return {
    ...(Object.fromEntries(faults) as Record<keyof DependentDetails, string | false>),
    ProfilePicture: !picture && 'Please upload a picture to proceed.',
  }
}

/**
 * The values are text, like those of the radio buttons, because `docType` is matched with `===`.
 */
export const identityTypes = [
  { value: '2', label: 'PAN', isValid: isPan, fault: 'Please enter a valid 10-digit pan number.' },
  {
    value: '3',
    label: 'Aadhaar',
    isValid: isAadhaar,
    fault: 'Please enter a valid 12-digit aadhaar number.',
  },
] as const

export interface IdentityChange {
  docType: string
  docNumber: string
  doc: File | undefined
}

export function validateIdentityDetails({ docType, docNumber, doc }: IdentityChange) {
  // Without a type there is no rule for the number, so one that is filled in gets no message until
  // a type is chosen.
  const type = identityTypes.find(({ value }) => value === docType)
  return {
    docType: !type && 'Please select a Document Type.',
    docNumber: docNumber ? type && !type.isValid(docNumber) && type.fault : 'Please enter a document number.',
    doc: !doc && 'Please upload your document proof.',
  }
}
