/*
 * Walks through the medical help tab in a real browser and checks both what the screens show and
 * what was asked of the service. The first test covers the paged hospital list, its search by city
 * and the officers' circles. The second opens the policies one after another, with a failed first
 * read of the assist cover.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { expectLarge, openTab } from '#tests/pensioner'
import { policyCard } from '#tests/policyWalks'
import { choose } from '#tests/profile'
import { button } from '#tests/taps'

const dialog = page.getByRole('dialog')

test('lists hospitals page by page and by city, and the nodal officers', async () => {
  const { suite } = await openTab('Medical help')
  await button(/^Medical emergency/).click()
  await expect.element(page.getByText('Sanjeevan Hospital, Pune')).toBeVisible()
  await expectLarge()
  // Scrolling to the status element at the list's end brings on the next page. The poll below
  // repeats this until the clinic from page 2 is found. `query()` gives null for a missing
  // element, so early rounds don't throw.
  const lastAtTheEnd = () => {
    dialog.getByRole('status').query()?.scrollIntoView()
    return page.getByText('Riverside Clinic, Mysuru').query()
  }
  await expect.poll(lastAtTheEnd).not.toBeNull()

  const city = page.getByRole('textbox', { name: 'Search by city' })
  await city.fill('ko')
  await expect.element(page.getByText('Type at least 3 letters of the city.')).toBeVisible()
  // Both input events are sent without a wait between them, which `fill` would bring. Only "koch"
  // may reach the service, as the list of queries below shows.
  for (const value of ['koc', 'koch'])
    Object.assign(city.element(), { value }).dispatchEvent(new InputEvent('input', { bubbles: true }))
  await expect.element(page.getByText('Sanjeevan Hospital, Pune')).not.toBeInTheDocument()
  await expect.element(page.getByText('Sanjeevan Hospital, Kochi')).toBeVisible()
  await expectLarge()
  await city.fill('Cochin')
  await expect.element(dialog).toHaveTextContent('Try another name of the city')
  await button('Clear').click()
  await expect.element(page.getByText('Sanjeevan Hospital, Pune')).toBeVisible()
  // "ko" is missing here because it is too short to search for. "Cochin" finds nothing but is
  // asked for, and clearing the field asks for page 1 again without a city.
  expect(suite.asked('hospitalDetails').map(({ query }) => [query.PageIndex, query.City])).toEqual([
    ['1', undefined],
    ['2', undefined],
    ['1', 'koch'],
    ['1', 'Cochin'],
    ['1', undefined],
  ])

  await page.getByRole('tab', { name: 'Nodal officers' }).click()
  await choose('Circle', 'Karnataka')
  await expect.element(page.getByText('Vinod Hegde')).toBeVisible()
  await expect.element(page.getByText('Vinod Pawar')).not.toBeInTheDocument()
  await choose('Circle', 'All circles')
  await expect
    .element(page.getByRole('article').filter({ hasText: 'Vinod Pawar' }))
    .toHaveTextContent(/Maharashtra.*PF Index\s*5002\s*Email\s*-\s*Mobile Number\s*9822005002/)
  await expectLarge()
})

test('explains the policies, and reads the assist cover until that has once succeeded', async () => {
  const { suite } = await openTab('Medical help')
  await expect.element(button(/^Ambra Elite/)).toBeVisible()
  await expectLarge()
  // The first read fails, yet the policy's points must still be listed, as they don't depend on
  // the cover.
  suite.trouble('getHealthAssistPolicyDetails', { status: 500 })
  await button(/^Ambra Health Assist/).click()
  await expect.element(dialog).toHaveTextContent('Your cover did not load')
  await expect.element(dialog.getByRole('listitem').first()).toBeVisible()
  await button('Close').click()
  for (const [policy, text] of [
    ['Ambra Health Assist', '₹14,00,000'],
    ['Ambra Health Care', '₹5,00,000'],
    ['Ambra Elite', 'adds to your other cover'],
    ['Ambra Health Assist', '₹14,00,000'],
  ]) {
    await button(new RegExp(`^${policy}`)).click()
    await expect.element(dialog).toHaveTextContent(text!)
    await expectLarge()
    await button('Close').click()
  }
  await button(/^Ambra Elite/).click()
  await button('See plans and enrol').click()
  await expect.element(policyCard('Elite')).toBeInViewport({ ratio: 1 })
  // The assist policy was opened three times: one read failed, one succeeded, and the last opening
  // used the remembered answer. That makes two requests. The year below follows from a current day
  // in 2026.
  expect(suite.asked('getHealthAssistPolicyDetails')).toHaveLength(2)
  expect(suite.last('getHealthAssistPolicyDetails')).toEqual({ PolicyYear: '2026-2027' })
})
