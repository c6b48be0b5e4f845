import { getCompanyCode } from '#base/identity'
import { readSecret, writeSecret } from '#device/secrets'
import { isRefusal, RequestError } from '#server/errors'
import { getKioskEmployees, type KioskEmployee } from './finger.server'

/** As it was read last, with its company: fingerprints are kept encrypted only. */
const key = 'EmployeeList'

interface Kept {
  company: string
  employees: KioskEmployee[]
}

/** Keeps the staff for when the server can't be reached. */
export const keepEmployees = (employees: KioskEmployee[], company = getCompanyCode()) =>
  writeSecret(key, JSON.stringify({ company, employees } satisfies Kept)).catch(() => {})

/** The company's staff; the kept list where the server can't be reached. */
export async function getEmployeeListNew(): Promise<KioskEmployee[]> {
  const company = getCompanyCode()
  const kept: Kept | null = JSON.parse((await readSecret(key).catch(() => null)) ?? 'null')
  const known = kept?.company === company ? kept.employees : undefined
  try {
    const employees = await getKioskEmployees(!!known?.length)
    keepEmployees(employees, company)
    return employees
  } catch (error) {
    if (!(error instanceof RequestError) || isRefusal(error) || !known) throw error
    return known
  }
}
