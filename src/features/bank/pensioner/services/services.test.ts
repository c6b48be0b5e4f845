/*
 * Runs the services tab against the fake server and device: saving documents, failures while
 * saving, consent to flight booking, and replies with parts left out. Files are checked by their
 * contents as well as their names. Replies are changed through the suite just before the tap that
 * fetches them, or in prepare when the tab needs them while it opens.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { encryptText } from '#server/crypto'
import { expectLarge, openTab } from '#tests/pensioner'
import { choose } from '#tests/profile'
import { button, told } from '#tests/taps'

/** Opens the file that was just saved, and gives its text. */
async function opened(name: string) {
  await button('Open').click()
  // Polled because the opening finishes some time after the tap. The name must match the last file
  // opened, so an earlier document can't pass for this one.
  await expect.poll(() => fakeDevice.opened.at(-1)).toBe(`file:///${name}`)
  return fakeDevice.saved.at(-1)!.file.text()
}

test('saves the latest slip, an earlier one, the advice and the identity card', async () => {
  await openTab('Slips & services')
  // The latest slip at opening is December's, so the suite's day is at least the 12th, the cut-off
  // at opening.
  await expect.element(page.getByText('December 2026')).toBeVisible()
  await expectLarge()
  await button('Save this slip').click()
  expect(await opened('Pension slip Dec 2026.pdf')).toMatch(/^%PDF.*Ramesh Bhatt.*Net pension: Rs 54,918/s)
  await button(/^Payment advice/).click()
  expect(await opened('Pension payment advice.pdf')).toContain('Basic pension: Rs 48,600')
  await button(/^Identity card/).click()
  expect(await opened('Pensioner identity card.pdf')).toContain('Retired on 30 Sep 2024')

  await button('View all slips').click()
  await expect.element(button('Save: December 2026')).toBeInTheDocument()
  await expectLarge()
  await choose('Financial year', '2024-2025')
  // The pensioner retired on 30 September 2024, so that financial year starts with September's
  // slip and has none for August.
  await expect.element(button('Save: August 2024')).not.toBeInTheDocument()
  await button('Save: September 2024').click()
  await opened('Pension slip Sep 2024.pdf')
  await choose('Financial year', '2026-2027')
  await expect.element(button('Save: November 2026')).toBeInTheDocument()
  // Choosing a year, even the running one, moves the cut-off day from 12 to 27. December was
  // listed at opening and is now gone, which places the suite's day between the 12th and the 26th.
  await expect.element(button('Save: December 2026')).not.toBeInTheDocument()
})

test('says why a slip was not saved', async () => {
  const { suite, online } = await openTab('Slips & services')
  // The slip's reply is fine but its file doesn't exist, so the popup tells the general text for
  // slips. The refusal further down brings its own message, which is told instead.
  suite.alter('getPensionSlip', slip => ({ ...slip, fileUrl: '/suite/files/stored/gone.pdf' }))
  await button('Save this slip').click()
  await told('Failed to download pension slip for this month, please try again later')
  suite.trouble('getPensionSlip', { reply: { code: 0, Message: 'The slip is being prepared.' } })
  await button('Save this slip').click()
  await told(/^Please note\s*The slip is being prepared\./)
  online(false)
  await button('Save this slip').click()
  await told(/^Please note\s*Check your network connection and try again\./, 'Cancel')
  // None of the three failures may leave a file behind.
  expect(fakeDevice.saved).toEqual([])
})

test('every consent leads to the agencies, also on later openings', async () => {
  const { suite } = await openTab('Slips & services')
  await button(/^Flight booking/).click()
  const boxes = page.getByRole('checkbox')
  await boxes.nth(0).click()
  await boxes.nth(2).click()
  // Two of the three statements are ticked, and the middle one still holds the button back.
  await expect.element(button('Agree and continue')).toBeDisabled()
  await expectLarge()
  await boxes.nth(1).click()
  await button('Agree and continue').click()
  await expect.element(page.getByRole('dialog').last()).toHaveTextContent('No flight is booked yet')
  await button('Choose an agency').click()
  await button('Sahyadri Travels').click()
  expect(await (await fetch(fakeDevice.opened[0]!)).text()).toContain('<h1>Sahyadri Travels</h1>')
  await expectLarge()
  await button('Close').click()

  // Now one agency has an address that can't be opened as a web page, and the other has no name
  // and an address without a scheme.
  suite.alter('consentDetail', ({ agencies }) => {
    agencies[0].webUrl = 'javascript:alert(1)'
    agencies[1] = { webUrl: 'www.bluekite.example/book' }
  })
  await button(/^Flight booking/).click()
  await button('bluekite.example').click()
  expect(fakeDevice.opened.at(-1)).toBe('https://www.bluekite.example/book')
  // Without a usable address the agency is still listed, but as plain text and not as a button.
  await expect.element(button('Sahyadri Travels')).not.toBeInTheDocument()
})

test.each([
  ['names no retirement', { pensionPayingBranch: { attributeUnitDescription: 'Camp, Pune' } }],
  ['is refused', undefined],
])('every service stays open where the record of the branch %s', async (_, details) => {
  const { input: encryptedText, syncVal } = encryptText(JSON.stringify(details ?? {}))
  // With details the reply is a success whose record lacks empDetail; without them it is a
  // refusal. Both leave the retirement unknown.
  const reply = details ? { code: 1, data: { encryptedText, syncVal } } : { code: 0, Message: 'Not now.' }
  await openTab('Slips & services', {
    prepare: suite => suite.trouble('getPensionPayingBranchDetail', { reply, times: 9 }),
  })
  await button('Save this slip').click()
  // An unknown retirement limits nothing, so December's slip is offered as before.
  await opened('Pension slip Dec 2026.pdf')
  await expect.element(button('View all slips')).toBeEnabled()
  await expect.element(button(/^Identity card/)).toBeVisible()
})

test('without notes the booking stays off', async () => {
  await openTab('Slips & services', { prepare: suite => suite.alter('consentNote', () => []) })
  await button(/^Flight booking/).click()
  await expect.element(page.getByText('Booking is not open')).toBeVisible()
  // An empty list of notes leaves nothing to agree to, and that must not count as every statement
  // being ticked.
  await expect.element(button('Agree and continue')).toBeDisabled()
})
