import { readStored, writeStored } from '#base/store'
import { record, text } from '#server/read'
import { hardware } from './hardware'

/** The phone guards the token under this key; local storage says under the same one whose it is. */
const key = 'bfToken'

const ownerRecord = record({ company: text, employee: text })

export const biometricKind = () => hardware.biometry().catch(() => undefined)

/** The employee of this company whom a finger or face signs in here, in lower case. */
export function biometricOwner(company: string) {
  const owner = readStored(key, ownerRecord)
  return owner?.company === company.toUpperCase() ? owner.employee : undefined
}

export async function keepBiometricToken(company: string, employee: string, token: string) {
  await hardware.guardSecret(key, token)
  writeStored(key, { company: company.toUpperCase(), employee: employee.toLowerCase() })
}

/** Asks for the user's finger or face. `reason` says what for. */
export const releaseBiometricToken = (reason: string) => hardware.releaseSecret(key, reason)

export async function forgetBiometricToken() {
  writeStored(key, undefined)
  await hardware.dropSecret(key).catch(() => {})
}
