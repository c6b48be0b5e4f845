import { sendGoogleAnalytics } from '#session/analytics'
import { hardware } from './hardware'

export const biometricKind = () => hardware.biometry().catch(() => undefined)

/** Asks for the user's finger or face. `reason` says what for. */
export async function checkBiometric(reason: string) {
  const isRecognised = await hardware.authenticate(reason)
  if (isRecognised) sendGoogleAnalytics('Fingerprint', 'Fingerprint scan success', 'Fingerprint scan success')
  return isRecognised
}
