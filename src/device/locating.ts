/** Why there is no position. */
export type LocationTrouble = 'denied' | 'off' | 'mock' | 'timeout'

export class LocationError extends Error {
  override name = 'LocationError'
  reason: LocationTrouble

  constructor(reason: LocationTrouble) {
    super(`No position: ${reason}`)
    this.reason = reason
  }
}

/**
 * An age of 0 asks for a fresh reading; one attempt may use up the whole limit of `getPosition`.
 */
export const locationOptions = { enableHighAccuracy: true, timeout: 25_000, maximumAge: 0 }
