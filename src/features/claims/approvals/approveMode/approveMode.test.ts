/*
 * Walks claims that are decided voucher by voucher, from the claimant's entry, where a test needs
 * it, to the approver's decision and back to what the claimant reads. Approve hangs on two things,
 * which the tests switch one at a time: each GSTIN given has to be verified, and the disclaimers
 * have to be loaded and ticked. Passing the same suite to openClaim or openApp lets the next user
 * see what the last one did.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import type { Suite } from '#suite/suite'
import { acceptDisclaimers, onClaim, part, upload } from '#tests/allowanceWalks'
import { addVoucher, startClaim, submitClaim } from '#tests/bankClaimWalks'
import { booked, confirmed, openClaim, tap, textBox, voucher } from '#tests/claimApprovalWalks'
import { told } from '#tests/claimWalks'
import { openApp } from '#tests/openApp'
import { button, marks, sees } from '#tests/taps'

const verify = (number: number) => voucher(number).getByRole('button', { name: 'Verify GSTIN' }).click()
/**
 * Waits for the state, since Approve changes only after a reply or a tick has been dealt with.
 */
const approveIs = (state: 'on' | 'off') =>
  expect.element(button('Approve'))[state === 'on' ? 'toBeEnabled' : 'toBeDisabled']()

/**
 * The keys are the labels of the form's fields, quoted where they hold spaces.
 */
const purchase = (Item: string, number: string, cost: string, gstin: string) => ({
  Item,
  'Bill date': '2026-12-10',
  'Bill number': number,
  'Vendor name': 'Deccan',
  'Cost before GST': cost,
  'GSTIN of the vendor': gstin,
})

test('a handset is approved once both GSTINs are verified and the disclaimers ticked', async () => {
  const { suite } = await startClaim('MobileReimbursement')
  const handset = purchase('Mobile handset', 'D1', '20000', '27ABCDE1234F1Z5')
  // The handset alone is given an IMEI number; the charger is added without one.
  await addVoucher({ ...handset, 'IMEI number': '356938035643809' }, 'handset.pdf')
  await button('Add another voucher').click()
  await addVoucher(purchase('Charger', 'D2', '1000', '24ABCDE1234F1Z7'), 'charger.pdf')
  await submitClaim()

  const { settled } = await openClaim('Priya Nair, Mobile Handset claim', { suite })
  await sees(/^Note : Approve button will be enabled/)
  await acceptDisclaimers()
  await verify(1)
  // The first voucher is verified twice, so that two successes for one voucher aren't mistaken for
  // one success each.
  await verify(1)
  await expect.element(voucher(1)).toHaveTextContent('GSTIN Verified')
  await approveIs('off')
  await verify(2)
  await approveIs('on')
  expect(suite.last('verifyGst')).toEqual({ referenceNumber: '', gsT_REG_NO: '24ABCDE1234F1Z7' })

  // A verification that fails takes back the earlier one: voucher 2 was verified, and Approve goes
  // off again until it is verified anew.
  suite.trouble('verifyGst', { reply: { code: 0 } })
  await verify(2)
  await told('Something went wrong. Please try after some time.')
  await approveIs('off')
  await verify(2)
  // Unticks one disclaimer. Both GSTINs are verified by now, so this alone turns Approve off.
  await part('Disclaimer').getByRole('checkbox').first().click()
  await approveIs('off')
  await acceptDisclaimers()

  // The semicolon is dropped from the remark, which is sent as "ok".
  await textBox('Remark', voucher(1)).fill('o;k')
  await upload('Attach a file', 'note.pdf')
  await confirmed('Approve')
  await settled()
  // One Root for each voucher, also for the one without a remark. The amounts include 18% GST:
  // 20,000 becomes 23,600 and 1,000 becomes 1,180. The text is compared as a whole, with its
  // spaces and quotes.
  expect(suite.last('approvals').XMLVariable1).toBe(
    "<NewDataset><Root ClaimDetailID = ' 500101'  ActionAmount = '23600.00'  VerifierRemarks = 'ok' />" +
      "<Root ClaimDetailID = ' 500102'  ActionAmount = '1180.00'  VerifierRemarks = '' /></NewDataset>",
  )
  expect(booked(suite, '5001')).toMatchObject({
    status: 'Approved',
    details: { approverFile: expect.stringMatching(/m1001.*pdf$/) },
  })
})

test('all that was declared about an apron is read, and nothing else', async () => {
  const { suite } = await startClaim('Apron')
  const apron = { 'Bill date': '2026-12-10', 'Vendor name': 'Roy Tailors', 'Claim amount': '640' }
  await addVoucher({ ...apron, 'Bill number': 'R1', 'Bill amount': '640' })
  await page.getByRole('radio', { name: 'Yes' }).click()
  await submitClaim()
  await onClaim('Apron 5001', 'View')
  await expect.element(part('Disclaimer')).toHaveTextContent(/prescribes.*bill is in my name/s)
  // The claimant's view sets the number: four disclaimers, which the approver has to find as well.
  expect(part('Disclaimer').getByRole('checkbox').elements()).toHaveLength(4)

  await openClaim('Priya Nair, Apron claim, ₹640', { suite })
  // Counted from 0, so this is the fourth. Waiting for it makes sure that all are there before
  // they are ticked.
  await expect.element(part('Disclaimer').getByRole('checkbox').nth(3)).toBeVisible()
  await acceptDisclaimers()
  // No GSTIN was given with the apron, so the ticks are enough.
  await approveIs('on')
})

test.each([
  ['Return to Employee', 'Returned'],
  ['Reject', 'Rejected'],
])('"%s" needs a line’s remark, which the claimant reads', async (decision, status) => {
  const { suite, settled } = await openClaim('Priya Nair, Glucometer Strips claim', {
    prepare: suite =>
      suite.alter('GetTransactionDataForVouchers', ({ table1 }) => {
        table1[0].FilePath = 'Strips.pdf'
      }),
  })
  await expect.element(voucher(1)).toHaveTextContent(/Attachment\s*Strips.pdf/)
  const remark = textBox('Remark', voucher(1))
  await tap(decision)
  // A decision without any remark on a line is stopped before it is confirmed.
  await told(/^Please enter remarks against the claim item/)
  // 255 characters are the most that a remark may have. The box takes a 256th, and the decision is
  // what refuses it.
  await remark.fill('x'.repeat(255))
  await sees('(255/ 255)')
  await remark.fill('x'.repeat(256))
  await tap(decision)
  await marks('Please enter at most 255 characters.')
  await remark.fill('The bill has no date')
  await confirmed(decision)
  await settled()

  // Opens the app as the claimant on the same suite, to read the remark where it was meant to
  // arrive: in the claim and on its card.
  await openApp({ as: 'E1001', company: 'AMBRA', route: 'claims', suite })
  await onClaim('Glucometer Strips 602', 'View')
  await expect.element(voucher(1)).toHaveTextContent('The bill has no date')
  expect(booked(suite, '602').status).toBe(status)
  await button('Close').click()
  const card = page.getByRole('article', { name: 'Glucometer Strips 602' })
  await expect.element(card).toHaveTextContent('The bill has no date')
  // Only a returned claim is continued by its claimant; for a rejected one the walk ends here.
  if (status !== 'Returned') return
  await onClaim('Glucometer Strips 602', 'Continue')
  await expect.element(voucher(1)).toHaveTextContent('The bill has no date')
})

test('a GSTIN that is not known keeps Approve off, and the claim can be cancelled', async () => {
  const { suite, settled } = await openClaim('Vikram Shetty, Laptop claim', {
    prepare(suite) {
      suite.alter('claim_other_fieldConfigAmbra', fields => {
        // With no names in the configuration, the voucher still has to label its fields, as "CGST
        // %" shows below.
        for (const field of fields) field.displayName = null
      })
      suite.alter('GetTransactionDataForVouchers', ({ table1 }) => {
        // A voucher without a file shows a dash for its attachment.
        table1[0].FilePath = null
      })
    },
  })
  await expect.element(voucher(1)).toHaveTextContent(/CGST %\s*9.*Attachment\s*–/s)
  // Ticked first, so that the GSTIN is the only thing left that can keep Approve off.
  await acceptDisclaimers()
  await verify(1)
  await expect.element(voucher(1)).toHaveTextContent('GSTIN Not Verified')
  await approveIs('off')
  await textBox('Remark', voucher(1)).fill('Which vendor')
  await tap("Cancel Vikram Shetty's claim")
  // Backing out of the cancellation must not cost the approver the remark already typed.
  await button('Keep it').click()
  await expect.element(textBox('Remark', voucher(1))).toHaveValue('Which vendor')
  await tap("Cancel Vikram Shetty's claim")
  await expect.element(page.getByRole('heading', { name: "Cancel Vikram Shetty's claim" })).toBeVisible()
  // The cancellation has a remark of its own, apart from the one on the voucher.
  await page.getByRole('textbox', { name: 'Remarks' }).fill('The vendor is not registered')
  await button('Cancel it').click()
  await told('The claim has been cancelled.')
  await settled()
  expect(booked(suite, '904').status).toBe('Cancelled')
})

test('a voucher that could have a GSTIN says that it has none', async () => {
  const claim = 'Vikram Shetty, Laptop claim'
  const withoutGstin = (suite: Suite) =>
    suite.alter('GetTransactionDataForVouchers', ({ table1 }) => {
      table1[0].GSTINOfVendor = null
    })
  await openClaim(claim, { prepare: withoutGstin })
  await expect.element(voucher(1)).toHaveTextContent('No GSTIN given')
  await acceptDisclaimers()
  // There is nothing to verify on this voucher, so the disclaimers alone decide.
  await approveIs('on')
})

test('furniture is decided here too, and not before its disclaimers have come', async () => {
  const { suite, settled } = await openClaim('Vikram Shetty, Furniture Maintenance claim', {
    // Refuses the request that brings the disclaimers, while the claim itself loads.
    prepare: suite => suite.trouble('claim_get_sub_type_ms', { refuse: 'The terms are being revised.' }),
  })
  await sees('The terms are being revised.')
  await expect.element(voucher(1)).toHaveTextContent('₹9,000')
  // Rejecting doesn't depend on the disclaimers, so it stays possible while they are missing.
  await expect.element(button('Reject')).toBeEnabled()
  await approveIs('off')
  await tap('Retry')
  await expect.element(part('Disclaimer')).toBeVisible()
  // Off for a new reason: the disclaimers have come but aren't ticked yet. Having none to show
  // must not count as having accepted them.
  await approveIs('off')
  await acceptDisclaimers()
  await confirmed('Approve')
  await settled()
  // The terms are asked for as an approver, with the claimant's code.
  expect(suite.last('claim_get_sub_type_ms')).toMatchObject({ isApprover: true, employeeCode: 'E1004' })
})
