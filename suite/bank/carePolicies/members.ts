/*
 * Gathers what an enrolment shows about the member: account, family, address and phone numbers.
 * The account and the address come from one of two sources, depending on whether pensionOf finds a
 * pension, and are brought into one shape so that callers needn't know which it was. The answers
 * build on these helpers, and accountOf and familyOf also serve the transaction details.
 */
import { profileOf } from '#suite/bank/pensionerProfiles'
import { type Branch, pensionOf } from '#suite/bank/pensioners'
import { relativesOf } from '#suite/bank/relatives'
import { type Company, isSameCode, nameOf, type Person } from '#suite/company'
import { sectionsOf } from '#suite/profile/configuration'
import { recordsOf } from '#suite/profile/dossier'
import { idOf } from '#suite/profile/masters'
import { inPart } from '#suite/sent'
import { type Answers, refuse } from '#suite/suite'
import { policyOf } from './offers'

// A pensioner's records are those of the pensioners' service, an employee's those of the profile.

function inProfile(company: Company, person: Person, sectionName: string) {
  // Finds the section by its displayed name, so renaming one in the configuration makes this
  // undefined. Only the first record is read.
  const section = sectionsOf(company).find(({ name }) => name === sectionName)
  return section && recordsOf(company, person, section)[0]?.values
}

/** The account that the premium is taken from. */
export function accountOf(
  company: Company,
  person: Person,
): { account: string; branch: Omit<Branch, 'unitId'> } {
  const pension = pensionOf(company, person)
  if (pension) return pension
  const salary = inProfile(company, person, 'Salary account')
  // An employee's branch takes its name from the salary record, while the code is the same for
  // all.
  return { account: String(salary?.AccountNo), branch: { code: '00398', name: String(salary?.BranchID) } }
}

/** Those who can be covered; the member stands first. */
export function familyOf(company: Company, person: Person) {
  const dependants = relativesOf(company, person)
    .filter(({ isDependant }) => isDependant)
    .map(({ familyId, name, relation }) => ({ familyId, name, relation }))
  // The id 0 is reserved for the member. The familyIds of an enrolment rely on it: '0,81' covers
  // the member and dependant 81.
  return [{ familyId: 0, name: nameOf(person), relation: 'Self' }, ...dependants]
}

function addressOf(company: Company, person: Person) {
  if (pensionOf(company, person)) {
    // Only the first address counts; without one the answer is null, as it is for an employee with
    // no permanent address.
    const [own] = profileOf(company, person).addresses
    if (!own) return null
    const { AddressLine, Country, CountryId, State, StateId, City, CityId, PinCode } = own
    return {
      addressLine: AddressLine,
      country: Country,
      countryId: CountryId,
      state: State,
      stateId: StateId,
      city: City,
      cityId: CityId,
      pinCode: PinCode,
    }
  }
  const own = inProfile(company, person, 'Permanent address')
  if (!own) return null
  // In the profile, fields such as CountryId hold the value that is shown, so they serve as the
  // names here, and idOf looks up the matching ids.
  return {
    addressLine: own.Address,
    country: own.CountryId,
    countryId: idOf(company, 'CountryId', own.CountryId),
    state: own.StateId,
    stateId: idOf(company, 'StateId', own.StateId),
    city: own.CityId,
    cityId: idOf(company, 'CityId', own.CityId),
    pinCode: own.PinCode,
  }
}

/**
 * The number in the pensioners' profile goes before the one on the person, which is used only if
 * the first is null or missing.
 */
const mobileOf = (company: Company, person: Person) =>
  profileOf(company, person).contact?.MobileNumber ?? person.mobile

/** No branch has its region on record. */
const propertiesOf = ({ code, name }: Omit<Branch, 'unitId'>) =>
  inPart([
    { attributeCode: 'CIRCLE', propertyCode: null, attributeUnitDescription: 'Maharashtra' },
    { attributeCode: 'Zone', attributeUnitDescription: `${name.split(', ').at(-1)} Zone` },
    { propertyCode: 'IFSC', attributeUnitDescription: '', masterDescription: `AMBR00${code}` },
  ])

export const microService: Answers['microService'] = {
  getPensionerDetails(asking) {
    const { company, person, query } = asking
    // Called only for its refusal: a policy that doesn't apply to the caller ends the request
    // before any details are read.
    policyOf(asking, query.PolicyId)
    // propertiesOf takes the zone from the text after the last comma of the branch name, so 'Camp,
    // Pune' gives 'Pune Zone'; a name without a comma is used whole.
    const { account, branch } = accountOf(company, person)
    const { contact, emergency } = profileOf(company, person)
    return {
      empDetail: { nameWithoutSalutation: nameOf(person), dateOfBirth: `${person.born}T00:00:00` },
      accountNumber: account,
      pensionPayingBranch: { attributeUnitDescription: branch.name, attributeUnitCode: branch.code },
      masterProperties: propertiesOf(branch),
      address: addressOf(company, person),
      contact: {
        mobileNumber: mobileOf(company, person),
        alternativeEmergencyContact: contact?.AlternateMobileNumber ?? emergency?.ContactNo ?? null,
      },
    }
  },

  dependentData: ({ company, person }) => familyOf(company, person),

  // Shows only the last four digits, filled up to ten characters: 9876543210 becomes XXXXXX3210.
  getContactDetail: ({ company, person }) => ({
    mobileNumber: mobileOf(company, person).slice(-4).padStart(10, 'X'),
  }),

  getAccountDetail({ company, person, query }) {
    const { account, branch } = accountOf(company, person)
    // The number asked for must be the caller's own, compared as text, so leading zeros matter.
    if (query.AccountNumber !== account) refuse('This is not your account.')
    return { branchDetail: { branchName: branch.name, masterProperties: propertiesOf(branch) } }
  },

  employeeAdditionalData({ person, query }) {
    if (!isSameCode(query.EmployeeCode, person.code)) refuse('These are not your details.')
    return { employeeAdditionalData: [{ attributeId: person.code === 'P1003' ? null : 31 }] }
  },
}
