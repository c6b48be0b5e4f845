import { cbc } from '@noble/ciphers/aes.js'
import deployment from '#deployment'

/** The key is filled up with zeros to 256 bits, and the vector stands in front of the cipher text. */
function dcryptEmpData(base64: string) {
  const bytes = Uint8Array.from(atob(base64), char => char.charCodeAt(0))
  const key = new TextEncoder().encode(deployment.keys.sundriesEmpDataKey.padEnd(32, '\0'))
  const plain = cbc(key, bytes.slice(0, 16)).decrypt(bytes.slice(16))
  return new TextDecoder('utf-8', { fatal: true }).decode(plain)
}

/** An employee with a readable e-mail address and mobile number. From a failure on, they stay as they came. */
export function deciphered<Row extends { emailId: string; mobileNo: string }>(employee: Row): Row {
  const readable = { ...employee }
  try {
    readable.emailId = dcryptEmpData(employee.emailId) || employee.emailId
    readable.mobileNo = dcryptEmpData(employee.mobileNo) || employee.mobileNo
    return readable
  } catch {
    return readable
  }
}
