import { answerOf, openStore } from './indexedStore'

const open = (mode: IDBTransactionMode) => openStore('backup25012016.db', 'rows', mode)

/** Settles once what was written lies on the disk, which may be full. */
const untilStored = ({ transaction }: IDBObjectStore) =>
  new Promise<void>((resolve, reject) => {
    transaction.addEventListener('complete', () => resolve())
    transaction.addEventListener('abort', () => reject(transaction.error))
  })

/** Rows that stay on this device across logins, each under a key of its own. */
export function localTable<Row>(name: string) {
  const from = (key: string, last?: string) => IDBKeyRange.bound([name, key], [name, last ?? []])
  return {
    get: async (key: string) => answerOf<Row | undefined>((await open('readonly')).get([name, key])),
    /** In the order of their keys; from one of them on, or up to one, where they are given. */
    all: async (first = '', last?: string) =>
      answerOf<Row[]>((await open('readonly')).getAll(from(first, last))),
    /** The row with the last key. */
    last: async () => {
      const cursor = await answerOf((await open('readonly')).openCursor(from(''), 'prev'))
      return cursor?.value as Row | undefined
    },
    async put(key: string, row: Row) {
      const rows = await open('readwrite')
      rows.put(row, [name, key])
      await untilStored(rows)
    },
    remove: async (key: string) => answerOf((await open('readwrite')).delete([name, key])),
  }
}
