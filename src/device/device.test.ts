/*
 * Tries the device code in a real browser: secrets in localStorage, tables in IndexedDB, a code
 * read from a drawn picture, the popup that asks for a code, and the file input. The tests that
 * need the app open it first. Where a call waits for the user, the test keeps its promise, plays
 * the user's part, and awaits the promise afterwards.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { findCode } from '#features/account/identity/scanner/detector'
import { isLetGo } from '#frame/focus'
import { showThirdPopup } from '#frame/popups'
import { openApp } from '#tests/openApp'
import { button, sees } from '#tests/taps'
import { browserFiles } from './browserFiles'
import { fakeDevice } from './fake'
import { answerOf, openStore } from './indexedStore'
import { hasSecret, readSecret, writeSecret } from './secrets'

test('keeps a secret encrypted under its key', async () => {
  await openApp()
  // The rupee sign lies outside Latin-1, where btoa alone would throw, so the text has to be
  // turned into bytes first.
  await writeSecret('detval', 'top secret ₹')
  expect(hasSecret('detval')).toBe(true)
  // Decoded before the search, as the base64 of a plain secret wouldn't show the word either.
  expect(atob(localStorage.getItem('detval')!)).not.toContain('secret')
  expect(await readSecret('detval')).toBe('top secret ₹')
  await writeSecret('detval', undefined)
  expect(hasSecret('detval')).toBe(false)
  expect(await readSecret('detval')).toBeUndefined()
})

test('uses a database that a later version of the app has left, also without its table', async () => {
  await new Promise(resolve => {
    indexedDB.deleteDatabase('later')
    // Without an upgrade handler this leaves version 3 with no table in it. Asking for a lower
    // version would fail, and a table can be added only by raising the version.
    const request = indexedDB.open('later', 3)
    // A connection left open would block that upgrade.
    request.onsuccess = () => resolve(request.result.close())
  })
  await answerOf((await openStore('later', 'rows', 'readwrite')).put('kept', 'key'))
  expect(await answerOf((await openStore('later', 'rows', 'readonly')).get('key'))).toBe('kept')
})

test('reads a code from a picture with the wasm of our own build', async () => {
  const { default: encodeQR } = await import('qr')
  const rows = encodeQR('KELVO-42', 'raw', { border: 4 })
  // Eight pixels for each module: 29 rows, border included, would give 232 pixels a side.
  const canvas = new OffscreenCanvas(rows.length * 8, rows.length * 8)
  const pen = canvas.getContext('2d')!
  rows.forEach((row, y) => {
    row.forEach((isDark, x) => {
      pen.fillStyle = isDark ? 'black' : 'white'
      pen.fillRect(x * 8, y * 8, 8, 8)
    })
  })
  expect(await findCode(await createImageBitmap(canvas))).toBe('KELVO-42')
})

test('takes a typed code where there is no camera, and only a code that people can read', async () => {
  await openApp()
  const card = showThirdPopup('scanCode', { title: 'Scan the card' })
  await sees('Scan the card')
  expect(page.getByRole('dialog').getByRole('textbox').elements()).toEqual([])
  await button('Close').click()
  expect(await card).toBeUndefined()
  const scanned = showThirdPopup('scanCode', { title: 'Scan the code', typed: 'Badge number' })
  await page.getByRole('textbox', { name: 'Badge number' }).fill('E1001')
  await page.getByRole('button', { name: 'Use this code' }).click()
  expect(await scanned).toBe('E1001')
  // The fake scanner had nothing to read, so the result came from the typed text.
  expect(fakeDevice.code).toBeUndefined()
})

test('holds on to the box for a file until one is chosen, or none', async () => {
  const box = () => document.querySelector<HTMLInputElement>('input[type=file]')
  await openApp()
  button('Sign in').element().focus()
  const chosen = browserFiles.chooseFiles({ accept: 'image/*' })
  const bill = new DataTransfer()
  bill.items.add(new File(['bill'], 'bill.png', { type: 'image/png' }))
  // A script can't name a path for a file input, but it may assign the list of a DataTransfer.
  box()!.files = bill.files
  box()!.dispatchEvent(new Event('change', { bubbles: true }))
  expect((await chosen).map(({ name }) => name)).toEqual(['bill.png'])
  expect(box()).toBeNull()
  expect(isLetGo()).toBe(false)

  const none = browserFiles.chooseFiles({})
  box()!.dispatchEvent(new Event('cancel'))
  // Leaving the chooser settles the promise with an empty list, so the caller doesn't wait
  // forever.
  expect(await none).toEqual([])
  expect(box()).toBeNull()
})
