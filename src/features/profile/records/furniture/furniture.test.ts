import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { openApp } from '#tests/openApp'
import { region } from '#tests/profile'
import { button } from '#tests/taps'

const declaration = region('Dependent family members')
const popup = page.getByRole('dialog', { name: 'Declaration of dependants' })

test('shows records, their documents, and the dependants who were declared', async () => {
  const { suite } = await openApp({ as: 'E1001', company: 'AMBRA', route: 'furniture' })
  await expect.element(region('Sofa set')).toHaveTextContent(/5 Mar 2024.*48,500\.50/)
  await button('View Document').click()
  await expect.poll(() => fakeDevice.opened).toHaveLength(1)
  expect(suite.asked('getPics')).toEqual([])
  await button('View details').click()
  await expect.element(popup).toHaveTextContent(/Radha Nair.*Aditya Nair/)
  await expect.element(popup).not.toHaveTextContent(/Vivek|Submit/)
})

test.each([
  ['AMBRA', 'furniture'],
  ['DEMO', 'undertaking'],
] as const)('in %s the declaration of dependants ends the warning at home', async (company, route) => {
  const { suite } = await openApp({ as: 'E1011', company, route })
  const agree = async () => {
    await declaration.getByRole('checkbox').click()
    await declaration.getByRole('button', { name: 'Agree' }).click()
    await expect.element(popup).toHaveTextContent('Radha Qureshi')
  }
  await agree()
  await popup.getByRole('button', { name: 'Close' }).click()
  await expect.element(declaration.getByRole('checkbox')).not.toBeChecked()
  await agree()
  await button('Submit').click()
  await expect.element(declaration).toHaveTextContent('Agreed on 26 Dec 2026')

  let isAgree: unknown
  suite.alter('declarationPopUpDetails', ({ content }) => {
    isAgree = content[0].isAgree
  })
  await openApp({ as: 'E1011', company, suite })
  await expect.poll(() => isAgree).toBe(1)
  await expect.element(page.getByText(/You have not agreed/)).not.toBeInTheDocument()
})
