import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { openRequest } from '#tests/openRequest'

test("shows every changed field of an employee's record, and checks the customer number", async () => {
  const { suite, dialog } = await openRequest('Anita Joseph, Bank account changed', 'Employee Details')
  const field = (name: string) => dialog.getByRole('region', { name })
  await expect.element(field('Account number')).toHaveTextContent(/3021 4477 1180.*3388 2045 7712/)
  await expect.element(field('Pin Code')).toHaveTextContent(/Old data\s*-\s*Updated data\s*411005/)
  await expect.element(field('IFSC')).toHaveTextContent(/Old data\s*-\s*Updated data\s*AMBR0000412/)
  await expect.element(field('Bank')).not.toBeInTheDocument()
  await dialog.getByRole('button', { name: 'Validate customer number' }).click()
  await expect.element(dialog.getByRole('status')).toHaveTextContent('Active')
  expect(suite.last('verifyCIFNumber')).toEqual({ employeeCode: 'm1001', cifNumber: '85520047311' })
})

test.each([
  ['Joseph Dsouza, Passport certificate', 'getEmployeeNOCPdf', '7104'],
  ['Lakshmi Iyer, Nomination for gratuity', 'getEmployeeGratuityForm', '7105'],
])('downloads the letter of %s', async (request, key, RequestNumber) => {
  const { suite, dialog } = await openRequest(request, 'Employee Details')
  await dialog.getByRole('button', { name: 'Download the letter' }).click()
  await expect.element(page.getByText('File downloaded successfully')).toBeVisible()
  expect(suite.last(key)).toEqual({ EmployeeCode: 'm1001', RequestNumber })
})
