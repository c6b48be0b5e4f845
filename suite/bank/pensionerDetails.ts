/*
 * Answers a pensioner's requests for their own particulars. The tab list numbers the sections from
 * 1; that number comes back as SectionId and picks the record that recordOf builds, which fieldsOf
 * turns into a list of labelled fields. Addresses, dependants and identities do not pass through
 * recordOf but go from the profile straight to fieldsOf. The emergency contact is sent as a plain
 * object instead of a field list.
 */
import { writeDay } from '#base/days'
import { type Company, nameOf, type Person } from '#suite/company'
import type { Answers, Asking } from '#suite/suite'
import { money } from '#ui/money'
import { isSecret, labelOf, masked, profileOf, type Values } from './pensionerProfiles'
import { monthOf, ownPension, pensionOf, sealed } from './pensioners'

/**
 * The place in this list gives the id that the client sends back, so a section put in the middle
 * shifts the ids after it. recordOf compares two of these names letter for letter.
 */
const sections = [
  'Personal Details',
  'Contact Details',
  'Addresses',
  'Dependent Details',
  'Identity',
  'Pension Details',
]

/** A record as a list of fields, the last one first. Identity numbers are masked, or enciphered where asked for in full. */
const fieldsOf = ({ company, query }: Asking, values: Values) =>
  Object.entries(values)
    .map(([fieldCode, value], index) => {
      // seqNo is given before the list is turned round, so the three contact fields go out as 3,
      // 2, 1.
      const field = { fieldCode, fieldDescription: labelOf(fieldCode), seqNo: index + 1, syncVal: null }
      if (!value || !isSecret(fieldCode) || query.IdentityDataFlag !== 'F')
        return { ...field, value: masked(fieldCode, value) }
      // The cipher text takes the value's place, and its syncVal replaces the null set in field.
      const { input, syncVal } = sealed(company, value)
      return { ...field, value: input, syncVal }
    })
    .reverse()

function recordOf(section: string | undefined, company: Company, person: Person): Values | undefined {
  // Stands first so that a person without a pension is refused whatever the section.
  const pension = ownPension(company, person)
  const { isFamily, ppoNumber, retired, account, branch } = pension
  // Can be undefined, as for P1003; the caller then sends an empty list.
  if (section === 'Contact Details') return profileOf(company, person).contact
  if (section === 'Personal Details')
    return {
      Name: `${person.salutation} ${nameOf(person)}`,
      'PF index': person.code,
      'Date of birth': writeDay(person.born, 'D MMM YYYY'),
      Gender: person.gender,
      Designation: person.designation,
      'Marital status': null,
    }
  // Reached for any other section name, and for undefined. The masked account keeps its length:
  // 30214471001 becomes XXXXXXX1001.
  return {
    'Kind of pension': isFamily ? 'Family pension' : 'Own pension',
    'Paid each month': money(monthOf(pension).net),
    'PPO number': ppoNumber,
    'Retired on': writeDay(retired, 'D MMM YYYY'),
    Account: account.slice(-4).padStart(account.length, 'X'),
    'Paying branch': branch.name,
  }
}

const ownProfile = ({ company, person }: Asking) => profileOf(company, person)

export const microService: Answers['microService'] = {
  getTabSectionsList: ({ company, person }) =>
    pensionOf(company, person)
      ? sections.map((sectionName, index) => ({ sectionId: index + 1, sectionName }))
      : [],

  getPensionerSectionDetails(asking) {
    const values = recordOf(sections[Number(asking.query.SectionId) - 1], asking.company, asking.person)
    return values ? [fieldsOf(asking, values)] : []
  },

  getPensionerAddress: asking => ownProfile(asking).addresses.map(values => fieldsOf(asking, values)),

  getProfileDependentSection: asking =>
    ownProfile(asking).dependants.map(values => ({ fieldList: fieldsOf(asking, values) })),

  PensionerIdentityByEmpCodeSection: asking =>
    ownProfile(asking).identities.map(values => ({ fieldList: fieldsOf(asking, values) })),

  getPensionerEmergencyContact(asking) {
    const { emergency } = ownProfile(asking)
    // Only the first letter changes: AddressId becomes addressId. Without an emergency contact the
    // answer is undefined, not an empty object.
    const named = Object.entries(emergency ?? {}).map(([code, value]) => [
      code[0]!.toLowerCase() + code.slice(1),
      value,
    ])
    return emergency && Object.fromEntries(named)
  },
}
