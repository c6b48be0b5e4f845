/*
 * Follows a file from the server of the test suite to the phone or the browser: its download,
 * saving, opening, sharing and deletion. The suite holds the stored file, can delay or refuse a
 * request for it, and lists what it was asked; the fake device keeps what was saved. Failures of
 * downloadFileInStorage come back as a result that names the failed step, while saveAndOpen tells
 * them in an alert and settles once that is closed. The last tests use the browser's own functions
 * with window.open or the anchor's click watched.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { settings } from '#base/settings'
import { user } from '#base/user'
import { isUnreached } from '#server/errors'
import { logoutApp } from '#session/logout'
import { addressOf, keepFile } from '#suite/files'
import { openApp } from '#tests/openApp'
import { browserFiles } from './browserFiles'
import { openWindow } from './browserWindow'
import { fakeDevice } from './fake'
import { downloadFileInStorage, readDocument, saveAndOpen } from './files'
import { hardware } from './hardware'

/**
 * Signs in and stores three million zero bytes, enough for progress to come in several parts. The
 * address and the key are both built from the name that keepFile returns; the key is what the
 * suite's trouble, hold and asked take.
 */
async function withStoredFile() {
  const { suite, online } = await openApp({ as: 'E1001' })
  const name = keepFile(suite, new File([new Uint8Array(3_000_000)], 'Trip.pdf'))
  return { suite, online, key: `stored/${name}`, download: { name, address: addressOf(name) } }
}

test('a download carries the token only where asked, and a new one after a 401', async () => {
  const { suite, key, download } = await withStoredFile()
  await downloadFileInStorage(download)
  // The token may come some time after the sign-in. Without this wait the former token could be
  // empty, and the comparison below would prove little.
  await expect.poll(() => user!.mServiceJWT).toBeTruthy()
  suite.trouble(key, { status: 401 })
  const former = user!.mServiceJWT
  expect(await downloadFileInStorage({ ...download, hasToken: true })).toMatchObject({ code: 1 })
  expect(user!.mServiceJWT).not.toBe(former)
  // Three requests: the plain download without a token, the one that met the 401, and its
  // repetition with the renewed token.
  expect(suite.asked(key).map(({ headers }) => headers.get('Authorization'))).toEqual([
    null,
    `Bearer ${former}`,
    `Bearer ${user!.mServiceJWT}`,
  ])
})

test('a download goes to no server of the suite with a wrong certificate, and says so', async () => {
  const { suite, key, download } = await withStoredFile()
  fakeDevice.become('android')
  fakeDevice.isCertificateRight = false
  settings.sslPinning = true
  // This setting isn't among those that the fake device resets, so it is put back here, also when
  // the test fails.
  onTestFinished(() => {
    settings.sslPinning = false
  })
  const saving = saveAndOpen({ ...download, hasToken: true })
  const message = page.getByRole('alertdialog', { name: 'File download error' })
  await expect.element(message.getByText(/This connection is not secure/)).toBeVisible()
  await message.getByRole('button').click()
  expect(await saving).toBeUndefined()
  // The certificate is judged before the request is sent, so the token doesn't leave the phone.
  expect(suite.asked(key)).toEqual([])
})

test('a download tells how far it is', async () => {
  const { download } = await withStoredFile()
  const parts: number[] = []
  await downloadFileInStorage({ ...download, onProgress: part => parts.push(part) })
  expect(parts.length).toBeGreaterThan(1)
  // The sorted copy equals the list only if no part is smaller than the one before it; equal
  // neighbours pass.
  expect(parts).toEqual(parts.toSorted((a, b) => a - b))
  expect(parts.at(-1)).toBe(1)
  expect(fakeDevice.saved[0]!.file.size).toBe(3_000_000)
})

test('a failed transfer is told from a failed save, and in the words of the caller', async () => {
  const { download } = await withStoredFile()
  const missing = { name: 'x.pdf', address: addressOf('never stored.pdf') }
  expect(await downloadFileInStorage(missing)).toMatchObject({ code: 0, failed: 'transfer' })
  // Replaces the function on the shared hardware object, which stays so until the fake device is
  // reset.
  hardware.saveFile = () => Promise.reject(new Error('The disk is full'))
  expect(await downloadFileInStorage(download)).toMatchObject({ code: 0, failed: 'save' })
  // The caller's text becomes the name of the alert, in place of the usual title.
  const saving = saveAndOpen({ ...missing, failureText: 'No slip' })
  await page.getByRole('alertdialog', { name: 'No slip' }).getByRole('button').click()
  expect(await saving).toBeUndefined()
})

test('a page or nothing that comes in place of a document is neither saved nor shown', async () => {
  const { suite } = await openApp({ as: 'E1001' })
  // Hides the imported page within this test. The byte order mark and the line break stand before
  // the doctype, so a check of the very first characters would miss it.
  const page = '\ufeff\n<!DOCTYPE html><html><body>Blocked by the web filter</body></html>'
  const addressFor = (name: string, text = page) => addressOf(keepFile(suite, new File([text], name)))
  const address = addressFor('Form 16.pdf')
  for (const one of [address, addressFor('Form 16.pdf', '')])
    expect(await downloadFileInStorage({ name: 'Form 16.pdf', address: one })).toMatchObject({
      failed: 'transfer',
    })
  await expect(readDocument(address, new AbortController().signal)).rejects.toThrow()
  expect(fakeDevice.saved).toEqual([])
  // The same page is accepted under the name of a spreadsheet, as HTML tables are often served as
  // .xls.
  const table = { name: 'Team.xls', address: addressFor('Team.xls') }
  expect(await downloadFileInStorage(table)).toMatchObject({ code: 1 })
})

test('a download without a network says so, and one that stands still ends', async () => {
  const { suite, online, key, download } = await withStoredFile()
  online(false)
  const saving = saveAndOpen(download)
  await expect.element(page.getByText(/Check your network connection/)).toBeVisible()
  await page.getByRole('alertdialog').getByRole('button').click()
  expect(await saving).toBeUndefined()
  online(true)

  // Faked only now, since the taps above need real time. Other clocks and the requests themselves
  // go on as usual.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  suite.hold(key)
  const stalled = downloadFileInStorage(download)
  // One second past a minute, so a time limit of 60 seconds has run out. The async form also lets
  // promises settle between timers.
  await vi.advanceTimersByTimeAsync(61_000)
  expect(await stalled).toMatchObject({ code: 0, failed: 'transfer' })

  suite.hold(key)
  // Turns the rejection into the answer of isUnreached. A document that did arrive would not equal
  // true, so the check below covers both the failure and its kind.
  const shown = readDocument(download.address, new AbortController().signal).catch(isUnreached)
  await vi.advanceTimersByTimeAsync(61_000)
  expect(await shown).toBe(true)
})

test('a download ends with the login', async () => {
  const { suite, key, download } = await withStoredFile()
  suite.hold(key)
  // The handler is attached at once, as the rejection comes during the log-out, before the await.
  const saving = saveAndOpen(download).catch(error => error.name)
  // The log-out has to meet a transfer that is under way, not one that hasn't started.
  await expect.poll(() => suite.asked(key)).toHaveLength(1)
  logoutApp()
  expect(await saving).toBe('AbortError')
  expect(fakeDevice.saved).toEqual([])
})

test('a browser that cannot share downloads the file; a deleted one is gone', async () => {
  const click = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(() => {})
  onTestFinished(() => click.mockRestore())
  const path = await browserFiles.saveFile(new Blob(['%PDF']), 'Form 16.pdf')
  await browserFiles.shareFile(path, 'Form 16.pdf')
  // Looks at the anchor of the second click that was recorded; the contexts count from 0.
  expect(click.mock.contexts[1]).toMatchObject({ href: path, download: 'Form 16.pdf' })
  await browserFiles.deleteFile(path)
  await expect(fetch(path)).rejects.toThrow()
})

test('a file that a browser shows is gone after the log-out', async () => {
  await openApp({ as: 'E1001' })
  // Watched but not replaced: a real window opens, and its handle is read from the recorded
  // result.
  const opening = vi.spyOn(window, 'open')
  onTestFinished(() => opening.mockRestore())
  const path = await browserFiles.saveFile(new Blob(['Net pay']), 'Payslip.txt')
  await browserFiles.openFile(path)
  const shown = opening.mock.results[0]!.value as Window
  // Makes sure that the window was open, or the check after the log-out would pass without proof.
  expect(shown.closed).toBe(false)
  logoutApp()
  await expect.poll(() => shown.closed).toBe(true)
  await expect(fetch(path)).rejects.toThrow()
})

test('a browser that opens no window so late after a tap gets another one', async () => {
  await openApp()
  const opened = { closed: true, location: '' }
  const opening = vi.spyOn(window, 'open').mockReturnValueOnce(null)
  opening.mockReturnValueOnce(opened as unknown as Window)
  onTestFinished(() => opening.mockRestore())
  const shown = openWindow('https://wallet.example/', {})
  await page.getByRole('button', { name: 'Open' }).click()
  await shown
  // The address reaches the window by assignment to its location, which a plain object can record.
  expect(opened.location).toBe('https://wallet.example/')
})
