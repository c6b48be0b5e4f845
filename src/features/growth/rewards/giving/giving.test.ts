/*
 * Walks through giving and deciding badges in the running app against a fake server, the suite. A
 * suite handed from one `openApp` to the next keeps its state, so one test can give as E1001,
 * decide as M1001 and look as E1003. Company NEXT has the form with impact and reach; the other
 * tests use the form with the list of badges. Replies are altered or broken on the suite to reach
 * refusals, failures and lost answers.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { launch } from '#features/home/menu/launch'
import { navigate } from '#frame/pages'
import type { Suite } from '#suite/suite'
import { longScreen } from '#tests/longScreen'
import { openApp } from '#tests/openApp'
import { cards, confirmWith, expectAlert, pickColleague, tile } from '#tests/rewardWalks'
import { scrollTo } from '#tests/scrollTo'
import { button, marks, sees } from '#tests/taps'

/**
 * The colon is useful: the sheet splits a request's description at colons, and the reason has one
 * of its own.
 */
const reason = 'Ratio 3:1 held all week'
const radio = (name: string) => page.getByRole('radio', { name })
const title = (name: string) => page.getByRole('heading', { level: 1, name })

/**
 * Gives Anita a badge that Sanjay has to approve, and returns the suite so that the caller can go
 * on as somebody else.
 */
async function giveTeamPlayer() {
  const { suite } = await openApp({ as: 'E1001', route: 'changePassword' })
  await launch('showRnrNewDashboard')
  await page.getByRole('main').getByRole('button', { name: 'Give a badge' }).last().click()
  await button('Team Player').click()
  await pickColleague('Anita')
  // Waits for the approvers, because the question further down names only those that have loaded
  // when Give is pressed.
  await expect
    .element(page.getByRole('region', { name: 'Approval process' }))
    .toHaveTextContent('Sanjay Kulkarni')
  await page.getByLabelText('Reason').fill(reason)
  await button('Give').click()
  await sees('It has to be approved first, by Sanjay Kulkarni.')
  await confirmWith('Give')
  await expect.element(page.getByText('Your Team Player for Anita waits for approval.')).toBeVisible()
  // The form is emptied only after a badge was given, so this also shows that no refusal came
  // back.
  await expect.element(page.getByLabelText('Reason')).toHaveValue('')
  return suite
}

/**
 * Signs in as the manager M1001 on the same suite, and stops at the open sheet once the receiver
 * has loaded into it.
 */
async function openSheet(suite: Suite, request: RegExp, company?: string) {
  await openApp({ as: 'M1001', route: 'approvals', suite, company })
  await button(/^Badge \d/).click()
  // The request may be below the visible part of the list, so it is scrolled to first.
  await (await scrollTo(button(request))).click()
  // Nobody decides on the card, which doesn't say for whom the badge is.
  await page.getByRole('article').getByRole('button', { name: 'Approve' }).click()
  // The text with the receiver comes from the sheet's own request, so its arrival also means that
  // Approve is enabled.
  await expect.element(page.getByRole('dialog')).toHaveTextContent(/For\s*Anita Joseph E1003/)
}

async function openBadge(suite: Suite, request: RegExp) {
  await openSheet(suite, request)
  await button('View details').click()
}

/** Whether the badge stands on home, in the feed, and in the receiver's and the giver's own rewards. */
async function placesOf(suite: Suite) {
  // One count for each place, in the order of the list: `[0, 0, 0, 0]` means that the badge shows
  // nowhere.
  const found = []
  for (const [as, route] of [
    ['E1003', 'home'],
    ['E1003', 'rnrLiveFeed'],
    ['E1003', 'rnrDashboardView'],
    ['E1001', 'rnrDashboardView'],
  ] as const) {
    await openApp({ as, route, suite })
    // Waits for some card to be there; otherwise a 0 could just mean that the page was still
    // loading.
    await expect.element(cards().first()).toBeInTheDocument()
    found.push(cards(reason).elements().length)
  }
  return found
}

async function anitasCount() {
  navigate('rnrLeaderBoard')
  const row = await scrollTo(button(/Anita Joseph \d+ badge/))
  // Takes the number out of the row: "Anita Joseph 4 badges" gives 4. The match must exist, as the
  // locator above asks for the same pattern.
  return Number(row.element().textContent.match(/(\d+) badge/)![1])
}

test('a badge that needs approval counts only once the manager has approved it', async () => {
  await longScreen()
  const suite = await giveTeamPlayer()
  // The reason and the receiver's code are sent under the server's names, without the colleague's
  // other fields.
  expect(suite.last('rnrAllocateBadge')).toEqual({
    allocatedEmployeeCode: 'E1003',
    description: reason,
    badgeId: 1,
  })
  // Read after the badge was given but before it is approved, so the one added at the end can only
  // come from the approval.
  const before = await anitasCount()
  expect(await placesOf(suite)).toEqual([0, 0, 0, 0])

  // With no status in the reply the page must still offer its buttons, because the request came
  // from the inbox with actions on.
  suite.alter('rnrGetNomineeDetailstoApprover', request => {
    delete request.status
  })
  await openBadge(suite, /^Priya Nair E1001 Team Player/)
  await expect
    .element(page.getByRole('region', { name: 'Nominee' }))
    .toHaveTextContent(/Anita Joseph.*Ratio 3:1/)
  await button('Approve').click()
  await expect.element(page.getByText('Are you sure you want to approve this nominee?')).toBeVisible()
  await confirmWith('Approve')
  // Going back follows only after the decision was sent, so the places below are read when it is
  // already in effect.
  await expect.poll(() => location.hash).toBe('#approvals')

  expect(await placesOf(suite)).toEqual([1, 1, 1, 1])
  expect(await anitasCount()).toBe(before + 1)
})

test('nobody approves a badge without knowing for whom it is', async () => {
  const { suite } = await openApp({ as: 'M1001', route: 'approvals' })
  // Breaks the request that tells the receiver; the sheet itself still opens from the list's
  // record.
  suite.trouble('rnrGetNomineeDetailstoApprover', { status: 500 })
  await button(/^Badge \d/).click()
  await button(/^Rahul Desai E1002 Team Player/).click()
  await page.getByRole('article').getByRole('button', { name: 'Approve' }).click()
  const dialog = page.getByRole('dialog')
  await expect.element(dialog.getByRole('button', { name: 'Retry' })).toBeVisible()
  // The sheet passes `canApprove` only with a loaded request, so a failed one keeps the button
  // off.
  await expect.element(dialog.getByRole('button', { name: 'Approve' })).toBeDisabled()
  await dialog.getByRole('button', { name: 'Retry' }).click()
  await expect.element(dialog).toHaveTextContent(/For\s*Imran Sheikh E1006/)
  // The tap on the card opened the sheet and sent no decision.
  expect(suite.asked('approvals')).toEqual([])
  await expect.element(dialog.getByRole('button', { name: 'Approve' })).toBeEnabled()
})

test('a rejection needs a comment, and the badge then stands nowhere', async () => {
  await longScreen()
  const suite = await giveTeamPlayer()
  await openBadge(suite, /^Priya Nair E1001 Team Player/)
  // Pressed without a comment on purpose: the check marks the field and no question is asked.
  await button('Reject').click()
  await marks('Please enter comment')
  await page.getByLabelText('Comment').fill('That was the whole shift')
  await button('Reject').click()
  await confirmWith('Reject')
  await expect.poll(() => location.hash).toBe('#approvals')

  // A decided request has to be looked up by its status, since it no longer waits for the manager.
  await button('Filter').click()
  await page.getByLabelText('Status').selectOptions('Rejected')
  await button('Show requests').click()
  await (await scrollTo(button(/^Priya Nair E1001 Team Player/))).click()
  await button('View').click()
  await expect
    .element(page.getByRole('region', { name: 'Nominee' }))
    .toHaveTextContent(/Rejected.*the whole shift/)
  // The page is opened without actions for a request that is not pending, so neither status nor
  // showing it again brings the buttons back.
  expect(button('Approve').elements()).toEqual([])
  expect(await placesOf(suite)).toEqual([0, 0, 0, 0])
})

test('the form marks what is missing, and another badge takes the colleague away', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'allocateMedal' })
  // The expected message changes as each gap is filled: first the badge, then the colleague, then
  // the reason.
  const isRefused = async (message: string) => {
    await button('Give').click()
    await marks(message)
  }
  await isRefused('Select badge first.')
  // Without a badge the colleague field answers with an alert instead of a search.
  await page.getByRole('combobox', { name: 'Name or code' }).click()
  await expectAlert('Please select badge first.')
  await page.getByLabelText('Badge').selectOptions('Safety First')
  // The choice was made in the select, and the tile has to follow it.
  await expect.element(button('Safety First')).toHaveAttribute('aria-pressed', 'true')
  await isRefused('Select employee from auto complete drop down first.')
  await pickColleague('Rahul')
  await isRefused('Please provide reason to give this badge.')
  // Only the brackets are refused; the letter between them is not part of the message.
  await page.getByLabelText('Reason').fill('<b>')
  await isRefused('These characters cannot be used here: < >')

  await button('Problem Solver').click()
  await expect.element(button('Remove Rahul Desai')).not.toBeInTheDocument()
  // None of the refused attempts above may have reached the server.
  expect(suite.asked('rnrAllocateBadge')).toEqual([])

  await pickColleague('Rahul')
  await page.getByLabelText('Reason').fill(reason)
  // The server may write "no request" as 0 or null. Both are read as 0 and, with this message, as
  // a refusal.
  for (const requestId of [0, null]) {
    suite.trouble('rnrAllocateBadge', {
      reply: { code: 1, data: { requestId, outputMessage: 'No more badges are available.' } },
    })
    await button('Give').click()
    await confirmWith('Give')
    await expectAlert('No more badges are available.')
    // A refusal must not cost the giver the typed reason; the second round of the loop relies on
    // it too.
    await expect.element(page.getByLabelText('Reason')).toHaveValue(reason)
  }
  // Here the reply names no request at all, so its message is taken as success and the form is
  // emptied.
  suite.trouble('rnrAllocateBadge', { reply: { code: 1, data: { outputMessage: 'Rahul has it.' } } })
  await button('Give').click()
  await confirmWith('Give')
  await sees('Rahul has it.')
  await expect.element(page.getByLabelText('Reason')).toHaveValue('')
})

test('a badge that waits for approval is known though its answer got lost', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'allocateMedal' })
  await button('Team Player').click()
  await pickColleague('Anita')
  await page.getByLabelText('Reason').fill(reason)
  // The suite's answer is lost on the way, so the app has to find the badge in the user's requests
  // by receiver and reason.
  suite.trouble('rnrAllocateBadge', { isLost: true })
  await button('Give').click()
  await confirmWith('Give')
  await expect.element(page.getByLabelText('Reason')).toHaveValue('')
  // The badge was found by reading lists, not by sending the award a second time.
  expect(suite.asked('rnrAllocateBadge')).toHaveLength(1)
})

test('no form shows before it is known how the company gives badges', async () => {
  await openApp({
    as: 'E1001',
    company: 'NEXT',
    route: 'allocateMedal',
    // Set before the app opens, because the page asks for the configuration as soon as it is
    // shown.
    prepare: suite => suite.trouble('GetDashboardConfiguration', { status: 500 }),
  })
  await expect.element(button('Retry')).toBeVisible()
  // While the configuration is unknown neither form may appear, as this company's differs from the
  // usual one.
  expect(button('Give').elements()).toEqual([])
  await button('Retry').click()
  await expect.element(radio('Productivity')).toBeVisible()
  await expect.element(tile('Give a Vesk')).toHaveAttribute('aria-current', 'page')
  await expect.element(tile('Leaderboard')).toBeVisible()
})

test('impact and reach give the badge, within the department’s limit; the manager opens each file', async () => {
  const { suite } = await openApp({ as: 'E1001', company: 'NEXT', route: 'rnrLiveFeed' })
  await button('Give badge').click()
  await expect.element(title('Give a Vesk')).toBeVisible()
  // In this form the badge follows from impact and reach, so the colleague field first sends the
  // user to the impact.
  await page.getByRole('combobox', { name: 'Name or code' }).click()
  await expect.element(page.getByText('Please select business impact first.')).toBeVisible()
  await radio('Productivity').click()
  await expect.element(page.getByText('Productivity : More output from the same hours')).toBeVisible()
  await radio('Plant').click()
  await expect.element(page.getByText('Silver Vesk')).toBeVisible()

  await pickColleague('Vikram')
  // The limit is checked for the chosen colleague. The alert names the reason, and Give stays off
  // until somebody else is picked.
  await expect.element(page.getByRole('main').getByRole('alert')).toHaveTextContent('Maintenance has used up')
  await expect.element(button('Give')).toBeDisabled()
  await button('Remove Vikram Shetty').click()
  await pickColleague('Anita')
  await page.getByLabelText('Comment').fill(reason)
  // One character over the limit of 50, so the form has to refuse it.
  await page.getByLabelText('Certificate description').fill('x'.repeat(51))
  await button('Give').click()
  await expect.element(page.getByText('The most characters allowed: 50')).toBeVisible()
  await page.getByLabelText('Certificate description').fill('A steady week')
  // Each file holds its own name as text, which lets the manager's side tell which file was really
  // opened.
  fakeDevice.file = ['data.pdf', 'a.pdf'].map(name => new File([`in ${name}`], name))
  await button(/Attach a file/).click()
  await expect.element(button('View a.pdf')).toBeVisible()
  await button('Give').click()
  await confirmWith('Give')
  await expect.element(page.getByText('Your Silver Vesk for Anita waits for approval.')).toBeVisible()
  // Attachments are cleared with the rest of the form after a badge was given.
  expect(button('View a.pdf').elements()).toEqual([])

  await openSheet(suite, /^Priya Nair E1001 Silver Vesk/, 'NEXT')
  // On the manager's side the name carries a digit and an underscore in front, hence the `\d_` in
  // the pattern.
  await button(/^View \d_data\.pdf/).click()
  await expect.poll(() => fakeDevice.saved[0]?.file.text()).toBe('in data.pdf')
  await confirmWith('Open')
  await button('View details').click()
  await expect.element(title('Vesk Details')).toBeVisible()
  await button(/^View \d_a\.pdf/).click()
  // The second file is opened from the detail page, so both the sheet and the page are shown to
  // fetch the right one.
  await expect.poll(() => fakeDevice.saved[1]?.file.text()).toBe('in a.pdf')
})

test('a new impact keeps only a reach that it has, and the limit is checked for the new badge', async () => {
  const { suite } = await openApp({ as: 'E1001', company: 'NEXT', route: 'allocateMedal' })
  await radio('Culture').click()
  await radio('Team').click()
  await pickColleague('Anita')
  await expect.element(button('Give')).toBeEnabled()
  // Productivity also has the reach Team, so the choice survives and Give comes back once the new
  // badge passes its check.
  await radio('Productivity').click()
  await expect.element(radio('Team')).toBeChecked()
  await expect.element(button('Give')).toBeEnabled()

  // The reach chosen before does not carry over to Customer. Without a reach there is no badge, so
  // Give goes off and the earlier badge disappears.
  await radio('Customer').click()
  await expect.element(radio('Company')).not.toBeChecked()
  await expect.element(button('Give')).toBeDisabled()
  expect(page.getByText('Bronze Vesk', { exact: false }).elements()).toEqual([])

  // A limit that could not be checked holds Give back just as an exceeded one does, until Retry
  // gets an answer.
  suite.trouble('rnrCheckIsValidReceiverLimitApi', { status: 500 })
  await radio('Company').click()
  await sees('limit could not be checked')
  await expect.element(button('Give')).toBeDisabled()
  await button('Retry').click()
  await expect.element(button('Give')).toBeEnabled()
  // The last check must be for the badge of the new pair and the colleague who stayed chosen, not
  // for an earlier badge.
  expect(suite.last('rnrCheckIsValidReceiverLimitApi')).toEqual({
    BadgeID: '3',
    ReceiverEmployeecode: 'E1003',
  })
})
