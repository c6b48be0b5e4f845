/*
 * Keeps the choices of the profile's drop-down lists and translates between an entry's text and
 * its id. The lists are made once for a company and then shared, so what another file's set-up
 * adds or replaces is seen by later readers. Ids come from an entry's position, which makes the
 * order of the texts part of the data. The drop-down call asks for a person's own list first and
 * falls back to the company's.
 */
import type { MasterItem } from '#features/profile/form/masters'
import type { Company, Person } from '#suite/company'
import { inPart } from '#suite/sent'
import { type Answers, kept } from '#suite/suite'

/** `within` is the id of the place above it. */
export type Entry = Omit<MasterItem, 'id' | 'sentId'> & { id: number; within?: number }

/** Entries numbered from 1 on. */
export const numbered = (...descriptions: string[]): Entry[] =>
  descriptions.map((description, index) => ({ id: index + 1, description }))

/**
 * An id is the id above times ten plus the position, so the third name under 47 gets 473. An
 * eleventh name would get 481, which is also the first id under 48, so ten names are the limit
 * where neighbouring ids are in use. Object keys are text, hence the Number.
 */
export const places = (byPlaceAbove: Record<number, string[]>): Entry[] =>
  Object.entries(byPlaceAbove).flatMap(([above, names]) =>
    names.map((description, index) => ({
      id: Number(above) * 10 + index + 1,
      description,
      within: Number(above),
    })),
  )

const countries: Entry[] = [
  { id: 47, description: 'India' },
  { id: 52, description: 'Nepal' },
  { id: 63, description: 'Singapore' },
]

/**
 * Gives 471 to 473 and 521 to 522. The lists of cities, districts and villages below use these ids
 * as their keys, so a new state belongs at the end of its row.
 */
const states = places({ 47: ['Maharashtra', 'Kerala', 'Gujarat'], 52: ['Bagmati', 'Gandaki'] })

const banks: Entry[] = [
  { id: 110, description: 'Ambra Bank', minLength: 11, maxLength: 12 },
  { id: 120, description: 'Konkan Coast Bank', minLength: 10, maxLength: 14 },
  { id: 130, description: 'Deccan Union Bank', minLength: 9, maxLength: 18 },
  { id: 140, description: 'Malabar Savings Bank' },
  { id: 2090, description: 'No other bank' },
]

/**
 * The bank's id moves from within to bankBranchID: the first branch is 1101 with bankBranchID 110.
 * Without within, the entries don't match a DependentID, so this list has to be asked for whole.
 */
const branches = places({
  110: ['MG Road, Pune', 'Shivajinagar, Pune'],
  120: ['Kothrud, Pune', 'Dadar, Mumbai'],
  130: ['Kothrud, Pune', 'Camp, Pune'],
  140: ['Fort Kochi'],
}).map(({ within, ...branch }) => ({ ...branch, bankBranchID: within }))

/** Entries whose code is their text. */
export const coded = (...descriptions: string[]) =>
  numbered(...descriptions).map((entry): Entry => ({ ...entry, code: entry.description }))

/**
 * The position is the id, so Son is 5; add new relations at the end to keep the others. One array
 * serves both the family's and the emergency contact's list.
 */
const relations = coded(
  'Husband',
  'Wife',
  'Father',
  'Mother',
  'Son',
  'Daughter',
  'Brother',
  'Sister',
  'Friend',
  'Spouse',
  'Others',
)

/** The lists by their field's code; a feature's file adds its own in `setUp`. */
export const mastersOf = kept(
  ({ code }): Record<string, Entry[]> => ({
    Salutation: numbered('Mr.', 'Ms.', 'Mrs.', 'Doctorate (Mr.)', 'Doctorate (Ms.)', 'Prof.'),
    Gender: numbered('Male', 'Female', 'Other'),
    MaritalStatusID: numbered('Single', 'Married', 'Divorced', 'Widow'),
    BloodGroupID: numbered('A+', 'A-', 'B+', 'B-', 'AB+', 'AB-', 'O+', 'O-'),
    Nationality: numbered('Indian', 'Nepali', 'Singaporean'),
    ReligionID: numbered('Hindu', 'Muslim', 'Christian', 'Sikh', 'Not stated'),
    CategoryID: numbered('General', 'OBC', 'SC', 'ST'),
    ShirtSize: numbered('S', 'M', 'L', 'XL'),
    CountryofBirth: countries,
    StateofBirth: states,
    // A bank's staff says so of their accounts elsewhere.
    BankID: banks.filter(({ id }) => id !== 2090 || code === 'AMBRA'),
    BranchID: branches,
    AccountPurpose: numbered('Salary', 'Claims'),
    PaymentMode: numbered('Bank transfer', 'Cheque'),
    VehicletypeId: numbered('Two-wheeler', 'Car', 'No Vehicle'),
    ReimbursementType: numbered('Certificate', 'Declaration'),
    ProfileVisibility: numbered('Everybody', 'My department', 'Only HR'),
    ContactChannel: numbered('E-mail', 'Text message', 'Letter'),
    PrimaryLocations: numbered('Own house', 'Rented house', 'Company quarters'),
    FamilyRelation: relations,
    EmergencyFamilyRelationID: relations,
    CountryId: countries,
    StateId: states,
    CityId: places({
      471: ['Pune', 'Mumbai'],
      472: ['Kochi', 'Thrissur'],
      473: ['Surat'],
      521: ['Kathmandu'],
    }),
    District: places({ 471: ['Pune', 'Satara'], 472: ['Ernakulam', 'Thrissur'], 473: ['Surat'] }),
    VillageName: places({ 471: ['Baner', 'Wagholi'], 472: ['Kumbalangi', 'Cherai'], 473: ['Hazira'] }),
  }),
)

/** The lists that each person has of their own. */
export const ownMastersOf = kept((): Record<string, (person: Person) => Entry[]> => ({}))

/**
 * Upper and lower case don't count, because field codes and list names differ in it: the field
 * StateOfBirth finds the list StateofBirth. An unknown code gives an empty list.
 */
export const entriesOf = (company: Company, code: string) =>
  Object.entries(mastersOf(company)).find(([own]) => own.toLowerCase() === code.toLowerCase())?.[1] ?? []

/** The id of a list's entry by its text; 0 for none. */
export const idOf = (company: Company, code: string, text: unknown) =>
  entriesOf(company, code).find(({ description }) => description === text)?.id ?? 0

export const microService: Answers['microService'] = {
  // A person's own list is given whole; just the company's list is narrowed by DependentID. CityId
  // with '471' gives Pune and Mumbai. Entries with nothing above them drop out as soon as a
  // DependentID is sent.
  getDropDownMaster: ({ company, person, query: { MasterType = '', DependentID } }) =>
    (
      ownMastersOf(company)[MasterType]?.(person) ??
      entriesOf(company, MasterType).filter(({ within }) => !DependentID || within === Number(DependentID))
    ).map(inPart),
  getCountryMaster: () => countries.map(({ id, description }) => ({ countryId: id, description })),
  // Without a CountryId the number is NaN, which equals nothing, so the answer is an empty list.
  getStateMaster: ({ query }) =>
    states
      .filter(({ within }) => within === Number(query.CountryId))
      .map(({ id, description }) => ({ stateId: id, description })),
}
