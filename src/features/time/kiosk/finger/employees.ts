import { getCompanyCode } from '#base/identity'
import { readSecret, writeSecret } from '#device/secrets'
import { isRefusal, RequestError } from '#server/errors'
import { json, list, record, text } from '#server/read'
import { getKioskEmployees, type KioskEmployee, kioskEmployee } from './finger.server'

/** As it was read last, with its company: fingerprints are kept encrypted only. */
const key = 'EmployeeList'

const keptStaff = json(record({ company: text, employees: list(kioskEmployee) }))

/** Keeps the staff for when the server can't be reached. */
export const keepEmployees = (employees: KioskEmployee[], company = getCompanyCode()) =>
  writeSecret(key, JSON.stringify({ company, employees })).catch(() => {})

/** The company's staff; the kept list where the server can't be reached. */
export async function getEmployeeListNew(): Promise<KioskEmployee[]> {
  const company = getCompanyCode()
  const kept = keptStaff(await readSecret(key))
  const known = kept.company === company ? kept.employees : undefined
  try {
    const employees = await getKioskEmployees(!!known?.length)
    keepEmployees(employees, company)
    return employees
  } catch (error) {
    if (!(error instanceof RequestError) || isRefusal(error) || !known) throw error
    return known
  }
}
