/*
 * Reads and sends what a passport certificate request needs. The basic details with the past
 * visits, the form of the chosen type and the family members each come by their own request;
 * savePassportCertificate then puts the answers, visits and member ids into one body. Certain
 * values are deciphered on the way in, and the values sent pass through encryptImpFields on the
 * way out.
 */
import { writeDay } from '#base/days'
import { getEmployeeCode } from '#base/identity'
import {
  asIs,
  first,
  type Id,
  id,
  list,
  map,
  named,
  type Read,
  record,
  reply,
  rowsWith,
  text,
  unread,
  yes,
} from '#server/read'
import { day } from '#server/readDates'
import { needed } from '#server/reason'
import { microService, orNone } from '#server/servers'
import {
  fieldConfig,
  fieldType,
  isProfileFieldShown,
  type ProfileStoredRecord,
  type ProfileValues,
  profileRecord,
} from '../../form/fields'
import { keyValueOf } from '../../form/keyValue'
import type { MasterItem } from '../../form/masters'
import type { SectionOptions } from '../../sectionPage'
import { decipher } from '../cipher'
import { encryptImpFields } from '../identity/numbers'
import type { Visit } from './visitRules'

/**
 * The names are in lower case because the stored values are looked up under them exactly as they
 * stand.
 */
const enciphered = ['passportnumber', 'approveremailid', 'approvertelephone']

const basicDetails = map(profileRecord, (stored): ProfileStoredRecord => {
  // A value that is absent is deciphered as an empty text, so each of the three names has an entry
  // afterwards.
  const plain = enciphered.map(name => [name, decipher(stored.values[name] ?? '')])
  return { ...stored, values: { ...stored.values, ...Object.fromEntries(plain) } }
})

/**
 * A day that is absent becomes an empty text, so a visit's dates are strings throughout.
 */
const orEmptyDay = map(day('DD/MM/YYYY'), found => found ?? '')
const pastVisit = record({
  countryId: text,
  startDate: orEmptyDay,
  endDate: orEmptyDay,
  expenditure: asIs,
})
export type PastVisit = Read<typeof pastVisit>

const basics = record({
  basicDetails: first(basicDetails),
  lastAbroadVisits: map(list(pastVisit), visits => visits.reverse()),
})
export type Basics = Read<typeof basics>

export const getPassportCertificateBasicDetails = ({ tab, section }: SectionOptions) =>
  microService.get(
    'getPassportCertificateBasicDetails',
    {
      typeOfCertificate: '',
      EmployeeCode: getEmployeeCode(),
      requestId: '',
      moduleCode: 'ED',
      tabId: tab.tabId,
      sectionId: section.sectionId,
    },
    basics,
    orNone,
  )

/**
 * Fields whose control is sec are dropped in any case. A document field stays even where
 * isProfileFieldShown would leave it out.
 */
const certificateForm = record({
  fields: named(
    'fieldConfigDetails',
    map(rowsWith('fieldCode', fieldConfig), fields =>
      fields.filter(
        field => field.control !== 'sec' && (isProfileFieldShown(field) || fieldType(field) === 'document'),
      ),
    ),
  ),
  disclaimer: first(record({ declaration: text })),
  /** A request for this certificate waits for approval. */
  isPending: yes,
})
export type CertificateForm = Read<typeof certificateForm>

/** The form of one type of certificate. */
export const getSubSectionEDFieldConfig = ({ sentId, code }: MasterItem) =>
  microService.get(
    'getSubSectionEDFieldConfig',
    { subSectionId: sentId, fieldCode: code, employeeCode: getEmployeeCode() },
    certificateForm,
    needed,
  )

/**
 * The month comes first here, unlike in the visits: 04/05/2015 is 5 April 2015.
 */
const member = record({
  id,
  name: text,
  born: named('date Of Birth', day('MM/DD/YYYY')),
  relationship: text,
})
export type CertificateMember = Read<typeof member>

export const getPassportMemberDetails = (MasterType: string) =>
  microService.get(
    'getPassportMemberDetails',
    { EmployeeCode: getEmployeeCode(), MasterType },
    rowsWith('id', member),
    orNone,
  )

interface Application {
  type: MasterItem
  values: ProfileValues
  visits: Visit[]
  memberIds: Id[]
}

/** Gives the server's message. */
export async function savePassportCertificate(
  { tab, section, approval }: SectionOptions,
  { type, values, visits, memberIds }: Application,
) {
  // encryptImpFields has to run before keyValueOf, as it works on the single values and not on the
  // joined text. An empty expenditure goes out as null.
  const body = {
    tabId: tab.tabId,
    sectionId: section.sectionId,
    subSectionId: type.sentId,
    typeOfCertificate: type.code,
    role: tab.role,
    combinationID: approval?.combinationID,
    approverTypeID: approval?.approverTypeID,
    employeeCode: getEmployeeCode(),
    keyValue: keyValueOf(encryptImpFields(values)),
    abroadVisits: visits.map(({ countryId, startDate, endDate, expenditure, isPastVisit }) => ({
      countryId,
      startDate: writeDay(startDate, 'DD/MM/YYYY'),
      endDate: writeDay(endDate, 'DD/MM/YYYY'),
      expenditure: expenditure || null,
      isPastVisit,
    })),
    familyMemberIds: memberIds,
  }
  return (await microService.post('savePassportCertificate', body, reply(unread))).message
}
