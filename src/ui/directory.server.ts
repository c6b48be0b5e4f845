/*
 * Asks a server for the employee directory and turns its rows into entries with a joined `name`.
 * Both searches go through `getEmployeeDirectory`: one leaves out the user, the other looks for a
 * single code.
 */
import { isOwnCode } from '#base/identity'
import { joinNames } from '#base/lines'
import { onceALogin } from '#base/once'
import type { Query } from '#server/addresses'
import { map, named, record, reply, rowsWith, text } from '#server/read'
import { microService, orNone } from '#server/servers'

const entry = record({
  code: named(['employeeCode', 'empCode'], text),
  salutation: text,
  firstName: text,
  lastName: text,
  photo: named('employeePhoto', text),
  designation: text,
  department: named('Department', text),
  location: text,
  bloodGroup: text,
  email: text,
  mobileNo: text,
})

const employee = map(entry, found => ({ ...found, name: joinNames(found.firstName, found.lastName) }))
export type DirectoryEntry = ReturnType<typeof employee>

const found = reply(record({ employeeDirectory: rowsWith('code', employee) }))

/**
 * Whatever else the `Query` holds is sent along as filters, spread last into the request.
 */
interface Question extends Query {
  pageSize?: number
  /** Counted from 1. */
  pageIndex?: number
  searchTerm?: string
}

/** One page of the company's employees: all of them, or those whom the text fits. */
export const getEmployeeDirectory = ({
  pageSize = 10,
  pageIndex = 1,
  searchTerm = '',
  ...filters
}: Question) =>
  microService.get(
    'GetEmployeeDirectory_Mservice',
    { transType: 'SearchGetEmployeeDirectory', pageSize, pageIndex, searchTerm, ...filters },
    map(found, ({ data, totalCount }) => ({ data: data.employeeDirectory, totalCount })),
    orNone,
  )

/** For a `PersonSearch` among all but the user. */
export const findColleagues = async (searchTerm: string) =>
  (await getEmployeeDirectory({ searchTerm })).data.filter(({ code }) => !isOwnCode(code))

/**
 * The search may also find entries with other codes, so up to 50 are fetched and the one with the
 * same code is picked, whatever its capitals. The result is undefined where none of them has it.
 */
export const findColleague = onceALogin(async (code: string) => {
  const { data } = await getEmployeeDirectory({ searchTerm: code, pageSize: 50 })
  return data.find(entry => entry.code.toLowerCase() === code.toLowerCase())
})
