/*
 * Checks rules of the travel form on small hand-made data: how a configured option becomes a mode,
 * how a stay's values are laid out for sending, when a blank cab counts, and which server address
 * a call gets. The first three call their functions directly. The last opens the app first,
 * because its answer depends on the remembered company code and on shared settings, which it puts
 * back afterwards.
 */
import { expect, onTestFinished, test } from 'vitest'
import { settings } from '#base/settings'
import { remember } from '#base/store'
import { travelTarget } from '#server/travel'
import { openApp } from '#tests/openApp'
import { chooseServer } from '../variant'
import { modeOf, type TravelConfiguration, type TravelField } from './configuration'
import { collectStayData } from './dataSets'
import { newRequest, servicesOf } from './request'

// Text after “~” is the id: “Bus~7” gives 7. Without it Air gets 1 and Ferry 3, and “~9”, which
// has no name, becomes Road.
test.each([
  ['Air', { name: 'Air', id: '1' }],
  ['Bus~7', { name: 'Bus', id: '7' }],
  ['Ferry', { name: 'Ferry', id: '3' }],
  ['~9', { name: 'Road', id: '9' }],
])('the option %s is the mode %j', (option, mode) => {
  expect(modeOf(option)).toEqual(mode)
})

test('a stay’s list is sent once, or in its place among four', () => {
  const values = { StayRoomtype: '0' }
  const fields = [{ key: 'StayRoomtype', choices: [{ value: '0', label: 'Twin' }] }] as TravelField[]
  const stays = [{ id: 'stay', fields, entered: values, values }]
  expect(collectStayData(stays, false)).toEqual({ StayValues: ['0'], StayTexts: ['Twin'] })
  // Spread out, the single stay takes the second of four places; the others hold -1 and an empty
  // text.
  expect(collectStayData(stays, true)).toEqual({
    StayValues: ['-1', '0', '-1', '-1'],
    StayTexts: ['', 'Twin', '', ''],
  })
})

test.each([
  ['is not sent where nothing in it is required', false, 1],
  ['is checked where its car type is required', true, 2],
])('a blank cab beside a filled one %s', (_, isRequired, count) => {
  const cab = [{ key: 'CarType', isRequired, choices: [] as TravelField['choices'] }]
  const configuration = { cab, ticket: [], stayAtHotel: [], sponsor: {} } as unknown as TravelConfiguration
  const request = { ...newRequest(), cabs: [{ CarType: 'Self 1' }, {}] }
  expect(servicesOf(request, configuration).cabs).toHaveLength(count)
})

test.each([
  ['MillUat', false, { base: '_clientuat' }],
  ['MillUat', true, { base: '_travel' }],
  ['QADB2', false, { base: '_travel' }],
  [
    'QaDb',
    true,
    {
      base: '_travelTest',
      address: '/suite/travel/TravelAndExpense//Route/TravelDeskWebAPI/SaveCancelDetails',
    },
  ],
])('%s, Quarvel %s, asks %j', async (company, isQuarvelTravel, target) => {
  await openApp({ as: 'E1001', route: 'travel' })
  // Registered before the flag is changed, so that a failing check can't leave it set for the next
  // row.
  onTestFinished(() => void Object.assign(settings, { isQuarvelTravel: false, switchTravelServer: false }))
  remember('SelvaneRememberCompanyCode', company)
  Object.assign(settings, { isQuarvelTravel })
  // The choice is made from the company code and the flag, so both must be in place by now.
  chooseServer()
  expect(travelTarget('cancelTravelRequest')).toEqual(target)
})
