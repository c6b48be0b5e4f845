/*
 * Checks the labels of analytics events and when a country is reported, by reading the requests
 * that the test server was asked. Each test opens the app as another employee, and events are
 * picked by category because the app sends some by itself.
 */
import { expect, test } from 'vitest'
import { openApp } from '#tests/openApp'
import { getUserCountryAnalytics, sendGoogleAnalytics, updateKelvoLaunchGA } from './analytics'
import { fakeDevice } from './fake'

const now = '2026-03-17T06:00Z'

test('names the device, the user and the server’s time in every event', async () => {
  const { suite } = await openApp({ as: 'E1001', now })
  // The clock stands at 06:00 UTC, which the label gives as 11:30, the server's time. The employee
  // code comes out in lower case.
  const tail =
    /emp_code - e1001 in company_code - DEMO device_type: browser application version: 1\.0\.0 date: 2026-03-17 time: 11:30$/
  // Others come at the same time.
  const last = (category: string) =>
    suite.asked('webAnalytics').findLast(({ body }) => body.category === category)?.body
  await sendGoogleAnalytics()
  const event = last('EventCategoryNA')
  expect(event).toMatchObject({
    category: 'EventCategoryNA',
    action: 'eventActionNA',
    value: 1,
    tag: 'MobileApp',
  })
  // In a browser the 13 digits of the current time in ms follow the device id.
  expect(event.label).toMatch(
    /^eventLabelNA device id - itsABrowser\d{13} \|\| device-manufacturer - NA and /,
  )
  expect(event.label).toMatch(tail)
  await updateKelvoLaunchGA('acknowledged')
  const logged = suite.asked('loggerAnalytics').find(({ body }) => body.Event === 'KelvoID')?.body
  expect(logged).toMatchObject({
    EventCategory: 'KelvoIDAcknowledged',
    EventLabel: expect.stringMatching(/^KelvoIDAcknowledged emp_code - /),
  })
  fakeDevice.become('iOS')
  await sendGoogleAnalytics('a', 'b', 'c')
  expect(last('a').label).toMatch(
    /^c device id - phone-1 \|\| device-manufacturer - GooglePixel 8 and emp_code/,
  )
})

test('reports the country when it changes', async () => {
  const { suite } = await openApp({ as: 'E1002' })
  const reports = () =>
    suite
      .asked('webAnalytics')
      .filter(({ body }) => body.category === 'CountryTracking' && body.label.includes('e1002'))
  // This first report comes from opening the app, not from a call here, so it has to be awaited by
  // polling.
  await expect.poll(() => reports()).toHaveLength(1)
  expect(reports()[0]!.body.label).toBe(
    'This emp_code- e1002 in company_code- DEMO device_type: browser application version: 1.0.0 country_name: India city_name:Pune ip_address:203.0.113.7',
  )
  await getUserCountryAnalytics()
  expect(reports()).toHaveLength(1)
  // Another country under the key of this company and employee makes India look like a change.
  localStorage.setItem('ga_country_demo_e1002', 'Oman')
  await getUserCountryAnalytics()
  // The function doesn't wait for its events to be sent, so the second report may come after it
  // has returned.
  await expect.poll(() => reports()).toHaveLength(2)
})
