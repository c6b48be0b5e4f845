import { cbc } from '@noble/ciphers/aes.js'
import { now } from '#base/clock'
import { settings } from '#base/settings'
import deployment from '#deployment'

const utf8 = (text: string) => new TextEncoder().encode(text)
const toBase64 = (bytes: Uint8Array) => btoa(Array.from(bytes, byte => String.fromCharCode(byte)).join(''))
const fromBase64 = (text: string) => Uint8Array.from(atob(text), char => char.charCodeAt(0))

/** A new random key of 16 letters and digits, so 128 bits. */
function makeid() {
  const letters = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_'
  return Array.from(crypto.getRandomValues(new Uint8Array(16)), byte => letters[byte & 63]).join('')
}

/** Both sides make the initialisation vector from the server's UTC date, DD/MM/YYYY, and a constant. */
export const getIVKey = (date: number | Date = now()) =>
  new Date(date).toISOString().slice(0, 10).split('-').reverse().join('/') + deployment.keys.iv

const encrypt = (text: string, key: string, iv: string) =>
  toBase64(cbc(utf8(key), utf8(iv)).encrypt(utf8(text)))

/** Throws where the key or the date is not the one that the text was encrypted with. */
export const decryptText = (text: string, key: string, iv = getIVKey()) =>
  new TextDecoder('utf-8', { fatal: true }).decode(cbc(utf8(key), utf8(iv)).decrypt(fromBase64(text)))

export const encryptText = (text: string, key = makeid(), iv = getIVKey()) => ({
  input: encrypt(text, key, iv),
  syncVal: key,
})

/** A blank text gives an empty record, so that the fields made from it are left out. */
export function encryptPassword(text: string): { password?: string; syncValue?: string } {
  if (!text.trim()) return {}
  const { input, syncVal } = encryptText(text)
  return { password: input, syncValue: syncVal }
}

/** The date of what the servers encrypt: theirs, or the phone's own day where `repliesByLocalDate` says so. */
const replyIV = () => {
  const offset = settings.repliesByLocalDate ? new Date(now()).getTimezoneOffset() * 60_000 : 0
  return getIVKey(now() - offset)
}

/** Reads what a server encrypted; false where there is nothing. */
export const decryptData = (text?: string, key?: string, iv = replyIV()) =>
  !!text && !!key && decryptText(text, key, iv)
