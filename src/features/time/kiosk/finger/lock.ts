import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'
import { header } from '#frame/header'

const digest = (pin: string) => bytesToHex(sha256(utf8ToBytes(pin)))

export const hasPin = () => !!localStorage.getItem('QPinVal')

export const setPin = (pin: string) => localStorage.setItem('QPinVal', digest(pin))

/** Earlier versions kept the digits themselves. */
export function isRightPin(pin: string) {
  const kept = localStorage.getItem('QPinVal')
  if (!pin || (kept !== pin && kept !== digest(pin))) return false
  setPin(pin)
  return true
}

export function setLock(isLocked: boolean) {
  localStorage.setItem('QPinLock', String(isLocked))
  header.set({ isShown: !isLocked })
}

/** False also where the lock was never used. */
export const isUnlocked = () => localStorage.getItem('QPinLock') === 'false'
