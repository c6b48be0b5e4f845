/*
 * Checks the interview panel in a browser against a simulated server, after two plain checks of
 * roleOnPanel and cardsOf. The browser tests start with `open`, which signs an employee in on the
 * panel's route, and they can change the server's answers through its `prepare`. They look at the
 * screen, at the files saved on the fake device and at the requests that were made.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { entryOf, isOffered } from '#features/home/menu/entries'
import { declarationsOf } from '#suite/company/codeOfConduct'
import type { Suite } from '#suite/suite'
import { barriers } from '#tests/barriers'
import { openApp } from '#tests/openApp'
import { dialog } from '#tests/positionWalks'
import { scrollTo } from '#tests/scrollTo'
import { button, told } from '#tests/taps'
import { cardsOf } from './cards'
import { roleOnPanel } from './roles'

const withReport = 'Bio-data with PAF grade report'
const noAccess = page.getByText('You do not have access of this Module')
/**
 * The name has to start the button's text and be followed by a space, so a name further on in a
 * row doesn't match.
 */
const row = (name: string) => page.getByRole('main').getByRole('button', { name: new RegExp(`^${name} `) })

const open = (as: string, prepare?: (suite: Suite) => void) =>
  openApp({
    as,
    company: 'AMBRA',
    route: 'interviewPanel',
    // The test's own changes run last, so they can override the declaration set here.
    prepare(suite) {
      declarationsOf(suite.company('AMBRA')).set(as, { Answer: 'no', FamilyMembers: [] })
      prepare?.(suite)
    },
  })

/**
 * Typed as unknown so that a test can send null as well as a list of descriptions.
 */
const withRoles = (roles: unknown) => (suite: Suite) =>
  suite.alter('getEmployeeProfileData', profile => ({ ...profile, roles }))

// The user's own code in the call is 'm1001', so the chairman 'M1001' also proves that case is
// ignored. For a user with both roles, an unknown chairman gives no role, 'M1001' gives chairman
// and 'E1012' gives member. In the third row the matching code changes nothing, as that user has
// neither role.
test.each([
  [false, true, undefined, 'member'],
  [true, false, undefined, 'chairman'],
  [false, false, 'M1001', undefined],
  [true, true, undefined, undefined],
  [true, true, 'M1001', 'chairman'],
  [true, true, 'E1012', 'member'],
  [true, true, '', 'member'],
])('chairman %s, member %s, on the panel of %s: %s', (isChairman, isMember, chairman, role) => {
  expect(roleOnPanel({ isChairman, isMember }, 'm1001', chairman)).toBe(role)
})

test("known screens get a card each, in the server's order", () => {
  // 'MarksEntry' has no card and drops out, and the repeated 'MemberList' counts once, at its
  // first place.
  const menu = ['MemberList', 'MarksEntry', 'InterviewScheduled', 'MemberList'].map(screenCode => ({
    screenCode,
  }))
  expect(cardsOf(menu).map(({ screenCode }) => screenCode)).toEqual(['MemberList', 'InterviewScheduled'])
})

// M1001 stands here twice because the role goes by panel: chairman for Priya Nair's interview,
// plain member for Vikram Shetty's.
test.each([
  ['E1002', 'Priya Nair', 'Bio-data', 'BioData.pdf'],
  ['E1012', 'Vikram Shetty', withReport, 'BioData_PAF.pdf'],
  ['M1001', 'Priya Nair', withReport, 'BioData_PAF.pdf'],
  ['M1001', 'Vikram Shetty', 'Bio-data', 'BioData.pdf'],
])('%s gets for %s: %s', async (as, candidate, label, file) => {
  await open(as)
  await row(candidate).click()
  expect(isOffered(entryOf('showInterviewPanel'))).toBe(true)
  await expect.element(button(/^Bio-data/)).toHaveAccessibleName(label)
  await button(label).click()
  await expect.poll(() => fakeDevice.saved.map(({ name }) => name)).toEqual([file])
  // The app chooses the label and the file's name, but both roles use one address. The content
  // shows that the server chose the same variant.
  const content = await fakeDevice.saved[0]!.file.text()
  expect([content.includes(candidate), content.includes('grade report')]).toEqual([
    true,
    label === withReport,
  ])
})

test('highlights and attached documents open; a missing response is told', async () => {
  const { suite } = await open('E1002')
  // The document is shown as an image whose accessible name holds its text, so the pattern checks
  // the content. Closing it brings the interview back for the next step.
  const read = async (name: string, content: RegExp) => {
    await expect.element(dialog(name).getByRole('img', { name: content }), { timeout: 60_000 }).toBeVisible()
    await dialog(name).getByRole('button', { name: 'Close' }).click()
  }
  await row('Priya Nair').click()
  await expect.element(page.getByText('PF Index - E1001')).toBeVisible()
  expect(await barriers()).toEqual([])
  await button('Panel members').click()
  const members = dialog('Scale II, Mumbai circle')
  await expect.element(members).toHaveTextContent(/Sanjay Kulkarni.*Chairman/)
  await members.getByRole('button', { name: 'Close' }).click()
  await button('Performance highlights').click()
  await read('Highlights_E1001.pdf', /Performance highlights\s+Priya Nair/)
  // The name sent is the answer read from the survey response, which ties the two calls together.
  expect(suite.last('interviewPanel/getDocuments')).toEqual({
    surveyToken: '',
    fileName: 'Highlights_E1001.pdf',
  })
  await button('View Vigilance clearance.pdf').click()
  await read('Vigilance clearance.pdf', /Vigilance clearance/)
  await button('Close').click()

  // This candidate has no response, so the flow ends in the message and no document opens.
  await row('Anita Joseph').click()
  await button('Performance highlights').click()
  await told('File not found')
})

test("both lists page, and a member opens the panel's members", async () => {
  await open('M1001')
  // The row has to be scrolled to, which makes the list fetch a further page.
  await scrollTo(row('Rahul Desai'))
  await button('Members').click()
  await (await scrollTo(row('Tara Fernandes'))).click()
  await expect
    .element(dialog('Scale III, Pune circle'))
    .toHaveTextContent(/Neha Joshi.*Chairman.*Sanjay Kulkarni/)
  expect(await barriers()).toEqual([])
})

// M1001 has both roles, so the button depends on the chairman's code, and the failed request holds
// it back.
test('no bio-data is offered until the role on the panel is known; without a chairman it is the plain one', async () => {
  const { suite } = await open('M1001', suite =>
    suite.trouble('interviewPanel/getMemberByPanelId', { status: 500 }),
  )
  await row('Priya Nair').click()
  await expect.element(button('Retry')).toBeVisible()
  await expect.element(button(/^Bio-data/)).not.toBeInTheDocument()
  await button('Retry').click()
  await expect.element(button(withReport)).toBeVisible()
  await button('Close').click()
  // An empty list is still an answer, unlike the failure above, so the user counts as a member.
  // The popup is opened again to ask for the panel anew.
  suite.alter('interviewPanel/getMemberByPanelId', panel => ({ ...panel, chairManEmpCodes: [] }))
  await row('Priya Nair').click()
  await expect.element(button('Bio-data')).toBeVisible()
})

test('refuses without a panel role in its exact case, and leaves it to the server without any roles', async () => {
  await open('H1001')
  await expect.element(noAccess).toBeVisible()
  // The description differs from 'IPanelMembers' by case alone, and that is enough to be refused.
  await open('E1002', withRoles({ roleDescriptions: ['ipanelmembers'] }))
  await expect.element(noAccess).toBeVisible()
  expect(isOffered(entryOf('showInterviewPanel'))).toBe(false)
  // The same employee gets in once the roles are unknown, because the page then leaves the
  // decision to the server.
  await open('E1002', withRoles(null))
  await expect.element(row('Priya Nair')).toBeVisible()
  // H1001 was refused by the page above. Now the server's answer decides, and it leads to the
  // empty state.
  await open('H1001', withRoles(null))
  await expect.element(page.getByText('No data found')).toBeVisible()
})

test('a menu without the schedule opens no list by itself', async () => {
  const { suite } = await open('E1002', suite =>
    suite.alter('interviewPanel/getMenuConfiguration', data => ({
      ...data,
      menu: [{ screenCode: 'MemberList' }],
    })),
  )
  // The page starts on 'InterviewScheduled', which this menu lacks, so the one card there isn't
  // pressed.
  await expect.element(button('Members')).toHaveAttribute('aria-pressed', 'false')
  await button('Members').click()
  await expect.element(row('Asha Kelkar')).toBeVisible()
  // Checked at the end, so it covers the opening as well as the tap on Members.
  expect(suite.asked('interviewPanel/getScheduledInterview')).toEqual([])
})
