/*
 * Serves the present and permanent addresses and the emergency contacts: it defines their
 * sections, sends them out as tables, and takes changes to them. Reading goes through tableOf,
 * which turns stored texts into the ids of the master lists. Saving goes the other way, through
 * readKeyValue to requestChange, so a save asks for a change and does not write the record itself.
 * The place lists are answered from the same masters, narrowed by the place above.
 */
import type { Company, Person } from '#suite/company'
import type { Answers, Asking } from '#suite/suite'
import { field, isNewcomer, mandatory, type Section, sectionsOf, type Values } from './configuration'
import { checkApproverType, isActionable, readKeyValue, recordsOf, requestChange } from './dossier'
import { entriesOf, idOf } from './masters'

/**
 * The order matters, because the present address cuts this list by position: the first four
 * fields, then district and village, then PIN code and mobile number. The contact number is left
 * out there.
 */
const address = [
  mandatory(field.text('Address', 'Address', 'Max(200)')),
  mandatory(field.list('CountryId', 'Country')),
  field.list('StateId', 'State'),
  field.list('CityId', 'City'),
  field.text('PinCode', 'PIN code', 'Max(10)'),
  field.text('MobileNo', 'Mobile number', 'length(10|10),numeric'),
  field.text('ContactNo', 'Contact number', 'Max(15)'),
]

/**
 * Custom lists are sent and stored as text, so `written` leaves them without an id.
 */
const countryside = [field.customList('District', 'District'), field.customList('VillageName', 'Village')]

/**
 * Spread into each seed rather than used directly, because reading and approving work on the
 * record's own object.
 */
const inKochi: Values = {
  Address: 'Nair House, Beach Road',
  CountryId: 'India',
  StateId: 'Kerala',
  CityId: 'Kochi',
  PinCode: '682001',
}

/**
 * A newcomer gets no record at all, not an empty one, so their first save counts as an addition.
 */
const unlessNew = (values: (person: Person) => Values) => (person: Person) =>
  isNewcomer(person) ? [] : [values(person)]

const present: Section = {
  id: 145,
  tabId: 2,
  code: 'PresentAddress',
  name: 'Present address',
  fields: [
    field.list('PrimaryLocations', 'Kind of home'),
    ...address.slice(0, 4),
    ...countryside,
    ...address.slice(4, 6),
    field.document('UploadedDocument', 'Proof of address'),
  ],
  seed: unlessNew(({ mobile }) => ({
    PrimaryLocations: 'Rented house',
    Address: 'Flat 12, Green Meadows',
    CountryId: 'India',
    StateId: 'Maharashtra',
    CityId: 'Pune',
    VillageName: 'Baner',
    PinCode: '411045',
    MobileNo: mobile,
  })),
}

const permanent: Section = {
  id: 146,
  tabId: 2,
  code: 'PermanentAddress',
  name: 'Permanent address',
  approvers: 'nobody',
  fields: [...address, ...countryside],
  seed: unlessNew(() => ({ ...inKochi, District: 'Ernakulam', ContactNo: '04842215566' })),
}

/**
 * Here the mobile number is the only mandatory field of the address; the override also lifts the
 * rule from address and country.
 */
const emergency: Section = {
  id: 137,
  tabId: 2,
  code: 'EmergencyContact',
  name: 'Emergency contact',
  approvers: 'nobody',
  rowsBy: 'ContactPersonName',
  fields: [
    mandatory(field.text('ContactPersonName', 'Contact person')),
    mandatory(field.list('EmergencyFamilyRelationID', 'Relation')),
    ...address.map(one => ({ ...one, mandatoryFlag: one.fieldCode === 'MobileNo' })),
    field.text('LandlineNo', 'Landline number', 'Max(15)'),
  ],
  seed: unlessNew(({ lastName }) => ({
    ...inKochi,
    ContactPersonName: `Radha ${lastName}`,
    EmergencyFamilyRelationID: 'Mother',
    MobileNo: '9847012345',
  })),
}

export const setUp: Answers['setUp'] = company => {
  sectionsOf(company).push(present, permanent, emergency)
}

/** A list goes out by its id, and the places and the relation by name as well. */
function written(company: Company, { fields }: Section, values: Values) {
  // Fields without a value go out as null or as whatever idOf gives for null. A country stored as
  // "India" leaves as its id here and as the text "India" in CountryName below.
  const pairs = fields.map(({ fieldCode, control, isCustomField }) => {
    const value = values[fieldCode] ?? null
    return [fieldCode, control === 'ddl' && !isCustomField ? idOf(company, fieldCode, value) : value]
  })
  // Sends the relation under a name with a small first letter. In the two address sections, which
  // lack that field, it is undefined.
  const { EmergencyFamilyRelationID: emergencyFamilyRelationID, ...others } = Object.fromEntries(pairs)
  return {
    ...others,
    emergencyFamilyRelationID,
    IsActionable: '',
    CountryName: values.CountryId ?? 'Select',
    StateName: values.StateId ?? 'Select',
    CityName: values.CityId ?? 'Select',
    FamilyRelationName: values.EmergencyFamilyRelationID,
  }
}

function tableOf(company: Company, person: Person, section: Section) {
  const records = recordsOf(company, person, section)
  // A first address that waits for approval is an empty one that is locked.
  const all = records.length || isActionable(company, person, section) ? records : [{ id: '', values: {} }]
  return all.map(({ id, values }) => ({
    ...written(company, section, values),
    Id: id,
    isActionable: isActionable(company, person, section, id),
  }))
}

/**
 * Makes a handler for one list. With `above`, the body must carry the id of the place above, under
 * that code: getEdCity with StateId 7 returns the cities whose `within` is 7. If it is absent,
 * Number gives NaN and the list is empty.
 */
const places =
  (code: string, above?: string) =>
  ({ company, body }: Asking) => ({
    Table1: entriesOf(company, code)
      .filter(({ within }) => !above || within === Number(body[above]))
      .map(({ id, description }) => ({ ID: id, Description: description })),
  })

/**
 * The checks run before anything is requested. The answer is the same whether the change waits for
 * approval or not.
 */
const save =
  (section: Section) =>
  ({ company, person, body }: Asking) => {
    checkApproverType(person, section, body.ApproverTypeID)
    const values = readKeyValue(company, person, section, body.KeyValue)
    requestChange(company, person, section, { id: body.Id, values })
    return { Message: 'Success' }
  }

/**
 * Table4 skips tableOf, so its row has neither `Id` nor the `isActionable` flag.
 */
export const core: Answers['core'] = {
  geCordinateDetails: ({ company, person }) => ({
    Table1: tableOf(company, person, present),
    Table2: tableOf(company, person, permanent),
    Table3: tableOf(company, person, emergency),
    Table4:
      person.code === 'E1001' ? [written(company, permanent, { ...inKochi, Address: 'Fort Kochi' })] : null,
  }),
  getCountryNew: places('CountryId'),
  getEdState: places('StateId', 'CountryId'),
  getEdCity: places('CityId', 'StateId'),
  getEdDistrict: places('District', 'StateId'),
  getEdVillage: places('VillageName', 'StateId'),
  savePrimaryLocationDetails: save(present),
  savePermanentLocationDetails: save(permanent),
  saveAddressDetails: save(emergency),
}
