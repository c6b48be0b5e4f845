/*
 * Checks the identity card from the request to the drawn sheet: showing the own card, scanning
 * those of others, the acknowledgement popup and the two pure functions layOut and colorsOf. The
 * browser tests start through openWithRule, which sets the company's rule for positions before the
 * app opens. They often start a flow without awaiting it, since its promise settles only when the
 * popup is closed, and then act on the popup. The fake device supplies the scanned text, and the
 * suite records what was asked.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { sessionVars } from '#base/vars'
import { fakeDevice } from '#device/fake'
import { showPopup } from '#frame/popups'
import { cardCode } from '#suite/account/identity'
import { untilCalm } from '#tests/calm'
import { openApp } from '#tests/openApp'
import { button } from '#tests/taps'
import { launchKelvoIDFromBanner, scanQRCodeDigitalSignature, showDigitalId } from './digitalId'
import { colorsOf, layOut } from './digitalIdCard.popup'
import { digitalCard } from './identity.server'

/**
 * The rule decides what positionFor gives: in these tests 1 yields coordinates, while 0 and 2
 * yield none. It is set in prepare so that it stands before the app reads its configuration, and
 * the heading shows that the app is ready for popups.
 */
async function openWithRule(forceGeoLocation: number) {
  const { suite } = await openApp({
    as: 'E1001',
    route: 'holiday_list',
    prepare: suite => {
      suite.company('DEMO').configuration.forceGeoLocation = forceGeoLocation
    },
  })
  await expect.element(page.getByRole('heading', { name: 'Holiday List' })).toBeVisible()
  return suite
}

test('shows the own card and turns it', async () => {
  const suite = await openWithRule(2)
  showDigitalId()
  const front = page.getByRole('region', { name: 'Front' })
  await expect.element(front).toHaveTextContent(/Priya Nair.*Process Engineer.*E1001/s)
  await expect.element(page.getByRole('img', { name: 'QR code of this card' })).toBeVisible()
  // Without a position this request carries empty strings, unlike the scan request, which carries
  // zeros.
  expect(suite.last('generateSelfDigitalIdAfterLogin')).toEqual({
    screenCode: 'afterLogin',
    deviceId: 'itsABrowser',
    latitude: '',
    longitude: '',
  })

  await front.click()
  await expect.element(page.getByRole('region', { name: 'Back' })).toHaveTextContent(/Blood group/)
  // Both sides stay in the document, so the turn shows in the inert attribute and not in a side
  // appearing or vanishing.
  await expect.element(front).toHaveAttribute('inert')
  await button('Show the front').click()
  await expect.element(front).not.toHaveAttribute('inert')
})

test('sends the position where the company wants it, and tells why there is no card', async () => {
  const suite = await openWithRule(1)
  // A refusal gives a code other than 1, so showDigitalId shows the server's message as a toast
  // and opens no card.
  suite.trouble('generateSelfDigitalIdAfterLogin', { refuse: 'Your card is being renewed.' })
  showDigitalId()
  await expect.element(page.getByText('Your card is being renewed.')).toBeVisible()
  expect(suite.last('generateSelfDigitalIdAfterLogin')).toMatchObject({
    latitude: 18.5204,
    longitude: 73.8567,
  })
})

test('checks one scanned card after the other', async () => {
  const suite = await openWithRule(0)
  const company = suite.company('DEMO')
  fakeDevice.code = cardCode(company, company.people.find(({ code }) => code === 'E1002')!)
  scanQRCodeDigitalSignature()
  await expect.element(page.getByRole('dialog', { name: 'Success' })).toHaveTextContent(/Rahul Desai.*valid/s)
  // Location is sent as undefined here, which toEqual treats like a missing key. The zeros and
  // 'string' are the fallbacks for a missing position.
  expect(suite.last('scanDigitalIDQRCode')).toEqual({
    qrCode: fakeDevice.code,
    latitude: 0,
    longitude: 0,
    location: 'string',
    deviceId: 'itsABrowser',
    source: 'mobile',
    screenCode: 'login',
  })

  // One digit more makes the code unknown to the server. The error popup gives no true back, so
  // the round of scans ends after Ok.
  fakeDevice.code = `${fakeDevice.code}0`
  await button('Scan next').click()
  await expect.element(page.getByText('This is not a valid identity card of this company.')).toBeVisible()
  await button('Ok').click()

  fakeDevice.code = ' '
  // Can be awaited, since a blank text ends in a toast before any popup opens. It also sends
  // nothing, so the count stays at two requests.
  await scanQRCodeDigitalSignature()
  await expect.element(page.getByText('No code was scanned.')).toBeVisible()
  expect(suite.asked('scanDigitalIDQRCode')).toHaveLength(2)
})

test('a valid card without a name is shown, and can be closed', async () => {
  const suite = await openWithRule(0)
  // The name is null and the code a number; the popup must still open and show 1002 as text.
  suite.trouble('scanDigitalIDQRCode', {
    reply: { code: 1, data: { employeeName: null, employeeCode: 1002 } },
  })
  fakeDevice.code = 'any'
  scanQRCodeDigitalSignature()
  const popup = page.getByRole('dialog', { name: 'Success' })
  await expect.element(popup).toHaveTextContent('1002')
  await button('Ok and Close').click()
  await expect.element(popup).not.toBeInTheDocument()
})

test('acknowledges the card, opens it from a banner, and asks for the vaccination certificate', async () => {
  const suite = await openWithRule(0)
  showPopup('kelvoIDAcknowledgePopup')
  await button('Agree').click()
  await expect.poll(() => suite.asked('acknowledgeKelvoId')).toHaveLength(1)
  // Only after the suite has gone quiet does the empty list mean that no card was asked for, and
  // not just that the request was still to come.
  await untilCalm(suite)
  expect(suite.asked('generateSelfDigitalIdAfterLogin')).toEqual([])

  // Where the company gives them a card, the user sees what they have agreed to.
  Object.assign(sessionVars, { kelvoIDConfig: 1, KelvoIDBannerAllowed: true })
  showPopup('kelvoIDAcknowledgePopup')
  await button('Agree').click()
  await expect.element(page.getByRole('dialog', { name: 'Digital ID card' })).toBeVisible()
  await button('Close').click()

  launchKelvoIDFromBanner()
  await expect.element(page.getByText('Launching KelvoID')).toBeVisible()
  await button('Okay').click()
  await expect.element(page.getByRole('dialog', { name: 'Digital ID card' })).toBeVisible()

  // Declining here is remembered in sessionVars; no other source does that.
  showPopup('kelvoIDAcknowledgePopup', { source: 'cowin' })
  await button('Not Now').click()
  await expect.poll(() => sessionVars.isCowinCallDone).toBe(true)
})

/**
 * Without a display text the datum makes no row, unless its name has a place of its own.
 */
const datum = (fieldName: string, fieldValue: string, fieldDisplayText = '', isBack = false) => ({
  fieldName,
  fieldValue,
  fieldDisplayText,
  isBack,
})

// Shift lacks a label and Grade a value, so neither becomes a row. With t1 the code is an ordinary
// row and the only one for the back; slice(1) removes it and the back with it. With t5 the code
// and address have their own places, Designation turns into a row, and the address alone makes the
// back.
test('lays out the fields as the template wants', () => {
  const digitalIdData = [
    datum('EmployeeCode', 'E1', 'Code', true),
    datum('Designation', 'Clerk', 'Designation'),
    datum('Shift', 'A'),
    datum('Grade', '', 'Grade'),
    datum('CompanyAddress', 'Pune', 'Address'),
  ]
  const names = (rows: { fieldName: string }[]) => rows.map(({ fieldName }) => fieldName)

  const usual = layOut(digitalCard({ digitalIdData, templateCode: 't1' }))
  expect(usual).toMatchObject({ designation: 'Clerk', code: undefined, hasBack: true })
  expect([names(usual.front), names(usual.back)]).toEqual([['CompanyAddress'], ['EmployeeCode']])
  expect(layOut(digitalCard({ digitalIdData: digitalIdData.slice(1) })).hasBack).toBe(false)

  const fifth = layOut(digitalCard({ digitalIdData, templateCode: 't5' }))
  expect(fifth).toMatchObject({ code: 'E1', address: 'Pune', designation: undefined, hasBack: true })
  expect([names(fifth.front), names(fifth.back)]).toEqual([['Designation'], []])
})

// The bare digits gain a '#', and rgb() passes as a colour that style sheets know.
// 'red;display:none' is no colour value and leaves the earlier secondary in place, as does the
// primary entry without a colour. 'accent' is no part of the artwork. The band takes the last
// colour accepted, here the secondary.
test('takes the colours of the card', () => {
  const colorArray = [
    { code: 'PRIMARY', colorCode: '123456' },
    { code: 'Secondary', colorCode: 'rgb(1, 2, 3)' },
    { code: 'secondary', colorCode: 'red;display:none' },
    { code: 'primary' },
    { code: 'accent', colorCode: '#fff' },
  ]
  expect(colorsOf(digitalCard({ colorArray }))).toEqual({
    primary: '#123456',
    secondary: 'rgb(1, 2, 3)',
    band: 'rgb(1, 2, 3)',
  })
})
