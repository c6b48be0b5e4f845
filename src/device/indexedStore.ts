/** Without a version it takes the database as it is, whichever version of the app has left it. */
function connect(database: string, store: string, version?: number) {
  return new Promise<IDBDatabase>((resolve, reject) => {
    const request = indexedDB.open(database, version)
    request.onupgradeneeded = () => request.result.createObjectStore(store)
    request.onerror = () => reject(request.error)
    request.onsuccess = () => resolve(request.result)
  })
}

/** Opens a store of the browser's own database for one piece of work. */
export async function openStore(database: string, store: string, mode: IDBTransactionMode) {
  let connection = await connect(database, store)
  if (!connection.objectStoreNames.contains(store)) {
    connection.close()
    connection = await connect(database, store, connection.version + 1)
  }
  const transaction = connection.transaction(store, mode)
  const close = () => connection.close()
  transaction.addEventListener('complete', close)
  transaction.addEventListener('abort', close)
  return transaction.objectStore(store)
}

export const answerOf = <T>(request: IDBRequest<T>) =>
  new Promise<T>((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })
