import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { hardware } from '#device/hardware'
import { backButtonHandler } from '#frame/back'
import { reloadPage } from '#frame/pages'
import { openApp } from '#tests/openApp'
import { button } from '#tests/taps'

const openList = (now?: string) => openApp({ as: 'M1001', route: 'QRCodeBaseAttendance', now })

test('marks whoever shows exactly the scanned code, one after the other', async () => {
  const { suite } = await openList('2026-03-17T02:30Z')
  fakeDevice.code = 'E100'
  await button('Scan a code').click()
  await expect.element(page.getByText('Nobody on your list has this code')).toBeVisible()
  expect(suite.asked('qrMarkAttendanceByEmpDetails')).toEqual([])

  fakeDevice.code = 'e1003'
  await button('Scan next').click()
  await expect.element(page.getByText('Anita Joseph is marked present')).toBeVisible()
  expect(suite.last('qrMarkAttendanceByEmpDetails')).toEqual({
    transType: 'draft',
    employeeCode: 'E1003',
    checkParameter: 'draft',
    result: 'P',
    latitude: 0,
    longitude: 0,
    location: '',
    source: 'mobile',
    appVersion: '1.0.0',
    deviceId: 'itsABrowser',
  })
  await button('Done').click()
  await button(/Anita Joseph.*Scanned at 8:00\sam.*Present/).click()
  await expect.element(page.getByText('Quality Analyst')).toBeVisible()
  await expect.element(page.getByText('General shift')).toBeVisible()
  backButtonHandler()
  await expect.element(button(/Anita Joseph.*Scanned/)).toBeVisible()

  await openApp({ as: 'E1003', suite, route: 'home', now: '2026-03-17T02:32Z' })
  await expect.element(page.getByRole('region', { name: 'Punch' })).toHaveTextContent(/In 8:00\sam/)
})

test('keeps the back key still while the scanner is open, and only then', async () => {
  await openList()
  let leave = (_code?: string) => {}
  vi.spyOn(hardware, 'scan').mockReturnValueOnce(new Promise(resolve => (leave = resolve)))
  await button('Scan a code').click()
  expect(backButtonHandler()).toBe(false)
  leave()
  await expect.poll(backButtonHandler).not.toBe(false)
  await expect.poll(() => location.hash).not.toBe('#QRCodeBaseAttendance')
})

test('searches from the header', async () => {
  const { suite } = await openList()
  const field = page.getByRole('searchbox')
  const search = async (text: string) => {
    await field.fill(text)
    field.element().closest('form')!.requestSubmit()
  }
  await button('Search').click()
  await search('  ')
  await search('R&D #1')
  await expect.element(page.getByText('Nobody found')).toBeVisible()
  const all = { pageIndex: '1', pageSize: '20' }
  expect(suite.asked('qrGetEmployeeList').map(({ query }) => query)).toEqual([
    all,
    { ...all, searchTerm: 'R&D #1' },
  ])
  await button('Close search').click()
  await expect.element(button(/Anita Joseph/)).toBeVisible()
})

test('asks again for a configuration that was missing', async () => {
  const { suite } = await openApp({
    as: 'M1001',
    route: 'QRCodeBaseAttendance',
    prepare: suite => suite.trouble('qrGetConfigurationFOrQR', { refuse: 'QR attendance is not set up.' }),
  })
  await expect.element(page.getByText('QR attendance is not set up.')).toBeVisible()
  await reloadPage()
  await reloadPage()
  await expect.poll(() => suite.asked('qrGetConfigurationFOrQR').length).toBeGreaterThan(1)
  await expect.element(page.getByRole('alertdialog')).not.toBeInTheDocument()
})
