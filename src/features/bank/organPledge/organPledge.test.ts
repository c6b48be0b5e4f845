/*
 * Drives the organ donation screens in a browser, from the dashboard through the pledge sheet to
 * the page for adding organs. Each test opens the app as a given user: P1002 begins without a
 * pledge, while P1001 has already pledged. The `suite` that comes back can refuse, hold back or
 * alter the server's answers, and remembers what was last sent. Tests mostly tap and read the page
 * as a user would, so their steps depend on the order in which the app opens sheets and reloads
 * lists.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { lookAgain } from '#base/lookAgain'
import { pause } from '#base/scope'
import { backButtonHandler } from '#frame/back'
import { showSecondPopup } from '#frame/popups'
import { untilCalm } from '#tests/calm'
import { openApp } from '#tests/openApp'
import { expectLarge, search } from '#tests/pensioner'
import { button, marks, sees, told } from '#tests/taps'

/**
 * Matches only the start of the name, since the label of a pledged organ also holds the "Pledged"
 * badge.
 */
const organ = (name: string) => page.getByRole('checkbox', { name: new RegExp(`^${name}`) })
const countOf = (name: string) => page.getByRole('listitem').filter({ hasText: name })
const bloodGroup = page.getByRole('group', { name: 'Blood group' })
const contact = page.getByRole('group', { name: 'Emergency contact' })

/**
 * The names of the ticked organs in page order, not in the order of the taps. It reads the page at
 * once and does not wait, so whatever changes the ticks must have finished.
 */
const ticked = () =>
  [...document.querySelectorAll('.organ-choice label:has(:checked) b')].map(name => name.textContent)

const openOrgans = (as: string) => openApp({ as, company: 'AMBRA', route: 'pensionerOrganDashboardLayout' })

/**
 * Goes through the confirmation as well. Confirm must still be disabled before each declaration is
 * ticked, which proves that no smaller number of them is enough.
 */
async function pledge() {
  await button('Pledge').click()
  await expect.element(button('Confirm')).toBeVisible()
  for (const box of page.getByRole('dialog', { name: 'Please Confirm' }).getByRole('checkbox').all()) {
    await expect.element(button('Confirm')).toBeDisabled()
    await box.click()
  }
  await button('Confirm').click()
}

test('a pensioner learns about donation from medical help, and goes back there', async () => {
  const { suite } = await openApp({ as: 'P1002', company: 'AMBRA' })
  await page.getByRole('tab', { name: 'Medical help' }).click()
  await page.getByRole('button', { name: 'Organ donation Learn about it, and pledge' }).click()
  await expect.element(countOf('Eyes')).toBeVisible()
  await expectLarge()
  await page.getByRole('button', { name: 'Learn About Donation How it works, and common questions' }).click()
  await button('Common questions').click()
  await sees("Organ Donation FAQ's")
  await button('Close').click()
  await sees('A gift after life')
  await button('Close').click()

  // An empty refusal brings up the app's own error text. Only the first request is refused, so the
  // second tap opens the list.
  suite.trouble('latestDonorList', { refuse: '' })
  await page.getByRole('button', { name: 'Champions People who have pledged recently' }).click()
  await told('Some error in fetching data.')
  await page.getByRole('button', { name: 'Champions People who have pledged recently' }).click()
  await sees('Ramesh Bhatt')
  await expectLarge()
  await button('Close').click()
  // As after an answer that got lost.
  lookAgain.tell(true)
  await expect.element(button('Back to medical help')).toBeVisible()
  // Runs the handler that the organ view registered, which calls the `onBack` it was given and so
  // returns to the tab.
  backButtonHandler()
  await expect
    .element(page.getByRole('button', { name: 'Organ donation Learn about it, and pledge' }))
    .toBeVisible()
})

test('the ticks survive both editors, and a pledge brings the badge and raises the counts', async () => {
  const { suite } = await openOrgans('P1002')
  await expect.element(countOf('Eyes')).toHaveTextContent('1,481')
  await button('Pledge your organs').click()
  await button('Pledge').click()
  await marks('Please select at least one organ.')
  // The whole body replaces Liver and Lungs, so it alone is left ticked.
  for (const name of ['Liver', 'Lungs', 'Whole body']) await organ(name).click()
  expect(ticked()).toEqual(['Whole body'])
  // Eyes pushes out the whole body, Skin and Heart join it, and the second tap on Skin removes it
  // again. Eyes and Heart remain, which is what the checks after both editors expect.
  for (const name of ['Eyes', 'Skin', 'Heart', 'Skin']) await organ(name).click()
  await expectLarge()

  await bloodGroup.getByRole('button').click()
  await search('Blood group', 'O-', 'O-')
  // Leaving the editor with a changed choice asks first. Once discarded, O- must not reach the
  // sheet, which still shows O+ from the profile.
  await button('Cancel').click()
  await button('Discard').click()
  await expect.element(bloodGroup).toHaveTextContent('O+')
  await bloodGroup.getByRole('button').click()
  await search('Blood group', 'B+', 'B+')
  await button('Ok').click()
  await expect.element(bloodGroup).toHaveTextContent('B+')

  await contact.getByRole('button', { name: 'Add' }).click()
  await search('Relation', 'Son', 'Son')
  await search('Country', 'India', 'India')
  await search('State', 'Kerala', 'Kerala')
  for (const [name, text] of Object.entries({
    'Contact person': 'Anand Gokhale',
    'Contact number': '9822012345',
    'Address line': '4 Beach Road',
    'Pin code': '682001',
  }))
    await page.getByRole('textbox', { name }).fill(text)
  await button('Save').click()
  await told('saved')
  await expect.element(contact).toHaveTextContent('Anand Gokhale, 9822012345')
  // The sheet beneath has kept its choice while two other sheets opened and closed above it.
  expect(ticked()).toEqual(['Eyes', 'Heart'])

  // The first attempt is refused. It must neither show the badge nor lose the ticks, as the second
  // attempt sends them without any new tap on an organ.
  suite.trouble('saveOrganDonation', { refuse: 'Not today.' })
  await pledge()
  await told('Not today.')
  await expect.element(page.getByText('Organ donor')).not.toBeInTheDocument()
  await pledge()
  await told('Thank you for your pledge.')
  // The ids stand in the order of the taps, Eyes as 2 and Heart as 3, and the blood group is the
  // one chosen in the editor, not the O+ of the profile.
  expect(suite.last('saveOrganDonation')).toEqual({ organIds: [2, 3], bloodGroupId: '3' })
  await expect.element(page.getByText('Organ donor')).toBeVisible()
  // The count was 1,481 when the dashboard opened, so this proves that the list was loaded again
  // after the pledge.
  await expect.element(countOf('Eyes')).toHaveTextContent('1,482')
  await button('View Your Pledge').click()
  // Polled, because the sheet opens only after the pledged organs have arrived.
  await expect.poll(ticked).toEqual(['Eyes', 'Heart'])
})

test('a donor sees the pledge frozen, and adds to it on the pledge page', async () => {
  const { suite } = await openOrgans('P1001')
  await button('View Your Pledge').click()
  await expect.element(organ('Heart')).toBeDisabled()
  await button('Add organs').click()
  await expect.element(organ('Heart')).toBeEnabled()
  // Organs already pledged stay locked on this page, while the others can be ticked.
  await expect.element(organ('Eyes')).toBeDisabled()
  await expectLarge()
  await button('Pledge').click()
  // Organs pledged earlier are ticked but do not count as a choice, so there is nothing to send
  // yet.
  await marks('Please select at least one organ.')

  await organ('Whole body').click()
  // While the whole body is chosen, the earlier pledge of Eyes and Kidneys loses its ticks, though
  // it is not withdrawn.
  expect(ticked()).toEqual(['Whole body'])
  await organ('Heart').click()
  // Heart replaces the whole body, and with that the ticks of the two pledged organs return.
  expect(ticked()).toEqual(['Eyes', 'Heart', 'Kidneys'])
  await pledge()
  await told('Thank you')
  // Only the new organ is sent, not the two that were pledged before.
  expect(suite.last('saveOrganDonation').organIds).toEqual([3])
  await expect.element(organ('Heart')).toBeDisabled()

  await organ('Whole body').click()
  await pledge()
  await told('Thank you')
  // Back on the dashboard the sheet must show the new state, with no way to add more. Going
  // forward again leads to the pledge page, which must know it too.
  history.back()
  await expect.element(countOf('Eyes')).toBeVisible()
  await button('View Your Pledge').click()
  await expect.element(page.getByRole('dialog', { name: 'Your pledge' })).toBeVisible()
  expect(ticked()).toEqual(['Whole body'])
  await expect.element(button('Add organs')).not.toBeInTheDocument()
  history.forward()
  await sees('You have pledged your whole body.')
})

test('the organs keep their place when the emergency contact comes late', async () => {
  // Running animations are cancelled first, or the position would be that of a moving sheet.
  // Rounding hides fractions of a pixel.
  const top = () => {
    // On a busy machine the sheet is still on its way up.
    for (const animation of document.getAnimations()) animation.cancel()
    return Math.round(organ('Eyes').element().getBoundingClientRect().top)
  }
  const { suite } = await openOrgans('P1001')
  // Holds the contact back until the rest has settled, so that the position can be measured both
  // without it and with it.
  const release = suite.hold('getPensionerEmergencyContact')
  await button('View Your Pledge').click()
  await untilCalm(suite)
  const before = top()
  release()
  await expect.element(contact).toHaveTextContent('Sudha Bhatt')
  expect(top()).toBe(before)
})

test('a blood group and an emergency contact that are refused are not taken for none', async () => {
  const { suite } = await openOrgans('P1001')
  suite.trouble('getPensionerEmergencyContact', { refuse: 'The contacts are being moved.' })
  suite.trouble('getAboutMeDetails', { refuse: 'Profiles are being moved.' })
  await button('View Your Pledge').click()
  await sees('The contacts are being moved.')
  // "Add" is what a user without a contact is offered. After a refusal it would wrongly suggest
  // that there is none.
  expect(button('Add').elements()).toEqual([])
  await sees('Profiles are being moved.')
  // The line for the blood group stands above the contact, so the last Retry belongs to the
  // contact. The one left over is then that of the blood group.
  await button('Retry').last().click()
  await expect.element(contact).toHaveTextContent('Sudha Bhatt')
  await button('Retry').click()
  await expect.element(button('Retry')).not.toBeInTheDocument()
})

test("the master's marks are no pledge and its codes serve as names, and a pledge that doesn't load is not shown as empty", async () => {
  await openApp({
    as: 'E1001',
    company: 'AMBRA',
    route: 'pensionerOrganDashboardLayout',
    // The list marks the whole body as pledged and gives no names. The mark must be dropped, and
    // "fullbody" and "eyes" must read as "Whole body" and "Eyes".
    prepare: suite =>
      suite.alter('getOrganMasterWithDonorCount', () => [
        { organId: 1, organCode: 'fullbody', hasDonated: true },
        { organId: 2, organCode: 'eyes' },
      ]),
  })
  await button('Pledge your organs').click()
  await expect.element(organ('Whole body')).not.toBeChecked()
  await expect.element(organ('Eyes')).toBeVisible()

  await openApp({
    as: 'P1001',
    company: 'AMBRA',
    route: 'pensionerOrganDashboardLayout',
    // Refused nine times, since a tap asks again for a list that has failed, and a single refusal
    // could be used up before it.
    prepare: suite => suite.trouble('getDonatedOrganList', { refuse: '', times: 9 }),
  })
  await button('View Your Pledge').click()
  await told('Some error occurred while fetching data.')
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
})

test('the banners move on, but stand still for those who want less motion', async () => {
  await openOrgans('P1001')
  await sees('Your eyes can let two people see.')
  await button('Pause').click()
  await expect.element(button('Play')).toBeVisible()

  // The real function is taken out before the spy replaces it, as the mock would otherwise call
  // itself. A query about motion is turned into "all", which matches.
  const { matchMedia } = window
  const spy = vi
    .spyOn(window, 'matchMedia')
    .mockImplementation(query => matchMedia(/motion/.test(query) ? 'all' : query))
  // Restores the real function even when a check below fails.
  onTestFinished(() => spy.mockRestore())
  await openOrgans('P1001')
  await expect.element(button('Play')).toBeVisible()
  // Longer than the 2.5 seconds of one step, so a carousel that was moving would have left its
  // first text.
  await pause(3000)
  expect(page.getByText('One donor can save eight lives.').element()).toBeVisible()
})

test("a confirmation's title may be markup, which is sanitised", async () => {
  await openOrgans('P1001')
  // The prefix marks the rest as markup. The tag is kept, but its click handler must be gone.
  showSecondPopup('pensionerPledgeConfirmationPopup', { title: 'Code5<em onclick="steal()">Sure?</em>' })
  await sees('Sure?')
  expect(page.getByText('Sure?').element().outerHTML).toBe('<em>Sure?</em>')
})
