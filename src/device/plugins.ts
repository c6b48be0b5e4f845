import { registerPlugin } from '@capacitor/core'

/** Services of the phone that no public plugin gives; a phone project without one of them refuses its calls. */

export const MockLocation = registerPlugin<{
  /** 500 while an app makes positions up. */
  check(): Promise<{ statusCode: number }>
}>('MockLocation')

export const CertificatePinning = registerPlugin<{
  /** Fails where the host's certificate has another SHA-1 fingerprint. */
  check(options: { host: string; fingerprint: string }): Promise<void>
}>('CertificatePinning')
