/** What local storage remembers across runs, under the names that earlier versions of the app wrote. */
interface Remembered {
  SelvaneRememberCompanyCode: string
  SelvaneRememberEmployeeCode: string
  SelvaneRememberBLCompanyCode: string
}

const encode = (text: string) => btoa(String.fromCharCode(...new TextEncoder().encode(text)))

function decode(text: string) {
  try {
    return new TextDecoder().decode(Uint8Array.from(atob(text), char => char.charCodeAt(0)))
  } catch {
    return ''
  }
}

/** Remembered codes are kept in Base64. */
export const remember = (key: keyof Remembered, text: string) =>
  text ? localStorage.setItem(key, encode(text)) : localStorage.removeItem(key)

export function remembered(key: keyof Remembered) {
  const kept = localStorage.getItem(key)
  return kept ? decode(kept) : ''
}

/** Nothing where nothing is kept. `read` makes what is wanted of whatever another version of the app may have left there. */
export function readStored<T>(key: string, read: (kept: unknown) => T): T | undefined {
  let kept: unknown
  try {
    kept = JSON.parse(localStorage.getItem(key) ?? 'null')
  } catch {
    return
  }
  return kept === null ? undefined : read(kept)
}

export const writeStored = (key: string, value: unknown) =>
  value === undefined ? localStorage.removeItem(key) : localStorage.setItem(key, JSON.stringify(value))
