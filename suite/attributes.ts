/*
 * Sorts people into units such as departments, circles and branches. Nothing is stored: an
 * attribute carries a function that derives a person's unit name, and the units are collected from
 * the employees at each call. Lookups, filters and dropdown lists all start from attributesOf, so
 * they agree on which attributes a company has.
 */
import type { Company, Person } from './company'
import { inPart } from './sent'
import type { Answers } from './suite'

interface Attribute {
  /**
   * Also the base of the unit ids, so it must differ between attributes.
   */
  id: number
  code: string
  name: string
  /** The person's unit; nothing where the attribute isn't theirs. */
  of: (person: Person) => string | undefined
}

/**
 * Goes by the last digit: P1001 is odd, P1002 is not. A code that ends in a letter counts as not
 * odd.
 */
const isOdd = ({ code }: Person) => Number(code.at(-1)) % 2 === 1
const isOfficer = ({ designation }: Person) => /Manager|Engineer|Officer|Analyst/.test(designation)
const scaleOf = ({ roles }: Person) => (roles.includes('manager') ? 'Scale IV' : 'Scale I')
/**
 * Splits by the same digit as the Circle attribute, so Fort and Dadar fall in Mumbai, Kothrud and
 * Camp in Pune.
 */
export const branchOf = (person: Person) =>
  isOdd(person) ? (isOfficer(person) ? 'Fort' : 'Dadar') : isOfficer(person) ? 'Kothrud' : 'Camp'

const usual: Attribute[] = [
  { id: 1, code: 'Department', name: 'Department', of: person => person.department },
  { id: 2, code: 'Designation', name: 'Designation', of: person => person.designation },
  { id: 3, code: 'Location', name: 'Location', of: person => person.location },
]

const ofTheBank: Attribute[] = [
  { id: 4, code: 'Circle', name: 'Circle', of: person => (isOdd(person) ? 'Mumbai' : 'Pune') },
  { id: 5, code: 'Branch', name: 'Branch', of: branchOf },
  { id: 6, code: 'OfficerCadre', name: 'Officers', of: one => (isOfficer(one) ? scaleOf(one) : undefined) },
  { id: 7, code: 'ClericalCadre', name: 'Clerks', of: one => (isOfficer(one) ? undefined : 'Grade A') },
]

const attributesOf = ({ code }: Company) => (code === 'AMBRA' ? [...usual, ...ofTheBank] : usual)

export const employeesOf = ({ people }: Company) => people.filter(({ roles }) => !roles.includes('pensioner'))

/**
 * Units are numbered in the order in which employees first show them: the second department found
 * is 101. The ids therefore shift when the order of people changes, and more than 100 units would
 * run into the next attribute's ids.
 */
const unitsOf = (company: Company, { id, of }: Attribute) =>
  [...new Set(employeesOf(company).flatMap(person => of(person) ?? []))].map((name, index) => ({
    id: id * 100 + index,
    name,
  }))

/** The person's unit of the attribute with this code. */
export function unitOf(company: Company, person: Person, code: string) {
  // The result is undefined for a code that the company lacks and for an attribute that doesn't
  // apply to the person.
  const attribute = attributesOf(company).find(one => one.code === code)
  return attribute && unitsOf(company, attribute).find(({ name }) => name === attribute.of(person))
}

/**
 * Empty parts are dropped, so '101,,203' gives 101 and 203, and a missing list gives none. Without
 * types, isInUnits thus has nothing to test and is true.
 */
export const idsIn = (list = '') => list.split(',').filter(Boolean).map(Number)

/** Whether the person is, for each of the types, in one of the units; both are lists with commas. */
export const isInUnits = (company: Company, person: Person, typeIds?: string, unitIds?: string) =>
  attributesOf(company)
    .filter(({ id }) => idsIn(typeIds).includes(id))
    .every(({ code }) => idsIn(unitIds).includes(unitOf(company, person, code)?.id ?? 0))

export const attributeTypesOf = (company: Company) =>
  attributesOf(company).map(({ id, code, name }) => ({
    attributeTypeId: id,
    attributeTypeCode: code,
    attributeTypeDescription: name,
  }))

export const unitsOfType = (company: Company, typeId: unknown) =>
  attributesOf(company)
    .filter(({ id }) => id === Number(typeId))
    .flatMap(attribute => unitsOf(company, attribute))
    .map(({ id, name }) => ({ attributeTypeUnitID: id, attributeTypeUnitDescription: name }))

export const microService: Answers['microService'] = {
  // A missing attId or 0 asks for the attributes themselves, another number for the units of that
  // attribute.
  attributLoadMore: ({ company, query }) =>
    inPart(Number(query.attId) ? unitsOfType(company, query.attId) : attributeTypesOf(company)),
}
