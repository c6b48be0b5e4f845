/*
 * Runs the Form 16 page in a browser against a fake server and a fake device. The tests cover the
 * stored document for each year, the way to the identity card, and the creation of a tax return
 * with its verification. Through suite they inspect or alter what the server is asked and answers,
 * and through fakeDevice they see which files and pages were opened.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { hardware } from '#device/hardware'
import { navigate } from '#frame/pages'
import { openApp } from '#tests/openApp'
import { button } from '#tests/taps'

const message = page.getByRole('alertdialog')
/**
 * A popup can repeat a button of the page below it, as "Create ITR" does; the last match is the
 * one in the popup.
 */
const press = (name: string) => button(name).last().click()
/**
 * Only the start of the name is fixed, so the button is found whatever status follows the year.
 */
const itr = (year: string) => page.getByRole('button', { name: new RegExp(`^ITR ${year}`) })
/**
 * A missing button and a disabled one are both left out, and the result keeps the order of this
 * list.
 */
const enabled = () =>
  ['Download', 'View', 'Share', 'Delete'].filter(name => button(name).query()?.matches(':enabled'))

async function verify(otp = '123456') {
  await page.getByLabelText('One-time password').fill(otp)
  await press('Verify')
}

test('downloads, views, shares and deletes Form 16 by year', async () => {
  const { suite } = await openApp({ as: 'E1001', company: 'NEXT', route: 'form16' })
  const name = 'form16-2025-2026-e1001-NEXT.pdf'
  const share = vi.spyOn(hardware, 'shareFile')
  await expect.poll(enabled).toEqual(['Download'])
  await press('Download')
  await press('Open')
  await expect.poll(enabled).toEqual(['View', 'Share', 'Delete'])
  expect(await fakeDevice.saved[0]!.file.text()).toContain('Form 16 for 2025-2026')

  await page.getByLabelText('Financial Year').selectOptions('2026-2027')
  await expect.poll(enabled).toEqual(['Download'])
  await press('Download')
  await expect.element(message).toHaveTextContent('Form 16 is not available for 2026-2027')
  await press('Ok')

  // The file of this year is still on the device, so View works without another download.
  await page.getByLabelText('Financial Year').selectOptions('2025-2026')
  await press('View')
  // The first entry comes from Open after the download and the second from View; both must lead to
  // the same file.
  expect(fakeDevice.opened).toEqual([`file:///${name}`, `file:///${name}`])
  await press('Share')
  expect(share).toHaveBeenCalledWith(`file:///${name}`, name, {
    message: 'Form16 for year 2025-2026',
    subject: 'Form16 for year 2025-2026 of NEXT_e1001',
  })
  await press('Delete')
  await expect.element(message).toHaveTextContent('Form 16 deleted')
  await press('Ok')
  await expect.poll(enabled).toEqual(['Download'])
  expect(fakeDevice.saved).toEqual([])
  // Handling the certificate alone must not reach the filing service.
  expect(suite.asked('tax2win/getEmployeeItrs')).toEqual([])
})

test('leads to the identity card where the company gives one', async () => {
  await openApp({ as: 'E1001' })
  await expect.element(button('My ID card')).toBeVisible()
  navigate('form16')
  await page.getByRole('button', { name: 'My ID card Show your digital identity card' }).click()
  await expect.element(page.getByRole('dialog')).toBeVisible()
})

test('verifies mobile and e-mail, creates a return, goes on with it at the service and asks for its status', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'form16' })
  await press('Create ITR')
  await expect
    .element(page.getByText('You need to verify your mobile number and email id first'))
    .toBeVisible()
  await press('Ok')
  await press('Send OTP')
  // A wrong password leaves the field in place, so the right one follows without another Send OTP.
  await verify('111111')
  await expect.element(page.getByText('The one-time password is wrong.')).toBeVisible()
  await verify()
  // The address is asked for only after the number has been confirmed, so this field shows that
  // the first step is done.
  await expect.element(page.getByLabelText('Email Address')).toHaveValue('priya.nair@demo.example')
  await press('Send OTP')
  await verify()
  await expect.element(page.getByLabelText('Employee Name')).toHaveValue('Priya Nair')
  await press('Create ITR')
  await expect.element(itr('2025-2026')).toHaveTextContent('Started')
  expect(fakeDevice.opened).toHaveLength(1)
  // Stands for the user leaving the service's page and coming back to the app.
  fakeDevice.page!.onExit!()

  await itr('2025-2026').click()
  await press('Resume')
  await expect.poll(() => fakeDevice.opened).toHaveLength(2)
  // Fetches the page that was opened and follows its first link, as the user would there. The new
  // status is expected in the list only after the page is left.
  const site = await (await fetch(fakeDevice.opened[1]!)).text()
  await fetch(site.match(/href="(.+?)"/)![1]!)
  fakeDevice.page!.onExit!()
  await expect.element(itr('2025-2026')).toHaveTextContent('Details entered')

  // The altered reply makes this status one that can come only from the request sent by "Update
  // status".
  suite.alter('tax2win/updateItrStatus', data => ({ ...data, itrStatus: 'Refund issued' }))
  await itr('2025-2026').click()
  await press('Update status')
  await expect.element(message).toHaveTextContent('Your current ITR status is Refund issued')
  await press('Ok')
  await expect.element(itr('2025-2026')).toHaveTextContent('Refund issued')
})

test('a number changed in the details is verified again, and a password counts only for its number', async () => {
  const { suite } = await openApp({ as: 'M1001', route: 'form16' })
  await expect.element(itr('2024-2025')).toHaveTextContent('Filed')
  await press('Create ITR')
  const mobile = page.getByLabelText('Mobile Number').last()
  await expect.element(mobile).toBeDisabled()
  await press('Edit')
  await mobile.fill('9000011111')
  await press('Create ITR')
  await press('Send OTP')
  await expect.element(button('Verify')).toBeVisible()
  // The locator is evaluated at each use, so it now finds the field in the verification popup.
  // Changing the number after its password went out must bring "Send OTP" back.
  await mobile.fill('9000022222')
  // The first number, 9000011111, was never confirmed, so no return may have been asked for.
  expect(suite.asked('tax2win/createItr')).toEqual([])
  await press('Send OTP')
  await verify()
  await expect.element(message).toHaveTextContent('You have a return for this year already.')
  expect(suite.last('tax2win/createItr')).toMatchObject({
    financialYear: '2025-2026',
    mobileNumber: '9000022222',
  })
  await press('Ok')
  // The service has the number, but not the year.
  await page.getByLabelText('Assessment Year').selectOptions('2024-2025')
  // No "Send OTP" comes in between: the number stayed verified although the first request was
  // refused. "Ok" dismisses the message of this second attempt.
  await press('Create ITR')
  await press('Ok')
  // The year differs from the one the popup opened with, so closing asks first, and "Keep" stays
  // in the form.
  await press('Close')
  await press('Keep')
  // With the opening year restored nothing is left unsaved, since the verified number already
  // counts as the form's own, and Close no longer asks.
  await page.getByLabelText('Assessment Year').selectOptions('2025-2026')
  await press('Close')
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
})
