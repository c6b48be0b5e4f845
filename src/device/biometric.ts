import { hardware } from './hardware'

export const biometricKind = () => hardware.biometry().catch(() => undefined)

/** Asks for the user's finger or face. `reason` says what for. */
export const checkBiometric = (reason: string) => hardware.authenticate(reason)
