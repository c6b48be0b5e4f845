/*
 * Defines the forms for personal and contact details and answers the core calls that show and save
 * the sections of tab 1. On the way out, a section's first record goes through written, which
 * turns the texts of most lists into ids and fills the gaps. On the way in, readKeyValue parses
 * the sent text and requestChange takes the values over or sends them to an approver. Once a
 * change is applied, the section's applied method copies the part that the person object keeps as
 * well. A sample request for the contact form is built at the end.
 */
import { dayOf } from '#base/days'
import { bloodGroupOf, type Company, nameOf, type Person, personOf } from '#suite/company'
import type { NewRequest } from '#suite/requests'
import { inPart } from '#suite/sent'
import type { Answers } from '#suite/suite'
import { field, fieldsFor, mandatory, marriageOf, type Section, sectionsOf, tabsOf } from './configuration'
import {
  approversOf,
  type DossierChange,
  isActionable,
  readKeyValue,
  recordsOf,
  requestChange,
} from './dossier'
import { idOf, mastersOf } from './masters'
import { sectionOf } from './sections'

// The second generation's "about me", on the core web service.

const texts = (labels: Record<string, string>) =>
  Object.entries(labels).map(([code, label]) => field.text(code, label))

const personal: Section = {
  id: 114,
  tabId: 1,
  code: 'PersonalDetails',
  name: 'Personal details',
  fields: [
    field.list('Salutation', 'Salutation'),
    mandatory(field.text('FirstName', 'First name')),
    ...texts({ MieName: 'Middle name', LastName: 'Last name', MaidenName: 'Maiden name' }),
    field.list('Gender', 'Gender'),
    field.date('ActualDateofBirth', 'Actual date of birth'),
    field.date('RecordDateofBirth', 'Date of birth on record', { editFlag: false }),
    field.list('CountryofBirth', 'Country of birth'),
    field.list('StateOfBirth', 'State of birth'),
    ...texts({ PlaceofBirth: 'Place of birth', IdentificationMarks: 'Identification marks' }),
    field.list('Nationality', 'Nationality'),
    field.list('ReligionID', 'Religion'),
    field.list('CategoryID', 'Category'),
    field.list('BloodGroupID', 'Blood group'),
    field.customList('MaritalStatusDesc', 'Marital status'),
    field.date('DateofMarriage', 'Date of marriage'),
  ],
  // The first record, taken from the person. Fields left out here, such as MaidenName, are written
  // as null later. The dot after the salutation matters, because the list is searched by exact
  // text: 'Mr' would find nothing, 'Mr.' finds id 1.
  seed: person => [
    {
      Salutation: `${person.salutation}.`,
      FirstName: person.firstName,
      LastName: person.lastName,
      Gender: person.gender,
      ActualDateofBirth: person.born,
      RecordDateofBirth: person.born,
      CountryofBirth: 'India',
      StateOfBirth: 'Kerala',
      Nationality: 'Indian',
      BloodGroupID: bloodGroupOf(person),
      ...marriageOf(person, 'MaritalStatusDesc'),
    },
  ],
  // Names are kept on the person as well as in the record, so both have to move together. A last
  // name that was cleared becomes an empty text, not null.
  applied(person, { FirstName, LastName }) {
    Object.assign(person, { firstName: FirstName, lastName: LastName ?? '' })
  },
}

const contact: Section = {
  id: 115,
  tabId: 1,
  code: 'ContactDetails',
  name: 'Contact details',
  approvers: 'nobody',
  fields: [
    field.text('OfficialEMail', 'Official e-mail', { editFlag: false }),
    ...texts({
      PersonalEmail: 'Personal e-mail',
      AlternateEmail: 'Alternate e-mail',
      MobileNo: 'Mobile number',
      AlternateMobileNo: 'Alternate mobile number',
      ResidentialLandline: 'Residential landline',
      OfficeLandlineNo: 'Office landline',
      OfficeExtension: 'Office extension',
    }),
  ],
  seed: ({ email, mobile }) => [{ OfficialEMail: email, MobileNo: mobile, OfficeLandlineNo: '020-6600' }],
  // Without the fallback, a cleared number would be stored as the text 'null'.
  applied(person, { MobileNo }) {
    person.mobile = String(MobileNo ?? '')
  },
}

export const fixedSections = [personal, contact]

/** Where each form's record stands in the reply, by the section's code. */
const tables: Record<string, string> = {
  PersonalDetails: 'Table1',
  ContactDetails: 'Table2',
  StatutoryDetails: 'Table5',
}

/** These lists are kept by their text, the others by their id. */
const keptAsText = ['CountryofBirth', 'StateOfBirth', 'MaritalStatusDesc']

/**
 * Gives a table of exactly one row, even for a person without a record: the values then fall back
 * to an empty object and each field gets its empty form.
 */
function written(company: Company, person: Person, section: Section) {
  const values = recordsOf(company, person, section)[0]?.values ?? {}
  const pairs = section.fields.map(({ fieldCode, control, isDateControl }) => {
    const value = values[fieldCode] ?? null
    // A list's value leaves as its id in text form: Gender 'Female' becomes '2'. A value that is
    // missing or not in the list becomes '0', because idOf answers 0 for it.
    if (control === 'ddl' && !keptAsText.includes(fieldCode))
      return [fieldCode, String(idOf(company, fieldCode, value))]
    // An empty date is written as '0000-00-00', any other empty value as null.
    return [fieldCode, isDateControl ? (value ?? '0000-00-00') : value]
  })
  return [{ ...Object.fromEntries(pairs), IsActionable: isActionable(company, person, section) }]
}

/**
 * Filtered anew on each call, because other set-ups push their sections into the same list.
 */
const aboutMe = (company: Company) => sectionsOf(company).filter(({ tabId }) => tabId === 1)

export const setUp: Answers['setUp'] = company => {
  // Both names point to one array, so the ids agree. The form's field is called MaritalStatusDesc
  // and would otherwise find no list of that name.
  mastersOf(company).MaritalStatusDesc = mastersOf(company).MaritalStatusID!
}

export const core: Answers['core'] = {
  // Three flat tables: the sections in Table2 and the fields in Table3 belong together by
  // SectionID. The fields depend on the person, since fieldsFor may answer differently for each.
  getFieldConfigurationAndTabDetails: ({ company, person }) => ({
    Table1: tabsOf(company).map(({ tabId, tabName }) => ({ TabID: tabId, TabName: tabName })),
    Table2: aboutMe(company).map(({ id, code, name }) => ({
      SectionID: id,
      SectionCode: code,
      SectionName: name,
    })),
    Table3: aboutMe(company).flatMap(section =>
      fieldsFor(section, person).map(({ fieldCode, editFlag }) =>
        inPart({
          SectionID: section.id,
          FieldCode: fieldCode,
          EditFlag: editFlag,
        }),
      ),
    ),
  }),
  // The level comes from the order of approversOf: the first code gets level 1, the second level
  // 2. SectionID is text here but a number in the field configuration.
  getEDApproverListDetails: ({ company, person }) => ({
    Table1: aboutMe(company).flatMap(section =>
      approversOf(person, section).map((code, index) => ({
        SectionID: String(section.id),
        Name: nameOf(personOf(company, code)),
        Approverlevel: index + 1,
        ApprovalEmployeeCode: code,
      })),
    ),
  }),
  // An empty photo address also becomes null, which the nullish operator would let through.
  getEdProfileDetails: ({ person }) => ({ Table1: person.photo || null, Table3: person.email }),
  // Sections of tab 1 that have no place in tables are left out; otherwise they would all land
  // under the key 'undefined'.
  getAboutMasterDetails: ({ company, person }) =>
    Object.fromEntries(
      aboutMe(company)
        .filter(({ code }) => code in tables)
        .map(section => [tables[section.code], written(company, person, section)]),
    ),
  // The flag's name is made from the section's code, such as PersonalDetailsFlag. YES means that
  // the change waits for an approver, NO that it doesn't.
  saveAboutMe({ company, person, body }) {
    const section = sectionOf(company, body.SectionID)
    const values = readKeyValue(company, person, section, body.KeyValue)
    return {
      Table2: [
        { [`${section.code}Flag`]: requestChange(company, person, section, { values }) ? 'YES' : 'NO' },
      ],
    }
  },
}

/** Sent while the contact form still had an approver. */
export function requests(company: Company): NewRequest[] {
  if (company.code !== 'NEXT') return []
  // 110 hours in milliseconds, 396,000,000, so the request was sent 4 days and 14 hours before the
  // company's present time.
  const applied = company.now() - 110 * 3_600_000
  const values = { MobileNo: '9822014455' }
  const dossier: DossierChange = { sectionId: contact.id, recordId: '1', values }
  // The old row, the new row and the labels, in the order that the comparison expects. The old
  // number is read from the person now, so it is the one in force when the requests are built. The
  // new row is the same object that the dossier carries.
  const change = [{ MobileNo: personOf(company, 'E1002').mobile }, values, { MobileNo: 'Mobile number' }]
  return [
    {
      employee: 'E1002',
      module: 'ed',
      subModule: contact.code,
      applied,
      from: dayOf(applied),
      to: dayOf(applied),
      details: { description: 'Contact details: changed', change, dossier },
    },
  ]
}
