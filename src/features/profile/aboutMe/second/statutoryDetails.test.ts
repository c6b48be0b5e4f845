/*
 * Drives the Statutory details form in the browser, once as an employee whose change waits for
 * approval and once as one whose change applies at once. Both tests go through the same helper,
 * which signs in, has a faulty number marked, sends a good one and waits for the message that the
 * caller expects.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { openApp } from '#tests/openApp'
import { edit, fill, openSection, region } from '#tests/profile'
import { button, marks, told } from '#tests/taps'

const statutory = region('Statutory details')

async function change(as: string, message: string) {
  await openApp({ as, company: 'NEXT', route: 'aboutMe' })
  await openSection('Statutory details')
  await edit('Statutory details')
  await fill('ESIC number', '310099887')
  await button('Submit').click()
  // Nine digits are refused, ten are taken.
  await marks('Enter a Valid ESIC number')
  await fill('ESIC number', '3100998877')
  await button('Submit').click()
  await told(message)
}

test('a change that waits locks the form, which shows the stored numbers', async () => {
  await change('E1001', 'Record sent for approval to get modified in About Me details')
  // One pattern covers the whole card in order: the notice, the stored number, and an ESIC number
  // that is still missing although 3100998877 was just sent.
  await expect
    .element(statutory)
    .toHaveTextContent(/Pending for approval.*PU\/PUN\/31204\/1001.*ESIC number\s*Not given/)
  await expect.element(button(/^Edit/)).not.toBeInTheDocument()
  await expect.element(region('Approvers')).toHaveTextContent('Sanjay Kulkarni')
})

test('a change that applies at once survives a later Cancel', async () => {
  await change('H1001', 'Saved Successfully')
  await edit('Statutory details')
  await fill('ESIC number', '1')
  await button('Cancel').click()
  await page.getByRole('button', { name: 'Discard' }).click()
  await expect.element(statutory).toHaveTextContent('3100998877')
})
