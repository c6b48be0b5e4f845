/*
 * Checks in the browser that a refused request is told apart from an empty answer. Each row of the
 * table names a company, a route, a section and the request to refuse. While it is refused the
 * page must give the reason; after a retry it must offer changes again. The last test takes the
 * opposite case, a refusal that means there is nothing yet.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { openApp } from '#tests/openApp'
import { openSection } from '#tests/profile'
import { button, sees } from '#tests/taps'

const main = page.getByRole('main')
const changing = main.getByRole('button', { name: /^\s*(Edit|Add|Nominate|Upload)/ })
const nothingYet = main.getByText(/Not given|No .* yet|No data found|no saved nominations/i)

test.each([
  ['DEMO', 'co_ordinates', '', 'geCordinateDetails'],
  ['DEMO', 'co_ordinates', '', 'getEDFieldConfig'],
  ['NEXT', 'aboutMe', '', 'getEDFieldConfig'],
  ['DEMO', 'aboutMe', 'Personal details', 'getAboutMeDetails'],
  ['DEMO', 'aboutMe', 'Bank details', 'getAboutMeDetails'],
  ['DEMO', 'aboutMe', 'Profile picture', 'getAboutMeDetails'],
  ['NEXT', 'aboutMe', 'Personal details', 'getAboutMasterDetails'],
  ['DEMO', 'family', 'Family members', 'getFamilyDetails'],
  ['DEMO', 'family', 'Nominations', 'getNominationMaster'],
  ['DEMO', 'family', 'Nominations', 'getNominationDetails'],
  ['DEMO', 'family', 'Identity Details', 'getFamilyMemberIdentityDetails'],
  ['DEMO', 'id_proofs', 'Visas', 'getAboutMeDetails'],
  ['DEMO', 'skills_qua', 'Skills', 'getAboutMeDetails'],
  ['DEMO', 'privacy_setting', 'Who sees what', 'getAboutMeDetails'],
] as const)(
  'in %s, %s %s: what is refused for a reason is not taken for nothing',
  async (company, route, section, key) => {
    const { suite } = await openApp({
      as: 'E1001',
      company,
      route,
      // Refused up to 99 times, so that a page which asks more than once doesn't get through by
      // itself.
      prepare: suite => suite.trouble(key, { refuse: 'The records are being moved.', times: 99 }),
    })
    if (section) await openSection(section)
    await expect.element(main.getByText('The records are being moved.').first()).toBeVisible()
    // This looks once and doesn't wait, so it has to follow the wait for the reason: before that,
    // an unfinished page would pass too.
    expect([...changing.elements(), ...nothingYet.elements()]).toEqual([])

    // The refusal must end before Retry is pressed, or the retry would be refused as well.
    suite.trouble(key, { times: 0 })
    await button('Retry').first().click()
    await expect.element(changing.first()).toBeEnabled()
    await expect.element(main.getByText('The records are being moved.')).not.toBeInTheDocument()
  },
)

test('where there is nothing yet one can add it', async () => {
  await openApp({
    as: 'E1001',
    route: 'co_ordinates',
    // The reason 'No data found' counts as an empty answer, so the page offers to add a contact.
    prepare: suite => suite.trouble('geCordinateDetails', { refuse: 'No data found' }),
  })
  await sees('No emergency contact yet')
  await button('Add emergency contact').click()
  await expect.element(page.getByLabelText('Contact person')).toBeVisible()
})
