/*
 * Takes passport certificate requests from the form to the manager's inbox, and tests the overlap
 * rule by itself. The browser tests start with open, which picks a type of certificate; where they
 * send a request, the one recorded by the suite can be checked. Passing the same suite to a second
 * openApp or to startAgain keeps the server's state, so a manager can see a request and an
 * employee can find what was typed. Troubles and held answers have to be set before the step that
 * loads them.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { untilCalm } from '#tests/calm'
import { startAgain } from '#tests/comeBack'
import { openApp } from '#tests/openApp'
import { choose, decideLatest, fill, openInInbox, openSection, region, takeBack } from '#tests/profile'
import { button, sees, told } from '#tests/taps'
import { firstOverlap, type Visit } from './visitRules'

/**
 * Both days fall in January 2024 and go into the text unpadded, so they need two digits:
 * visit(true, 10, 15) runs from 2024-01-10 to 2024-01-15.
 */
const visit = (isPastVisit: boolean, from: number, to: number): Visit => ({
  customId: String(from),
  isPastVisit,
  countryId: '1',
  startDate: `2024-01-${from}`,
  endDate: `2024-01-${to}`,
  expenditure: '',
})

// Both ends count as travelled days: 10 to 15 and 15 to 20 clash on the 15th, while a start on the
// 16th is free. Two past visits are not held against each other, even with 12 to 15 in common.
test.each([
  ['a shared day', [visit(true, 10, 15), visit(false, 15, 20)], true],
  ['the planned visit first', [visit(false, 15, 20), visit(true, 10, 15)], true],
  ['one within the other', [visit(true, 12, 13), visit(false, 10, 20)], true],
  ['the next day', [visit(true, 10, 15), visit(false, 16, 20)], false],
  ['two past visits', [visit(true, 10, 15), visit(true, 12, 20)], false],
])('overlap of visits: %s', (_, visits, overlaps) => {
  expect(!!firstOverlap(visits)).toBe(overlaps)
})

async function open(type: string, more: Parameters<typeof openApp>[0] = {}) {
  const app = await openApp({ as: 'E1001', route: 'id_proofs', ...more })
  await openSection('Passport certificate')
  await choose('Type of certificate', type)
  return app
}

const declare = () => page.getByRole('checkbox', { name: /true and complete/ }).click()

async function send() {
  await button('Save').click()
  await told('Your request was sent for approval.')
  await expect.element(page.getByText('Pending for approval')).toBeVisible()
}

test('a no-objection certificate is checked while typing, and the manager downloads its letter', async () => {
  const { suite } = await open('No-objection certificate')
  await expect.element(page.getByLabelText('Passport number')).toHaveValue('M4810017')
  await expect.element(page.getByLabelText("Approver's e-mail")).toHaveDisplayValue(/@/)
  // 41A is short of five characters and is told only as that. 411045 A is long enough but has one
  // letter of the three needed. A single space counts as nothing entered.
  for (const [address, fault] of [
    ['41A', 'Min Length: 5'],
    ['411045 A', 'Address must contain at least 3 alphabets.'],
    [' ', 'Office address is required.'],
  ] as const) {
    await fill('Office address', address)
    await expect.element(page.getByText(fault)).toBeVisible()
  }
  await fill('Office address', 'Plant 2, Pune 411045')
  await fill('Purpose', 'Renewal')
  // Changing the type puts what was typed at stake, so a question comes first; Keep has to leave
  // both the type and the values.
  await choose('Type of certificate', 'Identity certificate')
  await button('Keep').click()
  await expect.element(page.getByLabelText('Type of certificate')).toHaveDisplayValue(/No-objection/)
  await expect.element(page.getByLabelText('Purpose')).toHaveValue('Renewal')
  await declare()
  // Each call flips the box. The second takes the tick away again, which brings up the fault that
  // an untouched box does not show.
  await declare()
  await expect.element(page.getByText('Please tick the declaration to continue.')).toBeVisible()
  await expect.element(button('Save')).toBeDisabled()
  await declare()
  // The page starts anew on the same suite. The typed purpose has to come back, and so must the
  // tick, since send needs Save enabled.
  await startAgain({ as: 'E1001', route: 'id_proofs', suite })
  await expect.element(page.getByLabelText('Purpose')).toHaveValue('Renewal')
  await send()
  // The number may not travel in plain text, though the manager below reads it in full.
  expect(JSON.stringify(suite.last('savePassportCertificate'))).not.toContain('M4810017')

  await openApp({ as: 'M1001', route: 'approvals', suite })
  const dialog = await openInInbox('Priya Nair, No-objection certificate')
  await expect.element(dialog).toHaveTextContent(/Renewal.*M4810017/)
  await button('Download the letter').click()
  await expect.element(page.getByText('File downloaded successfully')).toBeVisible()
})

test('an identity certificate needs one member; a letter without a declaration can be sent at once', async () => {
  const { suite } = await open('Identity certificate')
  await declare()
  await button('Save').click()
  await expect.element(page.getByText('Please select one family member.')).toBeVisible()
  await page.getByRole('checkbox', { name: /Aditya Nair.*Son · 5 Apr 2015/ }).click()
  await send()
  expect(suite.last('savePassportCertificate').familyMemberIds).toEqual([3])
  // No declare comes before this send: this letter's form has no declaration.
  await choose('Type of certificate', 'Prior intimation letter')
  await send()
  expect(suite.last('savePassportCertificate')).toMatchObject({
    typeOfCertificate: 'PriorIntimationLetter',
    familyMemberIds: [],
  })
  await takeBack('Prior intimation letter')
})

test('a planned visit may not overlap a past one, which wait for late details', async () => {
  let release = () => {}
  const { suite } = await open('Private visit abroad', {
    prepare(suite) {
      release = suite.hold('getPassportCertificateBasicDetails')
    },
  })
  // Lets the rest of the page settle, so that the visits are absent because of the held answer and
  // not because of a slow page.
  await untilCalm(suite)
  expect(region('Planned visit').query()).toBeNull()
  release()
  await expect.element(region('Past visit 1').getByLabelText('Country')).toHaveDisplayValue(/Japan/)
  // The members are folded away until their heading is clicked further down.
  await expect.element(page.getByText('Vivek Nair', { exact: false })).not.toBeVisible()
  await button('About the expenditure').click()
  await told('Enter the total cost of the trip')
  const planned = region('Planned visit')
  await fill('Purpose', 'A holiday')
  await planned.getByLabelText('Country').selectOptions('Germany')
  await planned.getByLabelText('Start date').fill('2026-11-26')
  await planned.getByLabelText('End date').fill('2026-11-25')
  await expect.element(planned).toHaveTextContent('The end date cannot be before the start date.')
  await planned.getByLabelText('End date').fill('2027-01-20')
  await declare()
  await button('Save').click()
  // The past visit ends on 26/11/2026, the day the planned one starts, and one shared day is
  // enough.
  await told(
    'The travel from 16/11/2026 to 26/11/2026 for Travel in Japan overlaps with the travel from 26/11/2026 to 20/01/2027 for Travel in Germany.',
  )
  expect(planned.getByText('Dates can not overlap').elements()).toHaveLength(2)

  await planned.getByLabelText('Start date').fill('2027-01-10')
  await button('Remove Past visit 2').click()
  // This visit is left empty and may not be sent: the request below holds just two visits.
  await button('Add a past visit').click()
  await page.getByRole('heading', { name: 'Family members' }).click()
  await page.getByRole('checkbox', { name: /Vivek/ }).click()
  await send()
  expect(suite.last('savePassportCertificate')).toMatchObject({
    abroadVisits: [
      { countryId: 1, startDate: '10/01/2027', endDate: '20/01/2027', isPastVisit: false },
      { countryId: 2, startDate: '16/11/2026', expenditure: '185000', isPastVisit: true },
    ],
    familyMemberIds: [1],
  })
})

test('what was entered waits with its own visit, also where another one has got on record meanwhile', async () => {
  const { suite } = await open('Private visit abroad')
  await fill('Purpose', 'A holiday')
  await expect.element(region('Past visit 2')).toBeVisible()
  await startAgain({ as: 'E1001', route: 'id_proofs', suite })
  await region('Past visit 1').getByLabelText('End date').fill('2026-11-27')
  await button('Remove Past visit 2').click()
  // A visit gets on record between two starts. The edit and the removal must stick to their own
  // visits and not to a position, so this one takes the free place 2.
  suite.alter('getPassportCertificateBasicDetails', ({ lastAbroadVisits }) => {
    lastAbroadVisits.push({
      countryId: 4,
      startDate: '01/12/2026',
      endDate: '02/12/2026',
      expenditure: '900',
    })
  })
  await startAgain({ as: 'E1001', route: 'id_proofs', suite })
  await expect.element(region('Past visit 2').getByLabelText('Start date')).toHaveValue('2026-12-01')
  const planned = region('Planned visit')
  await planned.getByLabelText('Country').selectOptions('Germany')
  await planned.getByLabelText('Start date').fill('2027-01-10')
  await planned.getByLabelText('End date').fill('2027-01-20')
  await declare()
  await send()
  // The planned visit comes first in the request, so slice(1) leaves the past ones.
  expect(suite.last('savePassportCertificate').abroadVisits.slice(1)).toEqual([
    expect.objectContaining({ countryId: 2, endDate: '27/11/2026', expenditure: '185000' }),
    expect.objectContaining({ countryId: 4, endDate: '02/12/2026', expenditure: '900' }),
  ])
})

test('a past visit that is entered while those on record do not come back stays beside them', async () => {
  const { suite } = await open('Private visit abroad')
  await fill('Purpose', 'A holiday')
  await expect.element(region('Past visit 2')).toBeVisible()
  // The failure holds for one load: Retry below asks again and gets the visits.
  suite.trouble('getPassportCertificateBasicDetails', { status: 500 })
  await startAgain({ as: 'E1001', route: 'id_proofs', suite })
  await sees('Your passport details did not load')
  await button('Add a past visit').click()
  await region('Past visit 1').getByLabelText('Start date').fill('2025-03-01')
  await button('Retry').click()
  await expect.element(region('Past visit 1').getByLabelText('Start date')).toHaveValue('2026-11-16')
  // The two visits on record take places 1 and 2, and the one entered before they came moves from
  // 1 to 3.
  await expect.element(region('Past visit 3').getByLabelText('Start date')).toHaveValue('2025-03-01')
})

test('a value that can not be deciphered stays empty, and the form works without the basic details', async () => {
  const { suite } = await open('Private visit abroad', {
    prepare: suite =>
      suite.alter('getPassportCertificateBasicDetails', ({ basicDetails }) => {
        // Plain text stands where an enciphered value is expected, so deciphering fails and the
        // field must stay empty.
        basicDetails[0].passportNumber = 'M4810017'
      }),
  })
  await expect.element(page.getByLabelText('Passport number')).toHaveValue('')
  suite.trouble('getPassportCertificateBasicDetails', { status: 500 })
  await openSection('Visas')
  await openSection('Passport certificate')
  await choose('Type of certificate', 'Private visit abroad')
  await sees('Your passport details did not load')
  await expect.element(region('Past visit 1').getByLabelText('Start date')).toHaveValue('')
  await fill('Purpose', 'A holiday')
  await button('Retry').click()
  await expect.element(region('Past visit 1').getByLabelText('Start date')).toHaveValue('2026-11-16')
  // The empty visit shown while nothing had loaded gives way to those on record; kept, it would be
  // the third.
  await expect.element(region('Past visit 3')).not.toBeInTheDocument()
  await expect.element(page.getByLabelText('Purpose')).toHaveValue('A holiday')
})

test('a certificate that waits can be asked for again once it is decided, and its letter stands there', async () => {
  const { suite } = await open('No-objection certificate', { as: 'E1007' })
  await expect.element(page.getByText('Pending for approval')).toBeVisible()
  suite.trouble('getSubSectionEDFieldConfig', { refuse: 'The forms are being renewed.' })
  await choose('Type of certificate', 'Prior intimation letter')
  await sees('The forms are being renewed.')
  // Where the form did not load there may be no Save button, only the server's words and Retry.
  expect(button('Save').elements()).toEqual([])
  await button('Retry').click()
  await send()
  await decideLatest(suite, 'Rejected')
  await openSection('Passport certificate')
  await sees('Your last change was rejected')
  await choose('Type of certificate', 'Prior intimation letter')
  await send()
  await decideLatest(suite)
  await openSection('Passport certificate')
  await choose('Type of certificate', 'Prior intimation letter')
  // Save is enabled although a request of this type was just approved: a decided request does not
  // block a new one.
  await expect.element(button('Save')).toBeEnabled()
  await button('Prior intimation letter Download the letter').click()
  await button('Download the letter').click()
  await sees('File downloaded successfully')
})
