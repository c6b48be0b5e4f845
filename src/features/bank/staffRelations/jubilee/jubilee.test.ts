/*
 * Walks through silver jubilee awards in a browser as HR and as another employee. The first test
 * takes one award through its whole course, so its steps depend on each other's order. The others
 * cover the choice lists kept during a login and an award whose details hold little but a status.
 * Troubles set on the suite change what a named service answers.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { navigate } from '#frame/pages'
import { untilCalm } from '#tests/calm'
import { attach, choose, finish, group, isFreeOfBarriers, openCase, openItem, popup } from '#tests/caseWalks'
import { scrollTo } from '#tests/scrollTo'
import { button, card, field, sees, tab, told } from '#tests/taps'

async function fillLine(number: number, item: string, slab: string, price: string) {
  // Each part is a group named by its number; searching inside it keeps the like-named fields of
  // other lines out.
  const line = group(`Item ${number}`)
  await choose('Item', item, line)
  await choose('State and GSTIN', /Karnataka/, line)
  await choose('GST slab', slab, line)
  await field('Price before GST', line).fill(price)
}

test('an award is acknowledged, given more time, and closed with its items', async () => {
  const suite = await openItem('H1001', 'Silver jubilee award')
  await openCase('Vasant Apte')
  await sees('01 Dec 2001')
  await sees('Sanjay Kulkarni (M1001)')
  await finish('Acknowledge', 'acknowledge this request?')

  await openCase('Vasant Apte')
  await button('Request Extension').click()
  // Days count from the start shown: 21 December and 20 days give 10 January.
  await sees(/^Counted from 21.Dec.2026\. It ends on .+: for a week more, enter \d+\.$/)
  await field('Number of Days').fill('20')
  await sees('10 Jan 2027')
  await field('Reason for Extension').fill('The shop is closed')
  // The answer is set to be lost, yet the card must show the extension.
  suite.trouble('submitExtensionRequestForSJAM', { isLost: true })
  await finish('Submit Extension Request')
  await expect.element(card('Vasant Apte')).toHaveTextContent(/Extension Request Approved.*10 Jan 2027/)

  await openCase('Vasant Apte')
  // Sent with its first line still empty, so the check stops it before any question.
  await button('Submit Reply').click()
  await sees('Please select an item.')
  await fillLine(1, 'Wrist watch', '18 %', '4999.75')
  await button('Add item').click()
  await fillLine(2, 'Silver salver', '3 %', '1000.50')
  // GST is rounded line by line: 899.96 and 30.02 make 929.98, whereas rounding only the sum of
  // 899.955 and 30.015 would give 929.97.
  await expect.element(group('Totals')).toHaveTextContent(/₹6,000.25.*₹929.98.*₹6,930.23/)
  // Just over 5 MB (5,242,880 bytes), so the file is refused and the reply below goes without one.
  await attach('bill.pdf', new Uint8Array(5_248_123))
  await told('up to 5 MB')
  await isFreeOfBarriers()
  suite.trouble('submitReplyForSJAM', { isLost: true })
  await finish('Submit Reply')
  expect(suite.last('submitReplyForSJAM')).toMatchObject({
    items: [{ gstAmount: '899.96' }, { gstAmount: '30.02' }],
    filename: '',
    filepath: '',
  })

  await scrollTo(card('Rekha Tambe'))
  await expect.element(card('Vasant Apte')).not.toBeInTheDocument()
  await button('Closed').click()
  await expect.element(card('Vasant Apte')).toHaveTextContent(/J2001.*Closed.*10 Jan 2027/)
  await openCase('Vasant Apte')
  await expect.element(group('Wrist watch')).toHaveTextContent('₹899.96 (18 %)')
  // Closed rows name the person in other fields, which must still end up here.
  await sees('Vasant Apte (J2001)')
  await expect.element(button('Submit Reply')).not.toBeInTheDocument()
  await button('Close', popup).click()
  await tab('Awards next month').click()
  await expect.element(card('Kiran Wagh')).toBeVisible()
})

test('the masters are asked once in a login, an empty one again; others than HR have no awards', async () => {
  const suite = await openItem('E1001', 'Silver jubilee award', undefined, suite =>
    suite.trouble('getItemListForSJAM', { reply: { code: 1, data: [] } }),
  )
  await sees('No data found.')
  // The first round of fetches must be over before the entry is opened again, or the counts would
  // mix.
  await untilCalm(suite)
  navigate('sundriesDashboardRoute')
  await page.getByRole('button', { name: /^Silver jubilee award/ }).click()
  // Polled, because opening the entry doesn't wait for these lists.
  await expect.poll(() => suite.asked('getItemListForSJAM')).toHaveLength(2)
  expect(suite.asked('getGSTSlabListForSJAM')).toHaveLength(1)
})

test('an award of a status in unknown words can be acknowledged and answered', async () => {
  await openItem('H1001', 'Silver jubilee award', undefined, suite =>
    suite.trouble('getRequestDetailsForSJAM', { reply: { code: 1, data: { status: 'With HR' } } }),
  )
  await openCase('Vasant Apte')
  await expect.element(button('Acknowledge')).toBeVisible()
  await expect.element(button('Submit Reply')).toBeVisible()
  // With a remark typed, acknowledging must first ask whether it may be lost.
  await field('Reply (optional)').fill('Bought')
  await button('Acknowledge').click()
  await sees('It has not been saved.')
})
