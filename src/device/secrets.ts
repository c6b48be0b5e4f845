import { settings } from '#base/settings'
import { answerOf, openStore } from './indexedStore'

/** The keys under which the app remembers credentials. Local storage shows only that there is one. */
type SecretKey =
  'SelvaneKMSSAuthToekn' | 'detval' | 'uude' | 'uudeBU' | 'digi_scanner_details' | (string & {})

// The plugin itself must not be the answer of a promise: it takes `then` for one of its own functions.
const plugin = () => import('@aparajita/capacitor-secure-storage')

/** A browser's key for this app: kept in its database, usable there, but never readable. */
const openKeys = () => openStore('secrets', 'keys', 'readwrite')

let browserKey: Promise<CryptoKey> | undefined

async function findKey(): Promise<CryptoKey> {
  const known = await answerOf<CryptoKey | undefined>((await openKeys()).get('key'))
  if (known) return known
  const made = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, [
    'encrypt',
    'decrypt',
  ])
  await answerOf((await openKeys()).add(made, 'key'))
  return made
}

const getKey = () => {
  browserKey ??= findKey().catch(error => {
    // The next secret tries again.
    browserKey = undefined
    throw error
  })
  return browserKey
}

export const hasSecret = (key: SecretKey) => localStorage.getItem(key) !== null

/** Nothing where there is none, or the keys with which it was written are gone. */
export async function readSecret(key: SecretKey): Promise<string | undefined> {
  const kept = localStorage.getItem(key)
  if (kept === null) return
  try {
    if (settings.isDeviceReady) return (await (await plugin()).SecureStorage.getItem(key)) ?? undefined
    const bytes = Uint8Array.from(atob(kept), char => char.charCodeAt(0))
    const text = await crypto.subtle.decrypt(
      { name: 'AES-GCM', iv: bytes.subarray(0, 12) },
      await getKey(),
      bytes.subarray(12),
    )
    return new TextDecoder().decode(text)
  } catch {
    return undefined
  }
}

async function removeSecret(key: SecretKey) {
  localStorage.removeItem(key)
  if (!settings.isDeviceReady) return
  // What a phone doesn't let go is never read again.
  await plugin()
    .then(({ SecureStorage }) => SecureStorage.removeItem(key))
    .catch(console.warn)
}

/** Without a text the secret is removed. Fails where the device can't keep it. */
export async function writeSecret(key: SecretKey, text: string | undefined) {
  if (text === undefined) return removeSecret(key)
  if (settings.isDeviceReady) {
    await (await plugin()).SecureStorage.setItem(key, text)
    localStorage.setItem(key, 'kept')
    return
  }
  const iv = crypto.getRandomValues(new Uint8Array(12))
  const cipher = await crypto.subtle.encrypt(
    { name: 'AES-GCM', iv },
    await getKey(),
    new TextEncoder().encode(text),
  )
  const bytes = [...iv, ...new Uint8Array(cipher)]
  localStorage.setItem(key, btoa(String.fromCharCode(...bytes)))
}
