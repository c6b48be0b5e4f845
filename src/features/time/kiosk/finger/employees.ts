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

/** The company's staff; the kept list where the server can't be reached. */
export async function getEmployeeListNew(): Promise<KioskEmployee[]> {
  const company = getCompanyCode()
  try {
    const employees = await getKioskEmployees()
    writeSecret(key, JSON.stringify({ company, employees } satisfies Kept)).catch(() => {})
    return employees
  } catch (error) {
    if (!(error instanceof RequestError) || isRefusal(error)) throw error
    const kept: Kept | null = JSON.parse((await readSecret(key)) ?? 'null')
    if (kept?.company !== company) throw error
    return kept.employees
  }
}
