import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { html, View } from '#frame/view'
import { pause } from '#session/scope'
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
