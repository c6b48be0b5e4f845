/*
 * Keeps the records of each person and section, and changes them only through requests. Records
 * are seeded on the first read. A save is parsed by readKeyValue and handed to requestChange,
 * which files a request with the change in its details; once that is approved, `decided.ed` writes
 * it into the same records. Until then the pending request is the only trace of the change, and it
 * is what locks a record against a second one.
 */
import { writeDay } from '#base/days'
import { joinNames } from '#base/lines'
import { type Id, isSameId, text } from '#server/read'
import { day } from '#server/readDates'
import { todayOf } from '#suite/calendar'
import { type Company, type Person, personOf } from '#suite/company'
import { addRequest, requestsOf } from '#suite/requests'
import { type Answers, kept, refuse } from '#suite/suite'
import { type Field, fieldsFor, findSection, isOnlyViewer, type Section, type Values } from './configuration'
import { entriesOf } from './masters'

// What the company keeps about each person, and the requests that change it.

export interface Stored {
  /**
   * Seeded records count from "1"; added ones get 1000 plus the number of requests at that time.
   */
  id: string
  values: Values
}

/** What an `ed` request does once it is approved; it stands in the request's details as `dossier`. */
export interface DossierChange {
  sectionId: number
  /**
   * Set even for a record that is still to be added, so that approval can tell an addition by not
   * finding the id.
   */
  recordId: string
  /** Null deletes the record. */
  values: Values | null
}

const dossiers = kept(() => new Map<string, Stored[]>())

/**
 * Returns the stored array itself, not a copy; `decided` relies on this when it adds or replaces
 * records.
 */
export function recordsOf(company: Company, person: Person, section: Section) {
  const key = `${person.code} ${section.id}`
  const records =
    dossiers(company).get(key) ??
    (section.seed?.(person, company) ?? []).map((values, index) => ({ id: String(index + 1), values }))
  dossiers(company).set(key, records)
  for (const { values } of records) Object.assign(values, section.follows?.(person))
  return records
}

/** A person's changes of a section that wait for approval. */
export const pendingOf = (company: Company, person: Person, section: Section) =>
  requestsOf(company)
    .filter(({ employee, status }) => employee === person.code && status === 'Pending')
    .flatMap(({ details }) => (details.dossier as DossierChange | undefined) ?? [])
    .filter(({ sectionId }) => sectionId === section.id)

/**
 * Without `rowsBy` any pending change locks the section, whatever the id. With it only the same
 * record is locked, so leaving out the id, as for an addition, finds no lock.
 */
export const isActionable = (company: Company, person: Person, section: Section, id?: string) =>
  !pendingOf(company, person, section).some(({ recordId }) => !section.rowsBy || recordId === id)

/** The codes of those who decide, in order. Nobody stands above the head of the company. */
export function approversOf({ manager }: Person, { approvers }: Section) {
  // The set drops the repeat for people whose manager is H1001 already.
  if (!manager || approvers === 'nobody') return []
  return approvers === 'manager and HR' ? [...new Set([manager, 'H1001'])] : [manager]
}

/**
 * Section 114 gives 1114, or null where nobody decides.
 */
export const approverTypeOf = (person: Person, section: Section) =>
  approversOf(person, section).length ? 1000 + section.id : null

/**
 * Compares strictly: the number 1114 passes and the text "1114" does not; where nobody decides,
 * only null passes.
 */
export function checkApproverType(person: Person, section: Section, named: unknown) {
  if (named !== approverTypeOf(person, section)) refuse('The approver type does not belong to this section.')
}

/**
 * Turns one sent text into its stored form. Dates need two digits, a capitalised month and a
 * four-digit year, as in "05 May 2020", and `day` must accept them too.
 */
function readValue(company: Company, field: Field, sent: string) {
  const wrong = () => refuse(`The value of ${field.fieldName} is not valid.`)
  // A blank clears an optional field. The text "false" is not blank, so a tick can be taken away.
  if (!sent) return field.mandatoryFlag ? wrong() : null
  if (field.control === 'chk') return /^(true|false)$/.test(sent) ? sent === 'true' : wrong()
  if (field.isDateControl)
    return (/^\d\d [A-Z][a-z]+ \d{4}$/.test(sent) && day('DD-MMM-YYYY')(sent)) || wrong()
  if (field.control !== 'ddl') return sent
  // Whichever way the entry was sent, by id or by text, its description is what gets stored.
  const entries = entriesOf(company, field.fieldCode)
  const entry = entries.find(
    ({ id, description }) => sent === (field.isCustomField ? description : String(id)),
  )
  return entry?.description ?? wrong()
}

/** The stored records, and after them those that wait to be added. */
export function withAdded(company: Company, person: Person, section: Section): Stored[] {
  const stored = recordsOf(company, person, section)
  // Pending edits and deletions name a stored id and drop out here. In a section without `rowsBy`
  // the waiting record shows up empty.
  const added = pendingOf(company, person, section)
    .filter(({ recordId }) => !stored.some(({ id }) => id === recordId))
    .map(({ recordId, values }) => ({ id: recordId, values: section.rowsBy ? (values ?? {}) : {} }))
  return [...stored, ...added]
}

/** "Code=value|Code=value" as the values of a record. */
export function readKeyValue(company: Company, person: Person, section: Section, keyValue: unknown): Values {
  if (!keyValue) return refuse('Nothing was changed.')
  const pairs = String(keyValue)
    .split('|')
    .map(pair => {
      // Only the first "=" separates, so "Address=A=B" gives the value "A=B".
      const [code, ...rest] = pair.split('=')
      // Goes through fieldsFor, so a field locked for this person is refused just like an unknown
      // code.
      const field = fieldsFor(section, person).find(({ fieldCode }) => fieldCode === code)
      if (!field?.editFlag) return refuse(`The field ${code} can not be changed.`)
      return [code, readValue(company, field, rest.join('='))]
    })
  // Holds just the fields that were sent; the others are filled in from the stored record later.
  return Object.fromEntries(pairs)
}

/** A record as its approver reads it. */
export function shown({ fields }: Section, values: Values) {
  // Blank values are left out, but an unticked box is `false`, passes the filter and reads "No".
  const pairs = fields
    .filter(({ fieldCode }) => values[fieldCode] !== undefined && values[fieldCode] !== null)
    .map(({ fieldCode, control, isDateControl }) => {
      const value = values[fieldCode]
      if (control === 'upld' || control === 'btn') return ['UploadedDocument', `../../stored/${value}`]
      if (control === 'chk') return [fieldCode, value ? 'Yes' : 'No']
      return [fieldCode, isDateControl ? writeDay(String(value), 'DD/MM/YYYY') : value]
    })
  return Object.fromEntries(pairs)
}

/** "Ring frames", "Diya Nair (Daughter)" */
function rowName({ rowsBy }: Section, values: Values) {
  // Empty for single records, whose section name says enough.
  if (!rowsBy) return ''
  const relation = text(values.FamilyRelationID)
  return joinNames(text(values[rowsBy]), text(values.LastName), relation && `(${relation})`)
}

/** Asks for a change of a record, for a new one (no `id`), or for its deletion (no `values`). True where it waits. */
export function requestChange(
  company: Company,
  person: Person,
  section: Section,
  { id, values }: { id?: Id | null; values: Values | null },
) {
  if (isOnlyViewer(person)) refuse('You may not change your profile.')
  const records = recordsOf(company, person, section)
  // A section without `rowsBy` uses its one record and ignores which id was sent. If there is none
  // yet, an id or a deletion is refused below.
  const stored = section.rowsBy ? records.find(record => isSameId(record.id, id)) : records[0]
  if (!stored && (id || !values)) refuse('This record does not exist any more.')
  if (!isActionable(company, person, section, stored?.id))
    refuse('An earlier change is pending for approval.')

  const labels = Object.fromEntries(section.fields.map(({ fieldCode, fieldName }) => [fieldCode, fieldName]))
  const after = values ? shown(section, { ...stored?.values, ...values }) : {}
  // An edit lists the record before and after; an addition has its values first and null second.
  // The labels come third in both.
  const change = stored
    ? [{ ActionType: 'Edit', ...shown(section, stored.values) }, { ActionType: 'Edit', ...after }, labels]
    : [{ ActionType: 'Add', ...after }, null, labels]
  const recordId = stored?.id ?? String(1000 + requestsOf(company).length)
  const dossier: DossierChange = { sectionId: section.id, recordId, values }
  // Stored values win, so the request bears the name the record has now, even if the change
  // renames it.
  const name = rowName(section, { ...values, ...stored?.values })
  const deed = !values ? 'to be deleted' : stored ? 'changed' : 'added'
  const request = askApproval(company, person, section, {
    description: `${section.name}: ${joinNames(name, deed)}`,
    change,
    dossier,
  })
  return request.status === 'Pending'
}

/** Sends a change of the section to its approvers. */
export function askApproval(
  company: Company,
  person: Person,
  section: Section,
  details: Parameters<typeof addRequest>[1]['details'],
) {
  // The change has no period of its own, so both ends are today. The module "ed" is what leads
  // back to the handler in `decided`.
  const today = todayOf(company)
  return addRequest(company, {
    employee: person.code,
    module: 'ed',
    subModule: section.code,
    applied: company.now(),
    from: today,
    to: today,
    approvers: approversOf(person, section),
    details,
  })
}

export const decided: Answers['decided'] = {
  ed(company, { status, employee, details }) {
    const change = details.dossier as DossierChange | undefined
    const section = findSection(company, change?.sectionId)
    // Requests without a `dossier`, or for a section the company lacks, leave the records alone.
    if (status !== 'Approved' || !change || !section) return
    const person = personOf(company, employee)
    const records = recordsOf(company, person, section)
    const index = records.findIndex(({ id }) => id === change.recordId)
    // Merges with the record as it is at approval, so fields that weren't sent keep their present
    // values. Null stays null for a deletion.
    const values = change.values && { ...records[index]?.values, ...change.values }
    // Empty for a deletion: the splice then removes the record and puts nothing in its place,
    // while for an edit it swaps in the new one at the same position.
    const changed = values ? [{ id: change.recordId, values }] : []
    if (index < 0) records.push(...changed)
    else records.splice(index, 1, ...changed)
    // Comes after the records are updated, and not for a deletion.
    if (values) section.applied?.(person, values)
  },
}
