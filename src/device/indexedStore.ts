/** Opens a store of the browser's own database for one request. */
export function openStore(database: string, store: string, mode: IDBTransactionMode) {
  return new Promise<IDBObjectStore>((resolve, reject) => {
    const request = indexedDB.open(database, 1)
    request.onupgradeneeded = () => request.result.createObjectStore(store)
    request.onerror = () => reject(request.error)
    request.onsuccess = () => {
      const { result } = request
      const transaction = result.transaction(store, mode)
      const close = () => result.close()
      transaction.oncomplete = close
      transaction.onabort = close
      resolve(transaction.objectStore(store))
    }
  })
}

export const answerOf = <T>(request: IDBRequest<T>) =>
  new Promise<T>((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })
