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
