let server: { time: number; readAt: number; hasZone: boolean } | undefined

/** The server's time, running on from its last reply; the phone's before any reply. */
export const now = () => (server ? server.time + Date.now() - server.readAt : Date.now())

/** The last time that a server told; undefined before any reply. */
export const lastServerTime = () => server?.time

/**
 * Takes a date text of a server: a reply's `Date` header or `currentDateTime`. One without its zone is right only where
 * the phone is in the same: it doesn't overrule another one.
 */
export function setServerTime(value?: string | null) {
  const time = Date.parse(value ?? '')
  if (Number.isNaN(time)) return false
  const hasZone = /:\d\d.*(Z|GMT.*|[+-]\d\d:?\d\d)$/.test(value!)
  if (hasZone || !server?.hasZone) server = { time, readAt: Date.now(), hasZone }
}
