/*
 * Drives the claims page in a browser and checks what the popups for reading a claim show. Each
 * test opens the app with `open`, whose `prepare` can make the suite's server fail, refuse or
 * answer differently before a popup asks it. Most then go through My Claims with `view`, and some
 * also compare the last request that the server got.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { backButtonHandler } from '#frame/back'
import { showPopup } from '#frame/popups'
import type { Suite } from '#suite/suite'
import { openApp } from '#tests/openApp'
import { button, sees } from '#tests/taps'

const open = (prepare?: (suite: Suite) => void) =>
  openApp({ as: 'E1001', company: 'AMBRA', route: 'claims', prepare })
/**
 * Popups and sections are found by role and accessible name, so a changed title breaks these
 * tests.
 */
const popup = (name: string) => page.getByRole('dialog', { name })
const part = (name: string) => page.getByRole('region', { name })

async function view(claim: string) {
  await page.getByRole('tab', { name: 'My Claims' }).click()
  await page.getByRole('article', { name: claim }).getByRole('button', { name: 'View' }).click()
}

/**
 * The success popup is awaited before the saved file is read, and closed so that it isn't in the
 * way of the next tap. The newest file is the last one.
 */
async function download(name: string) {
  await button(name).click()
  await popup('File downloaded successfully').getByRole('button', { name: 'Close' }).click()
  return fakeDevice.saved.at(-1)!
}

test('a submitted claim is read with its approvers, its bill and its PDF', async () => {
  const { suite } = await open()
  await view('Glucometer Strips 602')
  // With the `s` flag `.*` also runs across line breaks, so the pattern checks that the texts come
  // in this order, whatever stands between them.
  await expect.element(popup('View claim')).toHaveTextContent(/PF Index No\s*E1001.*Priya Nair/s)
  await expect.element(part('Claim Details')).toHaveTextContent(/B602.*City Chemists.*₹850/s)
  await expect.element(part('Approval Hierarchy')).toHaveTextContent(/Sanjay Kulkarni.*Pending/s)
  expect(suite.last('ambraClaimApproverList')).toEqual({ claimTypeID: '115', claimID: '602' })
  await expect.element(part('Disclaimer').getByRole('checkbox').first()).toBeDisabled()

  expect((await download('View Shop-bill.pdf')).name).toBe('Shop-bill.pdf')
  const { name, file } = await download('Download PDF')
  // The header's `PrintFileName` is followed by the time in milliseconds, which has 13 digits.
  expect(name).toMatch(/^Claim 602_\d{13}\.pdf$/)
  expect(await file.text()).toContain('Glucometer Strips, claim 602')
})

test('failed approvers only hide their card, and failed fields can be asked for again', async () => {
  await open(suite => {
    // The approvers keep failing, while the field configuration has recovered by the time Retry is
    // tapped. A status of 500 is no refusal, so the claim fails instead of falling back to the
    // summary's fields.
    suite.trouble('ambraClaimApproverList', { status: 500, times: 99 })
    suite.trouble('claim_other_fieldConfigAmbra', { status: 500 })
  })
  await view('Glucometer Strips 602')
  await button('Retry').click()
  await expect.element(part('Claim Details')).toHaveTextContent('City Chemists')
  // Checked after the details have come; before that, the card would be absent anyway.
  await expect.element(part('Approval Hierarchy')).not.toBeInTheDocument()
})

test('who decides on a claim can be read although its type is closed by now', async () => {
  // A refusal of the set-up, unlike a plain failure, still lets the approvers be asked for as
  // 'claimType'. The reason must be seen as well.
  const closed = { refuse: 'Claims of this kind are closed until 5 January.' }
  await open(suite => suite.trouble('claim_get_sub_type_ms', closed))
  await view('Glucometer Strips 602')
  await sees(closed.refuse)
  await expect.element(part('Approval Hierarchy')).toHaveTextContent('Sanjay Kulkarni')
})

test('a claim whose approvers the server does not know is not called approved by itself', async () => {
  await open(suite => suite.trouble('ambraClaimApproverList', { refuse: 'No records found.' }))
  await view('Glucometer Strips 602')
  await expect.element(part('Claim Details')).toHaveTextContent('City Chemists')
  await expect.element(part('Approval Hierarchy')).not.toBeInTheDocument()
})

test('a medical claim is read with its treatment and its sanction', async () => {
  await open()
  await view('Medical Reimbursement 701')
  await expect
    .element(part('Treatment'))
    .toHaveTextContent(/Hospitalisation.*Vivek Nair.*Fracture.*Riverside Hospital.*Days\s*4.*₹15,000/s)
  // The circle's row drops out for a claim without one, instead of showing a dash.
  await expect.element(part('Treatment')).not.toHaveTextContent('Circle Name')
  await expect.element(part('Vouchers')).toHaveTextContent(/Claimed\s*₹42,000.*Approved Amount\s*₹40,000/s)
  const sanction = part('Sanction Details')
  // The figures in the order of the screen: A, the advance, the payable amount, then B to F. They
  // fit together: 40,000 less 10,000 leaves 30,000 to pay, and B of 40,000 is C of 5,000 plus D of
  // 35,000.
  const figures = [
    'A\\).*₹40,000',
    '₹10,000',
    '₹30,000',
    'B\\).*₹40,000',
    '₹5,000',
    '₹35,000',
    '₹0',
    'F\\).*₹40,000',
  ]
  await expect.element(sanction).toHaveTextContent(new RegExp(figures.join('.*'), 's'))
  await expect.element(sanction.getByRole('radio', { name: 'Yes' })).toBeChecked()
  await expect.element(part('Approval Hierarchy')).toHaveTextContent('Approved')
})

test('a medical claim that waits is not told as cut to nothing, whatever its server gives before the decision', async () => {
  await open(suite =>
    suite.alter('getMedicalClaimDetail', claim => {
      // Zeros rather than missing amounts: an approved 0 is below the claimed amount and would be
      // listed as a cut if the status didn't stop it. The sanctioned 0 is also what marks No in
      // the question about the advance.
      Object.assign(claim, { approvalStatus: 'Pending', sanction: { sanctionedAmount: 0, payableAmount: 0 } })
      for (const voucher of claim.Voucher) voucher.approvedAmount = 0
    }),
  )
  await view('Medical Reimbursement 701')
  await expect.element(part('Sanction Details').getByRole('radio', { name: 'No' })).toBeChecked()
  await expect.element(page.getByText(/^₹0 of/)).not.toBeInTheDocument()
})

test("the year's reimbursements lead to a claim's details, and back", async () => {
  const { suite } = await open()
  // Without a type the list holds claims of several types, among them the medical one that is
  // opened next.
  showPopup('reimbursementViewPopup')
  await page.getByRole('button', { name: /October 2026 · Claim Id 701/ }).click()
  const details = popup('Claim Type -Medical Reimbursement| Claim Id -701')
  await expect.element(details).toHaveTextContent(/Hospitalisation\s*₹42,000\s*₹40,000.*MH12 QR 7315/s)
  // The claim's month is sent as its first day, with the month in front.
  expect(suite.last('getVehicleDetail')).toEqual({ claimTypeId: 141, date: '10/01/2026' })
  // Going back must close the details alone and leave the list beneath them open.
  backButtonHandler()
  await expect.element(details).not.toBeInTheDocument()
  await expect.element(popup('Reimbursements')).toBeVisible()

  showPopup('reimbursementViewPopup', { claimTypeID: 120 })
  await expect.element(popup('Reimbursements')).not.toHaveTextContent('Medical')
  await expect.element(popup('Reimbursements')).toHaveTextContent('Claim Id 603')
  // The type is passed as a number but sent as text. The whole request is compared, so an added or
  // dropped parameter fails here too.
  expect(suite.last('getRecentClaims')).toEqual({
    ApprovalStatus: '10',
    FromDate: '2026-01-01',
    ModuleCode: 'claim',
    PageIndex: '1',
    PageSize: '100',
    ToDate: '2026-12-31',
    XMLVariable1: '',
    claimTypeID: '120',
  })
})
