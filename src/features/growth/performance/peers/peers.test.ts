/*
 * Walks through the invitations in the browser against a simulated server. The first test passes
 * one suite from user to user, so each sees what the one before has done; its steps therefore
 * can't be reordered. The other two change a reply of the server to see how the app refuses: at
 * the dashboard when reasons are lacking, and at the buttons when the period is over.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { lookAgain } from '#base/lookAgain'
import { sheetsOf } from '#suite/growth/performance/store'
import type { Suite } from '#suite/suite'
import { answer, tap } from '#tests/goalWalks'
import { openApp } from '#tests/openApp'
import { button, sees, tab } from '#tests/taps'

const fromPriya = page.getByRole('group', { name: 'Priya Nair' })
const enter = () => page.getByText("Peers' feedback").click()

async function choosePeer(name: string) {
  await page.getByRole('combobox', { name: 'Colleague' }).fill(name)
  // The space after the name demands that more text follows it in the option, and the start is
  // anchored, so a name in the middle of another doesn't match.
  await page.getByRole('option', { name: new RegExp(`^${name} `) }).click()
  await page.getByLabelText('Reason').selectOptions('We work together every day')
}

async function invite(name: string) {
  await choosePeer(name)
  await tap('Send invite')
}

/**
 * The pattern is open at its end because a count may follow the label.
 */
async function openReceived(as: string, suite: Suite) {
  await openApp({ as, suite, route: 'pmsOthersFeedback' })
  await tab(/^Received invites/).click()
}

test('one peer gives gold, another rejects; the badge counts after the evaluation', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'newPMSDashboard' })
  await sees('Grade F1')
  await enter()
  // E1001 looks for their own name here, which the choices leave out.
  await page.getByRole('combobox', { name: 'Colleague' }).fill('Priya')
  await sees('Nobody found')
  await invite('Rahul Desai')
  await sees('Pending')
  // The second invitation to the same colleague must stop at the form; the count of requests below
  // confirms that it was not sent.
  await invite('Rahul Desai')
  await sees('You have already invited this colleague.')
  await choosePeer('Anita Joseph')
  // Whoever comes back to the app has to wait for the policies.
  const tellPolicies = suite.hold('getPolicyDetails')
  lookAgain.tell(true)
  // Both clicks fall into the time when the policies are held back, so the second comes before the
  // first has got through.
  await button('Send invite').dblClick()
  tellPolicies()
  await expect.poll(() => page.getByText('Pending').elements()).toHaveLength(2)
  // One for each of the two colleagues: neither the refused repetition nor the second click adds a
  // request.
  expect(suite.asked('sendInviteForFeedback')).toHaveLength(2)
  // The check before entering and the form both need the reasons, but the first reply is kept.
  expect(suite.asked('getInitiateRequestReasonsForOtherFeedback')).toHaveLength(1)

  await openApp({ as: 'E1002', suite, route: 'newPMSDashboard' })
  await button("Peers' feedback 1").click()
  await tab('Received invites 1').click()
  // Silver is replaced by Gold, and then the tabs are switched back and forth: the choice must
  // outlast the view that is taken away.
  await fromPriya.getByRole('button', { name: 'Silver' }).click()
  await fromPriya.getByRole('button', { name: 'Gold' }).click()
  await tab('Send invites').click()
  await tab('Received invites 1').click()
  await fromPriya.getByRole('button', { name: 'Give feedback' }).click()
  await sees('No invitations')
  await expect.element(tab('Received invites')).toBeVisible()

  await openReceived('E1003', suite)
  await fromPriya.getByRole('button', { name: 'Reject' }).click()
  // Confirming without a reason must keep the popup open, for the reason is chosen in it
  // afterwards.
  await answer('Reject')
  await sees('Select a reason.')
  await page.getByLabelText('I have a conflict of interest').click()
  await answer('Reject')
  await sees('No invitations')

  await openApp({ as: 'E1001', suite, route: 'pmsOthersFeedback' })
  await sees('I have a conflict of interest')
  // The answer has come, but its badge is withheld, so the popup still counts 0 for Gold.
  await page.getByText('Answered').click()
  await sees('Your feedback will be visible after goal evaluation done.')
  await tap('Ok')
  await tap('My feedback')
  await expect
    .element(page.getByRole('dialog'))
    .toHaveTextContent(/will be visible after goal evaluation.*Gold\s*0/)

  // Moves the sheet of E1001 on in the store, after which the server tells the badge. The app is
  // opened again to fetch it.
  sheetsOf(suite.company('DEMO')).find(({ owner }) => owner.code === 'E1001')!.stage = 'reviewer'
  await openApp({ as: 'E1001', suite, route: 'pmsOthersFeedback' })
  await sees('Gold')
  await tap('My feedback')
  // The best badge stands first. Of two invitations only the answered one counts, as Gold 1; the
  // rejected one adds to none.
  await expect
    .element(page.getByRole('dialog'))
    .toHaveTextContent(/Platinum\s*0\s*Gold\s*1\s*Silver\s*0\s*Bronze\s*0/)
})

test('without reasons to reject, the dashboard says so and stays', async () => {
  await openApp({
    as: 'E1001',
    route: 'newPMSDashboard',
    // An empty list is a valid reply, not a failure, so this tests the check for missing reasons
    // rather than the handling of errors.
    prepare: suite => suite.alter('getRejectRequestReasonsForOtherFeedback', () => []),
  })
  await sees('Grade F1')
  await enter()
  await sees('Feedback rejection master not found. Please connect with HR admin.')
  // The address shows that no navigation took place behind the popup.
  expect(location.hash).toBe('#newPMSDashboard')
})

test('after the window has closed, invitations are listed but not answered', async () => {
  // Opened once just to get the suite, whose policies are changed before the page itself is opened
  // with it.
  const { suite } = await openApp({ as: 'E1001' })
  suite.alter('getPolicyDetails', policies => {
    for (const dates of policies.flatMap((one: { lstPolicyDateConfig: object[] }) => one.lstPolicyDateConfig))
      dates.OthersFeedbackEndDate = '2026-12-01T00:00:00'
  })
  await openReceived('E1001', suite)
  await page.getByRole('button', { name: 'Reject' }).first().click()
  await sees("Peer's Feedback process date closed.")
  // The refusal must come before the popup: with the toast shown, no dialog may be open.
  expect(page.getByRole('dialog').elements()).toEqual([])
})
