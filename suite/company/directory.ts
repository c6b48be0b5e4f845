import { employeesOf } from '#suite/attributes'
import { nameOf, type Person } from '#suite/company'
import { type Answers, good, refuse } from '#suite/suite'

const entryOf = (person: Person) => ({
  empCode: person.code,
  // The newest record is not complete yet.
  ...(person.code === 'E1010'
    ? { salutation: null, employeeCode: null, employeePhoto: null }
    : { salutation: person.salutation, employeeCode: person.code, employeePhoto: person.photo || 'NA.jpg' }),
  firstName: person.firstName,
  lastName: person.lastName,
  designation: person.designation,
  Department: person.department,
})

export const microService: Answers['microService'] = {
  GetEmployeeDirectory_Mservice({ company, query }) {
    const wanted = (query.searchTerm ?? '').trim().toLowerCase()
    const found = employeesOf(company)
      .filter(person => `${nameOf(person)} ${person.code}`.toLowerCase().includes(wanted))
      .sort((one, other) => nameOf(one).localeCompare(nameOf(other)))
    const size = Number(query.pageSize)
    const start = (Number(query.pageIndex) - 1) * size
    const page = found.slice(start, start + size)
    if (!page.length) refuse('No record found')
    return good({ employeeDirectory: page.map(entryOf) }, { totalCount: found.length })
  },
}
