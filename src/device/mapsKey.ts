import deployment from '#deployment'
import { decryptData } from '#server/crypto'

declare global {
  interface Session {
    /** The key of the maps service. */
    gKey: string
  }
}

import { session } from '#base/vars'

/** Takes the maps key out of the company's configuration: cipher text, "~$~", key; the second field of it. */
export function setAppKeys(tagCode?: string) {
  const parts = tagCode?.split('~$~') ?? []
  if (parts.length !== 2) return false
  try {
    const key = (decryptData(parts[0], parts[1]) || '').split('~')[1]
    if (!key) return
    session.gKey = deployment.keys.maps ?? key
    localStorage.setItem('gKey', btoa(session.gKey))
  } catch {
    // Encrypted for another day or with another key: the app goes on without maps.
  }
}

export function getAppKeys(): string | undefined {
  try {
    return session.gKey ?? (atob(localStorage.getItem('gKey') ?? '') || undefined)
  } catch {
    return undefined
  }
}
