import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { pause } from '#base/scope'
import { html, View } from '#frame/view'
import { openApp } from '#tests/openApp'
import { showView } from '#tests/showView'
import { Paged } from './states'

class Requests extends View {
  requests = new Paged(this, () => pause(100).then(() => ['Casual leave']))

  override render() {
    return html`<main>${this.requests.show(name => html`<p>${name}</p>`, { empty: { title: 'None' } })}</main>`
  }
}

test('a long list that is refreshed before its first page has come still shows it', async () => {
  const { view } = await showView(Requests)
  view.requests.refresh()
  await expect.element(page.getByText('Casual leave')).toBeVisible()
})

test.each([
  { reply: { code: 0, message: 'Holidays are shown from January on.' }, shown: /^Holidays are shown/ },
  { reply: { code: 0, message: 'No Record Found' }, shown: /^$/ },
  { reply: { code: 1, data: [], message: 'Your site has no list.' }, shown: /^Your site/ },
  { reply: { code: 1, data: [], message: 'Data fetched successfully.' }, shown: /^$/ },
  { reply: { code: 2, message: 'Not allowed' }, shown: /^Not allowed/, canRetry: true },
])('in place of a list, $reply shows its reason', async ({ reply, shown, canRetry = false }) => {
  await openApp({
    as: 'E1001',
    route: 'holiday_list',
    prepare: suite => suite.trouble('getHolidayList', { reply, times: 9 }),
  })
  const state = () => document.querySelector('main .state')
  await expect.poll(state).toBeTruthy()
  expect(state()!.querySelector('p')?.textContent ?? '').toMatch(shown)
  expect(page.getByRole('button', { name: 'Retry' }).elements().length > 0).toBe(canRetry)
})
