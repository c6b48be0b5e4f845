import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { user } from '#base/user'
import { fakeDevice } from '#device/fake'
import { openFile, saveAndOpen } from '#device/files'
import { openApp } from '#tests/openApp'
import { formWith } from './formWith'
import { text } from './read'
import { microService } from './servers'
import { getClaimSasURL, getSasURL, uploadImgPdfFile } from './storedFiles'

const megabyte = 1024 * 1024
const file = (name: string, size = 3) => new File([new Uint8Array(size)], name)

test('uploads a file with who sends it, once each, also after another try', async () => {
  const { suite } = await openApp({ as: 'E1001' })
  suite.trouble('', { status: 401 })
  const uploading = uploadImgPdfFile(file('Proof of travel.PDF'), {
    folder: 'LeaveManagementSystem/tempfiles',
  })
  await page.getByRole('alertdialog').getByRole('button', { name: 'Retry' }).click()
  const { address } = await uploading
  expect(suite.asked('')).toHaveLength(2)
  const { body, query, headers } = suite.asked('').at(-1)!
  expect(Object.keys(body)).toEqual(['file', 'EmpCode', 'CompanyCode', 'AuthToken'])
  expect(body.file.name).toMatch(/^DEMO_e1001_\d+\.PDF$/)
  expect(body).toMatchObject({ EmpCode: 'e1001', CompanyCode: 'DEMO', AuthToken: user!.authToken })
  expect(query).toEqual({
    ModuleName: 'LeaveManagementSystem/tempfiles',
    IsOriginalFileName: 'False',
    DocumentOf: '',
    Type: 'Document',
  })
  expect(headers.get('Content-Type')).toMatch(/^multipart\/form-data; boundary=/)
  expect((await (await fetch(address)).blob()).size).toBe(3)
})

test('an upload takes the form that its caller gives', async () => {
  const { suite } = await openApp({ as: 'E1001' })
  const { name } = await uploadImgPdfFile(file('a.pdf'), {
    folder: 'ED',
    name: 'Degree.pdf',
    part: 'FileObject',
    fields: {},
    query: { IsOriginalFileName: 'True', TokenValue: 'DEMO' },
    headers: { EmployeeCode: 'e1001' },
  })
  expect(name).toBe('1_degree.pdf')
  const { body, query, headers } = suite.asked('')[0]!
  expect(Object.entries(body)).toMatchObject([['FileObject', { name: 'Degree.pdf' }]])
  expect(String(new URLSearchParams(query))).toBe(
    'ModuleName=ED&IsOriginalFileName=True&DocumentOf=&Type=Document&TokenValue=DEMO',
  )
  expect(headers.get('EmployeeCode')).toBe('e1001')
})

test('stores a file whose answer got lost by itself, and tells why the server refuses one', async () => {
  const { suite } = await openApp({ as: 'E1001' })
  for (const trouble of [{ isLost: true }, { status: 200 }]) {
    suite.trouble('', trouble)
    expect((await uploadImgPdfFile(file('small.pdf'), { folder: 'x' })).name).toBeTruthy()
  }
  const refused = uploadImgPdfFile(file('big.pdf', 5 * megabyte + 1), { folder: 'x' }).catch(e => e.name)
  await expect.element(page.getByText('The file is too large')).toBeVisible()
  await page.getByRole('button', { name: 'Ok' }).click()
  expect(await refused).toBe('AbortError')
})

test('a large file has the time that a slow line needs', async () => {
  await openApp({ as: 'E1001' })
  const send = (size: number) =>
    microService.post('uploadFeedbackFile', formWith({ file: file('a.pdf', size) }), text, {
      quiet: true,
      timeout: 0,
    })
  await expect(send(1)).rejects.toThrow()
  expect(await send(megabyte)).toBeTruthy()
})

test('asks for a link to a stored file', async () => {
  const { suite } = await openApp({ as: 'E1001' })
  const link = await getSasURL('me.png', 'roster')
  expect(link).toMatch(/me\.png\?/)
  expect(JSON.stringify(suite.last('createSasUrl'))).toBe(
    `{"filename":"/Image/SiteManagement/TempImages/me.png","Token":"${user!.authToken}","TokenValue":"DEMO"}`,
  )
  await getClaimSasURL('bill.pdf')
  expect(suite.last('getPics').filename).toBe('bill.pdf')
})

test('saves a document and offers to open it, where the phone allows it', async () => {
  await openApp({ as: 'E1001' })
  const slip = { address: 'data:application/pdf;base64,JVBERg==', name: 'Slip: March/2026.pdf' }
  const saved = saveAndOpen(slip)
  await page.getByRole('dialog').getByRole('button', { name: 'Open' }).click()
  await saved
  expect(fakeDevice.saved[0]).toMatchObject({ name: 'Slip- March-2026.pdf' })
  expect(await fakeDevice.saved[0]!.file.text()).toBe('%PDF')
  expect(fakeDevice.saved[0]!.file.type).toBe('application/pdf')
  expect(fakeDevice.opened).toEqual(['file:///Slip- March-2026.pdf'])

  const missing = openFile('/suite/nothing/here', 'x.pdf')
  await page.getByRole('button', { name: 'Ok' }).click()
  await missing

  fakeDevice.become('android')
  fakeDevice.maySaveFiles = false
  fakeDevice.version = '12.1'
  const refused = saveAndOpen(slip).catch(error => error.name)
  await expect.element(page.getByText(/Please provide external storage access/)).toBeVisible()
  await page.getByRole('button', { name: 'Ok' }).click()
  expect(await refused).toBe('AbortError')
  fakeDevice.version = '13'
  const allowed = saveAndOpen(slip)
  await page.getByRole('button', { name: 'Close' }).click()
  await allowed
  expect(fakeDevice.saved).toHaveLength(2)
})
