/*
 * Plays a photo change from both sides against the fake server: a pensioner sends a picture, then
 * a manager decides on it. The same suite is handed from one openBank to the next, so that the
 * request sent by one user is there for the other. The first test follows an approval by the
 * paying branch's manager. The second chooses another branch, meets refusals on the way and ends
 * with a rejection that the pensioner can read.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { user } from '#base/user'
import { fakeDevice } from '#device/fake'
import type { Suite } from '#suite/suite'
import { expectLarge, openBank, search } from '#tests/pensioner'
import { picture } from '#tests/pictures'
import { fill } from '#tests/profile'
import { button, marks, sees, told } from '#tests/taps'

const dialog = page.getByRole('dialog')

async function choosePhoto() {
  await button('Change photo').click()
  // The fake device must hold the file before the picker is tapped, since the tap is what asks for
  // it.
  fakeDevice.file = picture('me.jpg')
  await button('Choose a picture').click()
}

async function submit() {
  await button('Submit').click()
  await told('Your picture has been sent for approval.')
}

async function openCard(as: string, suite: Suite) {
  await openBank(as, { suite, route: 'approvals' })
  await button(/^Pensioner Profile/).click()
  await button(/^Ramesh Bhatt P1001 New profile picture/).click()
}

test("a photo waits for the paying branch's manager, who sees it and approves it", async () => {
  const { suite } = await openBank('P1001')
  await choosePhoto()
  await expect.element(dialog).toHaveTextContent('Mr Sanjay Kulkarni')
  await expectLarge()
  await submit()
  await button('Change photo').click()
  await expect.element(page.getByAltText('Your new picture')).toBeInTheDocument()
  // While the first picture waits for its decision, the dialog shows it and offers no second
  // sending.
  await expect.element(button('Submit')).not.toBeInTheDocument()

  await openCard('M1001', suite)
  await button('Approve', page.getByRole('article')).click()
  await expect.element(dialog.getByAltText('New picture')).toBeVisible()
  await button('Approve', dialog).click()
  await sees('The request has been approved.')
  await openBank('P1001', { suite })
  // The bank has been opened afresh as the pensioner, so this checks that the approved picture has
  // become the user's own.
  expect(user?.EmployeePhoto).toMatch(/me\.jpg$/)
})

test('another branch is searched for, and its manager rejects the photo with a comment', async () => {
  const { suite } = await openBank('P1001')
  await choosePhoto()
  // Set before the other branch is chosen, so that the fetch of the branches meets this refusal
  // and its message is shown.
  suite.trouble('getAttributes', { reply: { code: 0, message: 'The branches are being moved.' } })
  await page.getByRole('radio', { name: 'Another branch' }).click()
  await marks('The branches are being moved.')
  await page.getByRole('combobox', { name: 'Search Branch' }).click()
  await expect.poll(() => page.getByRole('option').elements()).toHaveLength(50)
  await search('Search Branch', 'lona', 'Lonavala (00414)')
  await marks('This branch has no manager at present.')
  await expect.element(button('Retry')).not.toBeInTheDocument()
  await expectLarge()
  await button('Submit').click()
  // Submit was tapped for a branch without a manager, and no upload may have gone out, as there is
  // no approver to name.
  expect(suite.asked('uploadPensionerProfilePic')).toEqual([])
  await search('Search Branch', 'KOTH', 'Kothrud, Pune (00413)')
  await expect.element(dialog).toHaveTextContent('Ms Deepa Menon')
  await submit()

  await openCard('H1001', suite)
  await button('View').click()
  await expect
    .element(page.getByAltText('New picture'))
    .toHaveAttribute('src', expect.stringContaining('me.jpg'))
  const reject = dialog.getByRole('button', { name: 'Reject' })
  await reject.click()
  // The first tap on Reject has no comment, so it stops at the form's own check.
  await marks('Comment are mandatory when you are rejecting')
  await fill('Comment', 'Too dark')
  // The reply to the rejection gets lost, yet the dialog must close and the request must leave the
  // list.
  suite.trouble('approvePensionerProfilePic', { isLost: true })
  await reject.click()
  await expect.element(dialog).not.toBeInTheDocument()
  await expect.element(page.getByText('New profile picture', { exact: false })).not.toBeInTheDocument()
  // Arrays must match in length here, so this also proves that the rejection was sent once:
  // neither the tap without a comment nor the lost reply added another request.
  expect(suite.asked('approvePensionerProfilePic').map(({ body }) => body)).toMatchObject([
    { isApproved: false, comment: 'Too dark' },
  ])

  await openBank('P1001', { suite })
  await button('Change photo').click()
  await expect.element(dialog).toHaveTextContent('Your last picture was rejected. Too dark')
  await expect.element(button('Submit')).toBeVisible()
})
