import type { FieldConfig } from '#features/profile/form/fields'
import type { Company, Person } from '#suite/company'
import { kept } from '#suite/suite'

/** By the field's code. A list holds its entry's text, a date YYYY-MM-DD, a document its stored name. */
export type Values = Record<string, string | boolean | null>

export type Field = Omit<FieldConfig, 'tabId' | 'sectionId'>

export interface Section {
  id: number
  tabId: number
  code: string
  name: string
  fields: Field[]
  /** Who decides on a change; the manager unless given. */
  approvers?: 'nobody' | 'manager and HR'
  /** A person has several records of it, each saved by its id: the field by whose value one calls them. */
  rowsBy?: string
  /** The records that a person starts with. */
  seed?(person: Person, company: Company): Values[]
  /** What isn't entered here, but follows from the person's post. */
  follows?(person: Person): Values
  /** What a record goes out with beside its fields, or in their place. */
  written?(values: Values, company: Company): object
  /** In place of records: labels and values that nobody changes. */
  attributes?(person: Person, company: Company): Record<string, string | null>
  /** Brings the person in line with a record that has changed. */
  applied?(person: Person, record: Values): void
}

/** A feature's file adds its sections in `setUp`; they show in that order. */
export const sectionsOf = kept((): Section[] => [])

export const findSection = (company: Company, id: unknown) =>
  sectionsOf(company).find(section => section.id === Number(id))

/** Id, name, route, and the one company that has it. */
const tabs: [id: number, name: string, route: string, only?: string][] = [
  [1, 'About me', 'aboutMe'],
  [118, 'Salary account', 'aboutMe', 'AMBRA'],
  [2, 'Addresses and contacts', 'co_ordinates'],
  [5, 'Family', 'family'],
  [6, 'Identity proofs', 'id_proofs'],
  [7, 'Skills and qualifications', 'skills_qua'],
  [8, 'Employment history', 'employmentHistory'],
  [9, 'Documents', 'documents'],
  [10, 'Accommodation and rent', 'residential'],
  [11, 'Furniture', 'furniture', 'AMBRA'],
  [12, 'Undertaking', 'undertaking'],
  [13, 'Privacy settings', 'privacy_setting'],
]

export const tabsOf = ({ code }: Company) =>
  tabs
    .filter(([, , , only = code]) => only === code)
    .map(([tabId, tabName, tabCode]) => ({ tabId, tabName, tabCode, role: 'Employee', combinationId: 0 }))

const maker =
  (control: Field['control'], own: Partial<Field> = {}) =>
  (fieldCode: string, fieldName: string, more: Partial<Field> | string = {}): Field => ({
    fieldCode,
    fieldName,
    control,
    viewFlag: true,
    editFlag: true,
    mandatoryFlag: false,
    isDateControl: false,
    isCustomField: false,
    fieldValidation: '',
    ...own,
    ...(typeof more === 'string' ? { fieldValidation: more } : more),
  })

/** Each takes a code, a label, and the field's input rules or whatever else sets it apart. */
export const field = {
  text: maker('txt'),
  date: maker('txt', { isDateControl: true }),
  list: maker('ddl'),
  customList: maker('ddl', { isCustomField: true }),
  tick: maker('chk'),
  document: maker('upld'),
}

export const mandatory = (one: Field): Field => ({ ...one, mandatoryFlag: true })

/** May read the profile and change nothing in it. */
export const isOnlyViewer = ({ code }: Person) => code === 'E1009'

/** Has joined this week, and has filled in nothing yet. */
export const isNewcomer = ({ code }: Person) => code === 'E1010'

const weddings: Record<string, string> = { E1001: '2013-05-12', E1005: '2010-01-24' }

/** The values of the personal details, for those whose family has a spouse and for all others. */
export const marriageOf = ({ code }: Person, status: string): Values =>
  weddings[code] ? { [status]: 'Married', DateofMarriage: weddings[code] } : { [status]: 'Single' }

/** HR has locked one employee's picture. */
export const fieldsFor = ({ fields, code }: Section, person: Person) =>
  code === 'ProfilePicture' && person.code === 'E1004'
    ? fields.map(one => ({ ...one, editFlag: false }))
    : fields
