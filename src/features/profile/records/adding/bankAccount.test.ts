/*
 * Adds bank accounts through the popup and checks the faults it names, the request it sends and
 * that the form survives a refused save. Each test begins with open, which brings the form to the
 * point where Save can be pressed.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { openApp } from '#tests/openApp'
import { choose, fill, openSection, region } from '#tests/profile'
import { button, marks, told } from '#tests/taps'

async function open(paymentMode: string) {
  const app = await openApp({ as: 'E1001', route: 'aboutMe' })
  await openSection('Bank details')
  await button('Add').click()
  await choose('Payment mode', paymentMode)
  // Save stays disabled until the declaration is ticked, so the tick has to come before any
  // attempt to save.
  await expect.element(button('Save')).toBeDisabled()
  await page.getByRole('checkbox', { name: /all CIF\/Accounts/ }).click()
  return app
}

async function save(message: string) {
  await button('Save').click()
  await told(message)
}

async function lacks(fault: string) {
  await button('Save').click()
  await marks(fault)
}

test('a new account is checked to its last field, and then stands as pending', async () => {
  const { suite } = await open('Bank transfer')
  await lacks('Enter a Valid Bank')
  await fill('Bank', 'decc')
  await page.getByRole('listbox').getByRole('option', { name: 'Deccan Union Bank' }).click()
  await choose('Branch Name', 'Camp, Pune')
  // Eight digits are refused here, while the nine entered below pass.
  await fill('Account number', '12345678')
  await lacks('Enter a Valid Account number')
  await fill('Account number', '123456789')
  await fill('Confirm account number', '123456780')
  await lacks('Account Number and Confirm Account Number should match')
  await fill('Confirm account number', '123456789')
  await lacks('Enter a Valid IFSC')
  // Typed in small letters, the code is still expected in capitals in the request.
  await fill('IFSC', 'dubk0000130')
  suite.trouble('saveAboutMeDetails', { isLost: true })
  await save('Details sent for approval')
  expect(suite.last('saveAboutMeDetails')).toMatchObject({
    id: null,
    transType: 'InsertBankDetails',
    keyValue: 'PaymentMode=1|BankID=130|BranchID=1302|AccountNo=123456789|IFSCCode=DUBK0000130',
  })
  await expect.element(region('Bank details 3')).toHaveTextContent(/Pending for approval.*Deccan Union Bank/)
})

test('a cheque needs no account, and no failure throws the form away', async () => {
  const { suite } = await open('Cheque')
  // A refusal comes in three shapes: a code, a list with a message, or nothing. Only the list
  // brings its own words; the others get the general text.
  for (const [data, message] of [
    [{ code: 0 }, 'Something went wrong while updating data'],
    [[{ message: 'The payroll is closed.' }], 'The payroll is closed.'],
    [null, 'Something went wrong while updating data'],
  ] as const) {
    suite.trouble('saveAboutMeDetails', { reply: { code: 1, data } })
    await save(message)
  }
  await save('Details sent for approval')
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  expect(suite.last('saveAboutMeDetails').keyValue).toBe('PaymentMode=2')
})
