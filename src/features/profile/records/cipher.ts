import deployment from '#deployment'
import { decryptText, encryptText } from '#server/crypto'

/** An identity number leaves the phone in no other way. */
export const encipher = (text: string) => text && encryptText(text, deployment.keys.aesKey).input

/** Empty where the text can't be read. */
export function decipher(text: string) {
  try {
    return text && decryptText(text, deployment.keys.aesKey)
  } catch {
    return ''
  }
}
