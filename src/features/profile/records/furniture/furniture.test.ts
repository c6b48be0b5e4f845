/*
 * Opens the whole app in a browser against a fake server and a fake device, and checks the
 * furniture page with the declaration of dependants on it. The prepare callbacks and the suite
 * change what the server answers, and the suite's record of requests shows what was really
 * fetched. The last test runs for two companies on different routes, as both reach the same
 * declaration.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { openApp } from '#tests/openApp'
import { region } from '#tests/profile'
import { button } from '#tests/taps'

const declaration = region('Dependent family members')
const popup = page.getByRole('dialog', { name: 'Declaration of dependants' })

test('shows records, their documents, and the dependants who were declared', async () => {
  const { suite } = await openApp({
    as: 'E1001',
    company: 'AMBRA',
    route: 'furniture',
    prepare: suite =>
      suite.alter('getFurnitureDetails', ([sofa, desk]) => {
        const [{ docName, docUrl }] = sofa.documents
        // The desk gets a document with the sofa's file name but another address, to test that
        // files aren't told apart by name alone.
        desk.documents = [{ docName, docUrl: `${docUrl}?of=desk` }]
      }),
  })
  await expect.element(region('Sofa set')).toHaveTextContent(/5 Mar 2024.*48,500\.50/)
  // Opens the document and returns the queries of all requests for it so far; waiting for one more
  // opened file keeps the count from being read too early.
  const viewed = async (item: string) => {
    const before = fakeDevice.opened.length
    await region(item).getByRole('button', { name: 'View Invoice for the sofa.pdf' }).click()
    await expect.poll(() => fakeDevice.opened).toHaveLength(before + 1)
    return suite.asked('stored/Invoice for the sofa.pdf').map(({ query }) => query.of)
  }
  expect(await viewed('Sofa set')).toEqual([undefined])
  // The second viewing opens the file without a new request, so the list hasn't grown.
  expect(await viewed('Sofa set')).toEqual([undefined])
  // Another document of the same name, which takes the first one's place on the phone.
  expect(await viewed('Writing desk')).toEqual([undefined, 'desk'])
  // The desk's file has replaced the sofa's, so the sofa's must be fetched again.
  expect(await viewed('Sofa set')).toEqual([undefined, 'desk', undefined])
  await region('Writing desk')
    .getByRole('button', { name: /^Download/ })
    .click()
  await expect.element(page.getByText('File downloaded successfully')).toBeVisible()
  await button('Close').click()
  // Pictures aren't asked for until the details are opened.
  expect(suite.asked('getPics')).toEqual([])
  await button('View details').click()
  await expect.element(popup).toHaveTextContent(/Radha Nair.*Aditya Nair/)
  await expect.element(popup).not.toHaveTextContent(/Vivek|Submit/)
})

test('a dependant whose name is missing counts', async () => {
  await openApp({
    as: 'E1001',
    company: 'AMBRA',
    route: 'furniture',
    prepare: suite =>
      suite.alter('getDependentFamilyMembers', dependants => {
        // With the name gone, the popup falls back to 'Family member' and still lists the
        // relation.
        for (const one of dependants) delete one.name
      }),
  })
  await button('View details').click()
  await expect.element(popup).toHaveTextContent(/Family member.*Mother/)
})

test.each([
  ['AMBRA', 'furniture'],
  ['DEMO', 'undertaking'],
] as const)('in %s the declaration of dependants ends the warning at home', async (company, route) => {
  const { suite } = await openApp({ as: 'E1011', company, route })
  // Used twice, because closing the popup without submitting unticks the box.
  const agree = async () => {
    await declaration.getByRole('checkbox').click()
    await declaration.getByRole('button', { name: 'Agree' }).click()
  }
  // Nobody declares that they have no dependants because these were refused.
  suite.trouble('getDependentFamilyMembers', { refuse: 'Your family details are being corrected.' })
  await agree()
  await expect.element(popup).toHaveTextContent('Your family details are being corrected.')
  // Submit stays disabled while the list is refused, and Retry then brings the dependants.
  await expect.element(button('Submit')).toBeDisabled()
  await button('Retry').click()
  await expect.element(popup).toHaveTextContent('Radha Qureshi')
  await popup.getByRole('button', { name: 'Close' }).click()
  await expect.element(declaration.getByRole('checkbox')).not.toBeChecked()
  await agree()
  await button('Submit').click()
  await expect.element(declaration).toHaveTextContent('Agreed on 26 Dec 2026')

  let isAgree: unknown
  // The callback changes nothing; it only notes the isAgree that the server is about to send.
  suite.alter('declarationPopUpDetails', ({ content }) => {
    isAgree = content[0].isAgree
  })
  // Reopening with the same suite keeps the submitted declaration, so the home page sees isAgree
  // as 1 and gives no warning.
  await openApp({ as: 'E1011', company, suite })
  await expect.poll(() => isAgree).toBe(1)
  await expect.element(page.getByText(/You have not agreed/)).not.toBeInTheDocument()
})
