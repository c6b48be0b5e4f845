/*
 * Walks through the transfer popup in a browser, from the card in the approvals list to the
 * decision and what it leaves behind. Each test opens the same promotion through `openTransfer`,
 * which hands back the suite; through it a test changes answers, causes trouble or looks at what
 * was asked. The tests cover a rejection, refusals by the server, a decision made by somebody else
 * meanwhile, and a request that was already decided.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { isPositionTransfer } from '#suite/career/positions/waiting'
import { decide as decideRequest, requestsOf } from '#suite/requests'
import type { Suite } from '#suite/suite'
import { openApp } from '#tests/openApp'
import { control, dialog, findHolder, openTransfer, openTree, shownPosition } from '#tests/positionWalks'
import { button, marks, told } from '#tests/taps'

/**
 * The card's text, by which `openTransfer` finds the request; the employee in it is the one the
 * later steps know as E1008.
 */
const request = 'Meera Pillai, Promotion to POS205'
const popup = () => dialog('Transfer')
const decide = (name: string) => popup().getByRole('button', { name }).click()

test("the card's Reject asks for a remark too; the card goes, and nothing moves", async () => {
  const { suite } = await openTransfer(request, {}, 'Reject')
  await expect
    .element(popup())
    .toHaveTextContent(/Attribute change.*Senior Planner.*Salary details.*₹11,50,000/)
  await decide('Reject')
  await marks('Please enter remarks')
  await control('Remark').fill("It's early")
  await decide('Reject')
  await marks('using only letters')
  // Both remarks so far, the empty one and the one with an apostrophe, have to be stopped by the
  // form before anything is sent.
  expect(suite.asked('approveRejectTransfer')).toEqual([])
  await control('Remark').fill('Too early')
  // Even with this trouble on the call, the rejection has to end in the success message.
  suite.trouble('approveRejectTransfer', { isLost: true })
  await decide('Reject')
  await told('Transfer request has been rejected successfully')
  await expect.element(popup()).toHaveTextContent('Rejected')
  expect(
    popup()
      .getByRole('button', { name: /Approve|Reject/ })
      .elements(),
  ).toEqual([])
  // The popup stays open after the decision to show its result, so it has to be closed before the
  // list can be looked at.
  await popup().getByRole('button', { name: 'Close' }).click()
  await expect.element(popup()).not.toBeInTheDocument()
  expect(page.getByText('Promotion to POS205', { exact: false }).elements()).toEqual([])

  // The same suite is passed on, so the tree shows the state after the rejection: the employee
  // still holds POS110.
  await openTree({ suite })
  await findHolder('E1008')
  await expect.element(shownPosition()).toHaveTextContent('Planner · POS110')

  await openApp({ as: 'E1008', route: 'transaction', suite })
  await button(/^Promotion to POS205/).click()
  await expect.element(page.getByRole('dialog')).toHaveTextContent(/Senior Planner, POS205.*Too early/)
})

test('a refusal is told, by its error or else its message, and keeps the remark', async () => {
  // The card alone says that it waits.
  const prepare = (suite: Suite) =>
    suite.alter('getTransferNotificationDetails', data => {
      // Without a kind the popup opens because the details have transfer rows, and without a
      // status the transfer still counts as waiting.
      delete data.kind
      delete data.status
    })
  const { suite } = await openTransfer(request, { prepare }, 'Approve')
  await control('Remark').fill('Agreed')
  // A real day, so the form lets it pass and the refusal has to come from the server.
  await control('Effective date').fill('2001-01-01')
  await decide('Approve')
  await told('The effective date cannot be before the date of joining.')
  suite.trouble('approveRejectTransfer', { refuse: 'The payroll is being run.' })
  await decide('Approve')
  await told('The payroll is being run.')
  await popup().getByRole('button', { name: 'Close' }).click()
  // Closing with a remark typed in asks first; "Keep" goes back to the form, where the text must
  // still be there.
  await button('Keep').click()
  await expect.element(control('Remark')).toHaveValue('Agreed')
  expect(suite.asked('approvals')).toEqual([])
})

// With "View" the popup is closed before the colleague decides and opened again after; with
// "Approve" it stays open and the server refuses the late decision. Both ways have to end with the
// card gone.
test.each(['View', 'Approve'])('after "%s", the list lets go of what a colleague has decided', async by => {
  const { suite } = await openTransfer(request, {}, by)
  const company = suite.company('DEMO')
  const close = () => popup().getByRole('button', { name: 'Close' }).click()
  if (by === 'View') await close()
  const { id } = requestsOf(company).find(one => one.employee === 'E1008' && isPositionTransfer(one))!
  // Changes the company's data directly, so the open app learns of it only by its next request.
  decideRequest(company, id, { status: 'Rejected', by: 'M1001' })
  if (by === 'View') {
    await button('View').click()
    await expect.element(popup()).toHaveTextContent('Rejected')
  } else {
    await control('Remark').fill('Agreed')
    await decide('Approve')
    await told('This request has been decided already.')
  }
  await close()
  await expect.element(page.getByText('Promotion to POS205', { exact: false })).not.toBeInTheDocument()
})

test('a request that is decided opens read-only, and a file without an address says so', async () => {
  await openTransfer(request, {
    prepare: suite =>
      suite.alter('getTransferNotificationDetails', data => {
        // The attachment has no `blobPath`, so its download has nothing to fetch and has to end in
        // a message.
        Object.assign(data, { status: 'Approved', attachments: [{ fileName: 'Note.pdf' }] })
      }),
  })
  await button('Note.pdf, Download').click()
  await told('The details are not available right now.')
  expect(popup().getByRole('textbox').elements()).toEqual([])
  expect(
    popup()
      .getByRole('button', { name: /Approve|Reject/ })
      .elements(),
  ).toEqual([])
})
