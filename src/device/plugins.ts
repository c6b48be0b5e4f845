import { registerPlugin } from '@capacitor/core'

/** Services of the phone that no public plugin gives; a phone project without one of them refuses its calls. */

export const MockLocation = registerPlugin<{
  /** 500 while an app makes positions up. */
  check(): Promise<{ statusCode: number }>
}>('MockLocation')
