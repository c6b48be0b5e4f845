import { dictionary, type Fields, named, record, text } from '#server/read'

/** "circleName" reads as "Circle name", and "chargE_DESCRIPTION" as "Charge description". */
function labelOf(name: string) {
  const parted = name.includes('_') ? name : name.replace(/([a-z\d])(?=[A-Z])/g, '$1_')
  const words = parted.replaceAll('_', ' ').trim().toLowerCase()
  return words.charAt(0).toUpperCase() + words.slice(1)
}

/**
 * A record of which every field is shown, whatever the server calls it: those that aren't named here stand in `others`,
 * each under a label made of its name.
 */
export function shownRecord<F extends Fields>(fields: F) {
  const names = Object.entries(fields).flatMap(([name, field]) => field.names ?? [name])
  const known = new Set(names.map(name => name.toLowerCase()))
  const [read, readAll] = [record(fields), dictionary(text)]
  return (value: unknown) => {
    const others = Object.entries(readAll(value)).filter(([name]) => !known.has(name.toLowerCase()))
    return {
      ...read(value),
      others: Object.fromEntries(others.map(([name, one]): [string, string] => [labelOf(name), one])),
    }
  }
}

/** Names a person, in any of the ways of these records. */
export const person = {
  fullName: named(['fullName', 'name', 'empName', 'employeeName'], text),
  employeeCode: named(['employeeCode', 'pfIndex', 'empCode', 'empId'], text),
  designation: text,
  photo: text,
}

type Named = Record<'fullName' | 'employeeCode' | 'photo', string>

/** The details of a case may leave out what its row in the list says of the person. */
export const knownFrom = <P extends Named>(row: Named, details: P): P => ({
  ...details,
  fullName: details.fullName || row.fullName,
  employeeCode: details.employeeCode || row.employeeCode,
  photo: details.photo || row.photo,
})
