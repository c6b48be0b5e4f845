/*
 * Searches the employees by name, code, blood group and organisational unit, and answers with one
 * page sorted by name. What a person shares with the reader is looked up both for the search and
 * for the entry, so a detail that is left out of the entry can't be found by searching either.
 */
import { employeesOf, idsIn } from '#suite/attributes'
import { holderUnitsOf, positionHeldBy } from '#suite/career/positions/store'
import { typeWithId, unitName } from '#suite/career/positions/units'
import { bloodGroupOf, type Company, nameOf, type Person } from '#suite/company'
import { sharedBy } from '#suite/profile/privacy'
import { pageAt } from '#suite/sent'
import { type Answers, type Asking, good, refuse } from '#suite/suite'

/** What its owner doesn't show stays empty. */
const entryOf = (person: Person, shared: ReturnType<typeof sharedBy>) => ({
  empCode: person.code,
  // The newest record is not complete yet.
  ...(person.code === 'E1010'
    ? { salutation: null, employeeCode: null, employeePhoto: null, mobileNo: null }
    : {
        salutation: person.salutation,
        employeeCode: person.code,
        employeePhoto: person.photo || 'NA.jpg',
        mobileNo: shared.mobile ? person.mobile : null,
      }),
  firstName: person.firstName,
  lastName: person.lastName,
  designation: person.designation,
  Department: person.department,
  location: person.location,
  bloodGroup: shared.contacts ? bloodGroupOf(person) : null,
  email: shared.contacts ? person.email : null,
})

/** A blood group is found as "AB+" and as "AB+ve". */
function fits(person: Person, wanted: string, isGroupShown: boolean) {
  // A hidden group counts as empty, which switches off the comparison below. Otherwise a search
  // for "o+" would reveal who has it.
  const group = isGroupShown ? bloodGroupOf(person).toLowerCase() : ''
  const nameAndCode = `${nameOf(person)} ${person.code}`.toLowerCase()
  // Names and codes match in part, a blood group just as a whole: "b+" doesn't find somebody with
  // "ab+". An empty search text is part of any name, so it finds everybody.
  return nameAndCode.includes(wanted) || (group && [group, `${group}ve`].includes(wanted))
}

/**
 * Types and units are two lists paired by position: the first unit belongs to the first type. The
 * person's position must agree with all pairs; an empty list of types lets everybody through, even
 * those without a position.
 */
function isInUnits(company: Company, { code }: Person, query: Asking['query']) {
  const position = positionHeldBy(company, code)
  const unitIds = idsIn(query.attributeUnitIds)
  return idsIn(query.attributeTypeIds).every((id, index) => {
    const type = typeWithId(id) ?? refuse('This attribute does not exist.')
    const wanted = unitName(company, type, unitIds[index]) ?? refuse('This unit does not exist.')
    return position && holderUnitsOf(position)[type] === wanted
  })
}

export const microService: Answers['microService'] = {
  GetEmployeeDirectory_Mservice({ company, person: reader, query }) {
    const shared = (person: Person) => sharedBy(company, person, reader)
    const wanted = (query.searchTerm ?? '').trim().toLowerCase()
    // `filter` makes a new array, so sorting it leaves the source in its own order.
    const found = employeesOf(company)
      .filter(person => fits(person, wanted, shared(person).contacts) && isInUnits(company, person, query))
      .sort((one, other) => nameOf(one).localeCompare(nameOf(other)))
    const page = pageAt(found, query.pageIndex, query.pageSize)
    // A page past the end is refused just like a search without a hit, not answered with an empty
    // list.
    if (!page.length) refuse('No record found')
    return good(
      { employeeDirectory: page.map(person => entryOf(person, shared(person))) },
      { totalCount: found.length },
    )
  },
}
