import { sessionSignal } from '#base/scope'
import { hardware, type PageEvents } from './hardware'

/**
 * Opens an address over the app and tells of what happens there. It closes with the login, as it may show what is the
 * user's alone.
 */
export async function openInApp(address: string, options: PageEvents = {}) {
  const login = sessionSignal()
  const left = new AbortController()
  const onExit = () => {
    left.abort()
    options.onExit?.()
  }
  const page = await hardware.openPage(new URL(address, location.href).href, { ...options, onExit })
  if (login.aborted) page.close()
  else login.addEventListener('abort', page.close, { signal: left.signal })
}

/** Opens an address in the phone's own browser. */
export const openOutside = (address: string) => hardware.openOutside(address)
