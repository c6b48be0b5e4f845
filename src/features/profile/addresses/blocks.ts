/*
 * Describes the three kinds of address that can be changed and how their form behaves. Each block
 * names its section, the service method that saves it and the fields it has without any
 * configuration; `blockFields` merges these with the configured ones. `addressForm` adds the rules
 * and the lists to choose from. The page and the popup both build on these, so a change here
 * reaches the cards as well as the form.
 */
import { settings } from '#base/settings'
import { t } from '#base/translate'
import { digits } from '#ui/typing'
import type { ProfileRule } from '../form/answers'
import { type FieldConfig, fixedField, isProfileFieldShown, type ProfileStoredRecord } from '../form/fields'
import { dropDownMaster } from '../form/masters'
import type { FormKind } from '../form/profileForm'
import { placeMasters } from './addresses.server'

export interface AddressBlock {
  /** As the messages write it. */
  name: string
  /**
   * Written for the screen, while `name` goes into the messages about a save.
   */
  title: string
  sectionId: number
  /**
   * The method of the core service that `saveAddress` posts to.
   */
  saveKey: string
  /** Stand first, also where the configuration doesn't name them. */
  fixedFields: FieldConfig[]
}

const list = { control: 'ddl' } as const

const addressFields = [
  fixedField('Address', 'Address', { fieldValidation: 'Max(200)' }),
  fixedField('CountryId', 'Country', list),
  fixedField('StateId', 'State', list),
  fixedField('CityId', 'City', list),
  fixedField('PinCode', 'PIN code'),
  fixedField('MobileNo', 'Mobile number', { fieldValidation: 'Min(8),Max(20),phone' }),
  fixedField('ContactNo', 'Contact number'),
]

export const blocks = {
  presentAddress: {
    name: 'Present Address',
    title: 'Present address',
    sectionId: 145,
    saveKey: 'savePrimaryLocationDetails',
    fixedFields: [],
  },
  permanentAddress: {
    name: 'Permanent Address',
    title: 'Permanent address',
    sectionId: 146,
    saveKey: 'savePermanentLocationDetails',
    fixedFields: addressFields,
  },
  emergencyContact: {
    name: 'Emergency Contact',
    title: 'Emergency contact',
    sectionId: 137,
    saveKey: 'saveAddressDetails',
    fixedFields: [
      fixedField('ContactPersonName', 'Contact person', { mandatoryFlag: true }),
      fixedField('EmergencyFamilyRelationID', 'Relation', list),
      ...addressFields,
      fixedField('LandlineNo', 'Landline number'),
    ],
  },
} satisfies Record<string, AddressBlock>

/**
 * Matches part of the code, whatever its case, so `EmergencyFamilyRelationID` and a plain
 * `FamilyRelationID` both count as the relation.
 */
const isRelation = ({ fieldCode }: FieldConfig) => /FamilyRelationID/i.test(fieldCode)

/**
 * Fields with the same key are taken for the same value. The case of a code makes no difference,
 * and all relation fields share one key.
 */
const keyOf = (field: FieldConfig) => (isRelation(field) ? 'relation' : field.fieldCode.toLowerCase())

/** A configured field takes the place of the fixed one for the same value. */
export function blockFields({ sectionId, fixedFields }: AddressBlock, configured: FieldConfig[]) {
  // The fixed fields have to come first: a `Map` keeps a key's first place but its last value, so
  // a configured `PinCode` stands where the fixed one stood. Hidden fields are dropped only after
  // the merge, so hiding a configured field removes the fixed one too.
  const all = [...fixedFields, ...configured.filter(field => field.sectionId === sectionId)]
  return [...new Map(all.map(field => [keyOf(field), field])).values()].filter(isProfileFieldShown)
}

/** A contact's relation stands under one name, whatever its field is called. */
export function withRelation(record: ProfileStoredRecord, fields: FieldConfig[]): ProfileStoredRecord {
  const field = fields.find(isRelation)
  const relation = record.values.emergencyfamilyrelationid
  // The values are kept by lower-case codes. A field `FamilyRelationID` thus gets the relation
  // under `familyrelationid`, in a copy that leaves the record itself as it was.
  return field && relation
    ? { ...record, values: { ...record.values, [field.fieldCode.toLowerCase()]: relation } }
    : record
}

const numberFields = ['PinCode', 'MobileNo', 'ContactNo', 'LandlineNo']

const numberValidation: ProfileRule = () =>
  settings.isAmbraApp ? Object.fromEntries(numberFields.map(code => [code, { typing: digits }])) : {}

/** Other countries have codes of their own. */
const pinCode: ProfileRule = answers => {
  // Compares the country's text and not its id. Spaces in the code don't count: `683 514` passes,
  // `68351` is a fault, and an empty code is none.
  const isInIndia = /^india$/i.test(answers.text('CountryId').trim())
  const code = answers.value('PinCode').replace(/\s/g, '')
  const fault = isInIndia && code && !/^\d{6}$/.test(code)
  return { PinCode: { fault: fault && t('Please enter valid {count} digit Pincode.', { count: 6 }) } }
}

/** An emergency contact's number can't be taken for one's own. */
const numberNote: ProfileRule = answers => ({
  MobileNo: answers.field('ContactPersonName')
    ? {}
    : { note: t('For this address only. Your own number is under “About me”.') },
})

export const addressForm: FormKind = {
  storesIds: true,
  namesEmployee: true,
  hasLowerCaseDocuments: true,
  rules: [numberValidation, numberNote, pinCode],
  // The relation is asked for first, because its key isn't one of the places. A field that is
  // neither gets no list.
  masterOf: field =>
    isRelation(field)
      ? dropDownMaster('FamilyRelation', { namesEmployee: true })
      : placeMasters.get(keyOf(field)),
}
