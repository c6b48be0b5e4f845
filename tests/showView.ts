import { onTestFinished } from 'vitest'
import type { AnyView } from '#frame/view'
import { openApp } from './openApp'

let views = 0

/** Opens the app, and puts a view that only a test has in place of the page: for the pieces that screens share. */
export async function showView<V extends AnyView>(Shown: new () => V, ...given: Parameters<typeof openApp>) {
  const app = await openApp(...given)
  if (!customElements.getName(Shown)) customElements.define(`test-view-${++views}`, Shown)
  const view = new Shown()
  const region = document.getElementById('bodyRegion')!
  region.replaceChildren(view)
  onTestFinished(() => view.remove())
  await view.updateComplete
  return { ...app, view }
}
