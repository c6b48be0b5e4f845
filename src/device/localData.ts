import { getCompanyCode, getEmployeeCode } from '#session/identity'
import { answerOf, openStore } from './indexedStore'

const open = (mode: IDBTransactionMode) => openStore('backup25012016.db', 'rows', mode)

/** Rows that stay on this device across logins, each under a key of its own. */
export const localTable = <Row>(name: string) => ({
  get: async (key: string) => answerOf<Row | undefined>((await open('readonly')).get([name, key])),
  /** In the order of their keys. */
  all: async () => answerOf<Row[]>((await open('readonly')).getAll(IDBKeyRange.bound([name], [name, []]))),
  put: async (key: string, row: Row) =>
    void (await answerOf((await open('readwrite')).put(row, [name, key]))),
  remove: async (key: string) => answerOf((await open('readwrite')).delete([name, key])),
})

interface Kept {
  CompanyCode: string
  EmployeeCode: string
  /** A JSON text. */
  content: string
  CreatedDate: string
  UpdatedDate: string
}

/** One text for each employee who uses this device. */
function cacheOf(name: string) {
  const table = localTable<Kept>(name)
  const who = () => ({ CompanyCode: getCompanyCode(), EmployeeCode: getEmployeeCode() })
  const keyOf = ({ CompanyCode, EmployeeCode }: ReturnType<typeof who>) =>
    `${CompanyCode}_${EmployeeCode}`.toLowerCase()
  return {
    /** What was kept for the employee who is logged in. */
    read: async <T>(): Promise<T | undefined> => {
      const kept = await table.get(keyOf(who()))
      return kept && JSON.parse(kept.content)
    },
    async write(value: unknown) {
      const UpdatedDate = new Date().toISOString()
      const owner = who()
      const before = await table.get(keyOf(owner))
      await table.put(keyOf(owner), {
        ...owner,
        content: JSON.stringify(value),
        CreatedDate: before?.CreatedDate ?? UpdatedDate,
        UpdatedDate,
      })
    },
  }
}

export const profileCache = cacheOf('UserProfiles')
export const dashboardCache = cacheOf('UserDashboard')
