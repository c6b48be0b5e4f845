/*
 * Holds encryption, the key of the day, signatures and the stored maps key against fixed results.
 * The phone's clock is set two months ahead of the server's, so a result that goes by the wrong
 * one fails. Afterwards the real clock has to return first, as the server's time is then set from
 * it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { lastServerTime, now, setServerTime } from '#base/clock'
import { session } from '#base/vars'
import { getAppKeys, setAppKeys } from '#device/mapsKey'
import { decryptData, decryptText, encryptPassword, encryptText, getIVKey } from './crypto'
import { signature } from './signature'

// Made with openssl, for the day 5 January 2027.
const key = 'abcdefghijklmnop'
/**
 * The second text has 35 characters but 39 bytes in UTF-8, so with padding it takes three blocks
 * of 16.
 */
const vectors = [
  ['1234', 'j+wJNLWbcvUWNByXJAL05A=='],
  ['Pässwörd ₹ with more than one block', '9WX1K04FaHfdkltswmQ/SBZOogpfgFXvT/K+Pl99N74hq9XzmcwYSJuNHeZkj5pW'],
] as const

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-03-09T12:00:00Z') })
  setServerTime('Tue, 05 Jan 2027 23:59:30 GMT')
})

afterEach(() => {
  vi.useRealTimers()
  setServerTime(new Date().toUTCString())
})

test.each(vectors)('encrypts %j as the servers read it', (text, cipher) => {
  expect(encryptText(text, key)).toEqual({ input: cipher, syncVal: key })
  expect(decryptText(cipher, key)).toBe(text)
})

test('draws a new key of 16 bytes for each value, and leaves blank ones out', () => {
  const [first, second] = [encryptPassword('demo'), encryptPassword('demo')]
  expect(first.syncValue).toMatch(/^[\w-]{16}$/)
  expect(first.syncValue).not.toBe(second.syncValue)
  expect(first.password).not.toBe(second.password)
  expect(decryptData(first.password, first.syncValue)).toBe('demo')
  expect(encryptPassword(' \n ')).toEqual({})
  expect(decryptData('', key)).toBe(false)
})

test('goes by the date of the server, which runs on over midnight, whatever the phone says', () => {
  expect(getIVKey()).toBe('05/01/2027demo$1')
  // One step of 31 seconds already leads from 23:59:30 to 00:00:01 of the next day.
  vi.advanceTimersByTime(31_000)
  vi.setSystemTime(Date.now() + 31_000)
  expect(getIVKey()).toBe('06/01/2027demo$1')
  expect(lastServerTime()).toBe(Date.parse('2027-01-05T23:59:30Z'))
  // Two o'clock at +05:30 is 20:30 UTC of the day before, hence the 4th.
  expect(getIVKey(new Date('2027-01-05T02:00:00+05:30'))).toBe('04/01/2027demo$1')
  const before = now()
  expect(setServerTime('')).toBe(false)
  expect(setServerTime('soon')).toBe(false)
  expect(now()).toBe(before)
})

test('signs the UTF-8 bytes of a body', () => {
  expect(signature('abc')).toBe('66b743a3648df9f554bd5573505f61fa66c46d900f796bdff350219c90328049')
  // Here é takes two bytes and ₹ three, so signing character codes instead would give another
  // result.
  expect(signature('{"a":"é₹"}')).toBe('7d7d3790cbb5ecb39779b4c5227a7ac2f242322e246fa096493835365f9591a8')
})

test('takes the maps key out of the company configuration', () => {
  expect(setAppKeys(' ')).toBe(false)
  setAppKeys('abc')
  expect(getAppKeys()).toBeUndefined()
  setAppKeys(`xD0KHMHb1yI+bc0Dd+5alg==~$~${key}`)
  expect(getAppKeys()).toBe('maps-key-1')
  // Without the session's copy the key must come from storage, which is emptied below for later
  // tests.
  session.gKey = undefined
  expect(getAppKeys()).toBe('maps-key-1')
  localStorage.removeItem('gKey')
})
