/*
 * Answers the requests that show, list and change the profile's configured sections. The
 * configuration gives the tabs, sections and fields, the dossier gives the records and decides on
 * changes, and this code turns both into the shapes that go out. Reading takes one of two paths: a
 * section with `attributes` gives label and value rows, any other gives its records. Saving checks
 * the request first and then hands it to `requestChange`, whose result tells the reply whether the
 * change waits for approval.
 */
import deployment from '#deployment'
import { encryptText, getIVKey } from '#server/crypto'
import { type Company, nameOf, type Person, personOf } from '#suite/company'
import { addressOf } from '#suite/files'
import { pdf } from '#suite/pdf'
import { type Answers, good, refuse } from '#suite/suite'
import {
  field,
  fieldsFor,
  findSection,
  isOnlyViewer,
  type Section,
  sectionsOf,
  tabsOf,
} from './configuration'
import {
  approversOf,
  approverTypeOf,
  checkApproverType,
  isActionable,
  readKeyValue,
  requestChange,
  withAdded,
} from './dossier'
import { employmentHistory } from './history'

// The micro-services that read and change any configured section.

const historyTab = 8

/**
 * Refuses by throwing, so callers can use the result without checking for undefined.
 */
export const sectionOf = (company: Company, id: unknown) =>
  findSection(company, id) ?? refuse('There is no such section.')

/**
 * The IV comes from the company's clock, so the result depends on `company.now()` as well as on
 * the text and the key.
 */
export const enciphered = (company: Company, text: string) =>
  encryptText(text, deployment.keys.aesKey, getIVKey(company.now())).input

/**
 * Ids count from 1 in the order of the object's entries, so they number places in this reply and
 * shift when a label is added before others.
 */
const attributeRows = (attributes: Record<string, string | null>) =>
  Object.entries(attributes).map(([label, value], index) => ({
    attributeTypeUnitID: index + 1,
    attributeTypeDescription: label,
    attributeTypeUnitDescription: value,
  }))

/** The section's caption, then its fields. */
export const configured = (section: Section, person: Person) =>
  [field.text(section.code, section.name, { control: 'sec' }), ...fieldsFor(section, person)].map(
    (one, index) => ({
      ...one,
      id: section.id * 100 + index,
      fieldValidation: one.fieldValidation || null,
      tabId: section.tabId,
      sectionId: section.id,
    }),
  )

/** A person's records as the micro-services write them; a row that is being added stands as pending. */
function written(company: Company, person: Person, section: Section) {
  return withAdded(company, person, section).map(({ id, values }) => {
    // Only the first letter of a code is made small: `PassingYear` becomes `passingYear`, and
    // `UAN` becomes `uAN`. A filled date gets midnight added, so 2013-05-01 goes out as
    // 2013-05-01T00:00:00; a missing value stays null.
    const pairs = section.fields.map(({ fieldCode, isDateControl }) => {
      const value = values[fieldCode] ?? null
      const sent = value && fieldCode === 'BankJoiningPhoto' ? addressOf(String(value)) : value
      return [
        fieldCode[0]!.toLowerCase() + fieldCode.slice(1),
        value && isDateControl ? `${value}T00:00:00` : sent,
      ]
    })
    // The order matters: what the section's own `written` returns comes last and replaces a
    // default pair of the same name.
    return {
      id: Number(id),
      isActionable: isActionable(company, person, section, id),
      ...Object.fromEntries(pairs),
      ...section.written?.(values, company),
    }
  })
}

export const savedReply = (waits: boolean) =>
  good(
    { code: 1, sendForApproval: waits ? 'Yes' : 'No' },
    { message: waits ? 'Your change was sent for approval.' : 'Your change was saved.' },
  )

export const microService: Answers['microService'] = {
  getEDFieldConfig({ company, person, body: { tabId, sectionId } }) {
    // A `sectionId` wins over the tab; without one, all sections of the tab are wanted.
    const isWanted = (section: Section) =>
      sectionId ? section.id === Number(sectionId) : section.tabId === Number(tabId)
    // The history tab is filled from employment history instead of sections. Elsewhere
    // `configured` numbers the entries from the section's id: section 811 has its caption at 81100
    // and its first field at 81101, which stays unique while a section has fewer than 100 entries.
    const entries =
      Number(tabId) === historyTab
        ? attributeRows(employmentHistory(company, person))
        : sectionsOf(company)
            .filter(isWanted)
            .flatMap(section => configured(section, person))
    // No `tabId` means all tabs, and an empty list of entries goes out as null.
    return {
      tabdetails: tabsOf(company).filter(tab => !tabId || tab.tabId === Number(tabId)),
      viewProfile: isOnlyViewer(person),
      fieldConfigDetails: entries.length ? entries : null,
    }
  },

  getEDApprovers: ({ company, person, query }) =>
    sectionsOf(company)
      .filter(({ tabId }) => tabId === Number(query.tabId))
      .flatMap(section =>
        approversOf(person, section).map((code, index) => {
          // One row for each approver of each section on the tab. Levels count from 1, while the
          // type id rises by 5000 a level: a type of 7 gives 7, 5007 and 10007.
          const { firstName, lastName, photo, email, mobile } = personOf(company, code)
          return {
            sectionid: String(section.id),
            approverlevel: String(index + 1),
            approvalTypeid: 1,
            sectionApproverTypeID: approverTypeOf(person, section)! + index * 5000,
            combinationID: 31,
            approverEmpcode: code,
            firstName,
            lastName,
            employeePhoto: photo || null,
            officialEmail: enciphered(company, email),
            mobileNo: enciphered(company, mobile),
          }
        }),
      ),

  getAboutMeDetails({ company, person, body }) {
    const section = sectionOf(company, body.sectionId)
    return section.attributes
      ? attributeRows(section.attributes(person, company))
      : written(company, person, section)
  },

  saveAboutMeDetails({ company, person, body }) {
    const section = sectionOf(company, body.sectionId)
    checkApproverType(person, section, body.approverTypeID)
    // A section with `rowsBy` needs a `transType`, and one without it must not get any; a mismatch
    // is refused before the values are read.
    if (!!body.transType !== !!section.rowsBy) refuse('This kind of change does not fit the section.')
    const isDeletion = body.transType === 'DeleteBankDetails'
    // Null values stand for a deletion, so `keyValue` is not read then.
    const values = isDeletion ? null : readKeyValue(company, person, section, body.keyValue)
    const waits = requestChange(company, person, section, { id: body.id, values })
    return savedReply(waits)
  },

  getEmployeeBioData: ({ company, person }) =>
    pdf(`Bio-data of ${nameOf(person)}`, [
      `${person.designation}, ${person.department}, ${company.name}`,
      `Born ${person.born}, joined ${person.joined}`,
      `${person.email}, ${person.mobile}`,
    ]),
}
