/*
 * Covers the documents page from the list's raw fields to the file that the phone opens. A table
 * checks fileRows alone, and the other tests press the page's buttons and compare the suite's
 * requests with what the fake device saved and opened. Several move the suite's clock, because
 * addresses expire.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { openApp } from '#tests/openApp'
import { button, told } from '#tests/taps'
import type { KeptDocument } from './documents.server'
import { fileRows } from './fileRows'

/**
 * Gives undefined while nothing has been saved, so a poll on it goes on until the first file is
 * there.
 */
const lastSaved = () => fakeDevice.saved.at(-1)?.file.text()

// Each case is laid over a document that may be taken and has the address '/a'. One name keeps
// that address, two names get none, and the empty part after a trailing comma gives no row.
test.each([
  [{ fileName: 'a.pdf' }, [{ name: 'a.pdf', address: '/a' }]],
  [{ fileName: 'b.pdf, a.pdf,' }, [{ name: 'b.pdf' }, { name: 'a.pdf' }]],
  [{ fileName: '' }, []],
  [{ fileName: 'a.pdf', isActionable: false }, []],
  [{ fileName: 'a.pdf', downloadFileName: '' }, []],
])('the files of %o', (document, rows) => {
  expect(fileRows({ downloadFileName: '/a', isActionable: true, ...document } as KeptDocument)).toEqual(rows)
})

test('each file of a document opens its own content, the second time without a request', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'myProfile' })
  await page.getByRole('link', { name: 'Documents' }).click()
  await expect.element(page.getByText('PF Index - E1001 · Process Engineer')).toBeVisible()
  for (const name of ['Background check', 'Service bond']) {
    await expect.element(page.getByRole('region', { name })).toBeVisible()
    // A document without files to take still has its region, but no button in it.
    expect(page.getByRole('region', { name }).getByRole('button').elements()).toEqual([])
  }
  expect(suite.last('getDocumentDetailsMservice')).toMatchObject({ Role: 'Employee', EmployeeCode: 'e1001' })

  for (const name of ['Degree scroll', 'Degree_certificate_and_marks_Priya_Nair_2012']) {
    await button(`View ${name}.pdf`).click()
    await expect.poll(() => fakeDevice.opened.at(-1)).toBe(`file:///${name}.pdf`)
    expect(await lastSaved()).toContain(name)
  }
  // The button shows the name as the list has it, while getSasURL sends it in lower case.
  expect(suite.last('getPics').filename).toBe('degree_certificate_and_marks_priya_nair_2012.pdf')
  await button('View Degree scroll.pdf').click()
  await expect.poll(() => fakeDevice.opened).toHaveLength(3)
  // Three openings, but two link requests and two saved files: the third took its content from
  // what was there already.
  expect([suite.asked('getPics'), fakeDevice.saved].map(({ length }) => length)).toEqual([2, 2])

  await button('Download report.v2.PDF').click()
  await expect.element(page.getByRole('dialog', { name: 'File downloaded successfully' })).toBeVisible()
  expect(fakeDevice.saved.at(-1)!.file.type).toBe('application/pdf')
})

test('files of one name open the document that each belongs to, also once their addresses have expired', async () => {
  const { suite } = await openApp({
    as: 'E1001',
    route: 'documents',
    // Gives the first and the third document the same file name, so that the name alone can't tell
    // their files apart.
    prepare: suite =>
      suite.alter('getDocumentDetailsMservice', ([letter, , check]) => {
        letter.fileName = check.fileName = 'Certificate.pdf'
      }),
  })
  // Counts the openings so far. All of them give the same file address, so only the growing length
  // shows that a new one has happened.
  let times = 0
  const opens = async (name: string, content: string) => {
    await button('View Certificate.pdf', page.getByRole('region', { name })).click()
    await expect.poll(() => fakeDevice.opened).toHaveLength(++times)
    expect(await lastSaved()).toContain(content)
  }
  await opens('Appointment letter', 'Letter of appointment')
  await opens('Health check', 'report.v2')
  // Sixteen minutes on, the earlier addresses no longer serve, yet the button must still bring
  // this document's own content.
  suite.setTime(suite.now() + 16 * 60_000)
  await opens('Appointment letter', 'Letter of appointment')
})

test("a single file comes from the list's address until that has expired; a failure is told", async () => {
  const { suite } = await openApp({
    as: 'E1001',
    route: 'documents',
    prepare: suite =>
      suite.alter('getDocumentDetailsMservice', ([first]) => {
        // Points the list's own address at a missing file, so the first press has to fail.
        first.downloadFileName = '/suite/files/stored/gone.pdf'
      }),
  })
  await button('View Letter of appointment.pdf').click()
  await told('File download error')
  suite.alter('getDocumentDetailsMservice', () => {})
  // With the list's address expired, the same button no longer ends at the missing file.
  suite.setTime(suite.now() + 16 * 60_000)
  await button('View Letter of appointment.pdf').click()
  await expect.poll(lastSaved).toContain('Letter of appointment')
})

test('says so where there are no documents', async () => {
  await openApp({ as: 'E1010', route: 'documents' })
  await expect.element(page.getByText('No data found')).toBeVisible()
})
