/*
 * Walks through the opt-out in a browser against a fake device and server: once from a failed read
 * to the opened report, once through a refusal. Both walks end by counting the reads of
 * getPromotionOptOutData, which tells whether the entry was fetched anew.
 */
import { beforeEach, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { barriers } from '#tests/barriers'
import { longScreen } from '#tests/longScreen'
import { openApp } from '#tests/openApp'
import { dialog } from '#tests/positionWalks'
import { button, told } from '#tests/taps'

beforeEach(longScreen)

const entry = button('Opt out of promotion')
const popup = dialog('Opt out of promotion')

/**
 * Submit only brings up the question. The request goes out with the second tap, on the button of
 * the confirmation.
 */
async function submit() {
  await button('Submit').click()
  await button('Opt out').click()
}

test('she finds it after a failure too, confirms and gets the report, and the entry is gone', async () => {
  const { suite } = await openApp({
    as: 'E1001',
    company: 'AMBRA',
    prepare: suite => suite.trouble('getPromotionOptOutData', { status: 500 }),
  })
  await button('Retry').click()
  await entry.click()
  await expect.element(popup).toHaveTextContent(/Promotion to Scale II.*31 Mar 2027.*I do not wish/)
  expect(await barriers()).toEqual([])
  await submit()
  await expect.element(popup).toHaveTextContent('Your opt-out has been recorded.')
  await expect.poll(() => fakeDevice.opened).toEqual(['file:///Promotion opt-out.pdf'])
  expect(await fakeDevice.saved[0]!.file.text()).toContain('Priya Nair')
  await button('Done').click()
  await expect.element(entry).not.toBeInTheDocument()
  // The read that failed, the one after Retry, and the one after the opt-out that takes the entry
  // away.
  expect(suite.asked('getPromotionOptOutData')).toHaveLength(3)
})

test('after a refusal and Cancel nothing is printed or read again', async () => {
  const { suite } = await openApp({
    as: 'E1001',
    company: 'AMBRA',
    prepare: suite => suite.trouble('optOutOfPromotion', { refuse: 'The last day is over.' }),
  })
  await entry.click()
  await submit()
  await told('The last day is over.')
  await expect.element(button('Print')).not.toBeInTheDocument()
  await popup.getByRole('button', { name: 'Cancel' }).click()
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  await expect.element(entry).toBeInTheDocument()
  // A refusal ends handleSubmit before handleCallback, so the first read stays the only one.
  expect(suite.asked('getPromotionOptOutData')).toHaveLength(1)
})
