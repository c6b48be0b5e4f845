/*
 * Walks an application from the choice of a child through details and documents to the
 * declaration. `applyFor` goes the whole way, while the smaller steps let a test stop or differ in
 * between. Each needs the page that the one before left, so their order is fixed.
 */
import { expect } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { openBank } from './pensioner'
import { choose, fill } from './profile'
import { button, card, field } from './taps'

// Steps that the tests of the scholarships share.

export const openScholarships = (as: string, more: Parameters<typeof openBank>[1] = {}) =>
  openBank(as, { route: 'scholarshipLayout', ...more })

export const onRequest = (name: string | RegExp, action: string) => button(action, card(name))

export const onDocument = (name: string, action: string) =>
  page.getByRole('group', { name }).getByRole('button', { name: action })

/**
 * Any single digits fit, so a test names the step and not its place: "Documents" finds "Step 2 of
 * 3 Documents".
 */
export const expectStep = (name: string) =>
  expect.element(page.getByRole('heading', { name: new RegExp(`^Step \\d of \\d ${name}`) })).toBeVisible()

export async function startFor(child: string) {
  await button('Apply').click()
  await page.getByRole('radio', { name: new RegExp(`^${child}`) }).click()
  await button('Next').click()
}

/** The details of a diploma. */
export async function fillDetails() {
  await choose('Request type', 'New')
  await fill("Child's account number", '30011122233')
  // Nobody types the branch code here: this waits until the field has it, after the account number
  // is in.
  await expect.element(field('Branch code')).toHaveValue('00412')
  await fill('School or college', 'Deccan Polytechnic')
  await choose('Presently studying in', 'Diploma')
  await choose('Course duration', '2 years')
  await choose('Previous qualification', 'Class 10')
  await choose('Grade', 'B')
  // Both amounts have a fraction; together they make 24000.30.
  await fill('Tuition fees', '15000.10')
  await fill('Hostel', '9000.20')
}

/** From the details to the documents. */
export async function saveDetails() {
  await fillDetails()
  await button('Next').click()
  await expectStep('Documents')
}

export async function attach(name: string, fileName = `${name}.pdf`, action = 'Attach') {
  // The file has to lie ready before the tap that asks for it. Its content holds its name, so
  // "Mark sheet" gives "Mark sheet.pdf" with "content of Mark sheet.pdf", and two files can be
  // told apart.
  fakeDevice.file = new File([`content of ${fileName}`], fileName, { type: 'application/pdf' })
  await onDocument(name, action).click()
  await expect.element(page.getByRole('group', { name })).toHaveTextContent(fileName)
}

/** From the preview on. */
export async function consentAndSend() {
  await page.getByRole('checkbox', { name: /^I declare/ }).click()
  await button('Submit').click()
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
}

export async function applyFor(child: string) {
  await startFor(child)
  await saveDetails()
  await attach('Mark sheet')
  await attach('Fee receipt of this year')
  await button('Next').click()
  await consentAndSend()
}
