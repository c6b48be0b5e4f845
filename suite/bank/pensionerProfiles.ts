/*
 * Holds the profile of each pensioner: contact, addresses, dependants, identities, emergency
 * contact and changes. A profile is put together from defaults and, for a few codes, a sample laid
 * over them; it is then kept per company and person, so that callers share one object. Records are
 * flat maps from field code to text or null, and the helpers at the end give a code its label and
 * hide the numbers that must not be shown in full.
 */
import { type Company, type Person, personOf } from '#suite/company'
import { kept } from '#suite/suite'

/** A record's values, by their fields' codes. */
export type Values = Record<string, string | null>

/** A change that a pensioner asked for. */
export interface Change {
  section: string
  description: string
  at: number
  before: Values
  after: Values
  /** A change that applied at once has neither. */
  requestId?: string
  apply?: () => void
}

export interface Profile {
  contact?: Values
  addresses: Values[]
  dependants: Values[]
  identities: Values[]
  emergency?: Values
  /**
   * Starts empty; none of the samples fills it.
   */
  changes: Change[]
}

/**
 * Ids are text here because Values holds nothing but strings and nulls.
 */
const inPune = {
  CountryId: '47',
  Country: 'India',
  StateId: '471',
  State: 'Maharashtra',
  CityId: '4711',
  City: 'Pune',
}

/**
 * Gaps are null rather than left out, so that each address lists the same sixteen fields. The
 * spread of more comes last and wins; a key that it overrides keeps its place in the order.
 */
const address = (AddressId: string, AddressType: string, AddressLine: string, more: Values = {}): Values => ({
  AddressId,
  AddressType,
  AddressLine,
  ...inPune,
  PinCode: '411005',
  ContactPersonName: null,
  FamilyRelationId: null,
  FamilyRelation: null,
  ContactNo: null,
  MobileNo: null,
  LandlineNo: null,
  ...more,
})

const wife = {
  ContactPersonName: 'Sudha Bhatt',
  FamilyRelationId: '2',
  FamilyRelation: 'Wife',
  ContactNo: '9822011002',
}

const pan = (IdentityNumber: string) => ({ IdentityId: '2', IdentityType: 'PAN', IdentityNumber })

/**
 * Works like address: the unknown fields are present as null until more fills them.
 */
const dependant = (FamilyId: string, Name: string, Relation: string, more: Values = {}): Values => ({
  FamilyId,
  Name,
  Relation,
  BloodGroupID: null,
  BloodGroup: null,
  ContactNo: null,
  Email: null,
  Aadhaar: null,
  PanCard: null,
  ...more,
})

/**
 * Functions rather than plain records, so each company gets fresh arrays and objects, and a change
 * in one does not show in another.
 */
const samples: Record<string, () => Partial<Profile>> = {
  P1001: () => ({
    addresses: [
      address('71', 'Permanent address', '12 Gulmohar Society, Model Colony', {
        ...wife,
        LandlineNo: '020 2565 1100',
      }),
      address('72', 'Postal address', 'Flat 4, Sahyadri Court, FC Road'),
    ],
    dependants: [
      dependant('81', 'Sudha Bhatt', 'Wife', {
        BloodGroupID: '3',
        BloodGroup: 'B+',
        ContactNo: '9822011002',
        Email: 'sudha.bhatt@mail.example',
        Aadhaar: '512345670081',
        PanCard: 'BQRPB4410M',
      }),
      dependant('82', 'Nikhil Bhatt', 'Son'),
    ],
    identities: [
      pan('ABCPB1234K'),
      { IdentityId: '3', IdentityType: 'Aadhaar', IdentityNumber: '412345678901' },
    ],
    emergency: address('73', 'EMERGENCYContact', '12 Gulmohar Society, Model Colony', wife),
  }),
  P1002: () => ({
    addresses: [address('74', 'Permanent address', '7 Prabhat Road')],
    identities: [pan('AFZPG7190L')],
  }),
  // The explicit undefined matters: spread over the defaults, it removes the contact that would
  // otherwise be there.
  P1003: () => ({ contact: undefined }),
}

/**
 * Kept first by company, then by person. The sample is spread last and replaces whole lists
 * instead of merging them. A code without a sample spreads undefined, which adds nothing, and so
 * keeps just the contact with the mobile number read at that moment.
 */
const profilesOf = kept((company: Company) =>
  kept(
    ({ code }: Person): Profile => ({
      contact: {
        MobileNumber: personOf(company, code).mobile,
        AlternateMobileNumber: null,
        PersonalEmailId: null,
      },
      addresses: [],
      dependants: [],
      identities: [],
      changes: [],
      ...samples[code]?.(),
    }),
  ),
)

export const profileOf = (company: Company, person: Person) => profilesOf(company)(person)

const labels: Record<string, string> = {
  MobileNumber: 'Mobile number',
  AlternateMobileNumber: 'Alternate mobile number',
  PersonalEmailId: 'Personal e-mail',
  AddressLine: 'Address line',
  PinCode: 'Pin code',
  ContactPersonName: 'Contact person',
  FamilyRelation: 'Relation',
  ContactNo: 'Contact number',
  MobileNo: 'Mobile number',
  LandlineNo: 'Landline number',
  BloodGroup: 'Blood group',
  Email: 'E-mail',
  PanCard: 'PAN',
  IdentityNumber: 'Number',
  ProfilePicture: 'Picture',
}

/**
 * A code without a label is shown as it is. Records whose keys are already readable, such as PF
 * index, rely on this.
 */
export const labelOf = (code: string) => labels[code] ?? code

/**
 * Decides both what masked hides and what fieldsOf enciphers, so a new secret field must be added
 * here. With masked, a number of ten characters shows six X and its last four.
 */
export const isSecret = (code: string) => ['Aadhaar', 'PanCard', 'IdentityNumber'].includes(code)

/** A value as lists, histories and approvers see it. */
export const masked = (code: string, value: string | null = null) =>
  value && isSecret(code) ? value.slice(-4).padStart(value.length, 'X') : value
