import { onTestFinished, vi } from 'vitest'
import { pause } from '#base/scope'
import { remember } from '#base/store'
import { writeSecret } from '#device/secrets'
import { navigate } from '#frame/pages'
import { takeBackEntries, unsentEntries } from '#frame/unsent'
import { accountOf } from '#suite/account/account'
import { findPerson } from '#suite/company'
import type { Suite } from '#suite/suite'
import { untilCalm } from './calm'
import { openApp } from './openApp'

/** The user looks at the app again after so many minutes. */
export async function comeBack(suite: Suite, minutes = 3) {
  if (!vi.isFakeTimers()) vi.useFakeTimers({ toFake: ['Date'], now: Date.now() })
  onTestFinished(() => void vi.useRealTimers())
  vi.setSystemTime(Date.now() + minutes * 60_000)
  document.dispatchEvent(new Event('visibilitychange'))
  await pause(30)
  await untilCalm(suite)
}

/** The phone has ended the app, and its user signs in again. `tests/built/unsent.test.ts` has the real way. */
export async function startAgain({ route, ...opened }: Parameters<typeof openApp>[0] & object) {
  const left = JSON.parse(JSON.stringify(unsentEntries()))
  const app = await openApp(opened)
  takeBackEntries(left)
  if (route) navigate(route)
  return app
}

/** This employee chose to stay signed in, and the demo company takes their token. */
export async function keepSignedIn(suite: Suite, as = 'E1001') {
  const company = suite.company('DEMO')
  accountOf(company, findPerson(company, as)!).tokens.add('a-kept-token')
  await writeSecret('SelvaneKMSSAuthToekn', 'a-kept-token')
  remember('SelvaneRememberCompanyCode', 'DEMO')
  remember('SelvaneRememberEmployeeCode', as)
  localStorage.setItem('SelvaneUserLoginData', 'Y')
}

/** None of these may be seen when the app asks by itself. */
const signs = '.coming, .placeholder-glow, .spinner-border, .state, [role=alertdialog], .toast'

const textOf = (node: Node) => node.textContent!.replace(/\s+/g, ' ').trim().slice(0, 60)

/** What comes or goes on a page where nothing is new when the user comes back, and when nobody answers then. */
export async function movesOnReturn(suite: Suite) {
  const moves = new Set<string>()
  const observer = new MutationObserver(changes => {
    for (const { target, attributeName, addedNodes, removedNodes } of changes) {
      if (attributeName && !(target as HTMLElement).hidden) moves.add(`${(target as Element).id} opens`)
      for (const node of addedNodes)
        if (node instanceof Element && (node.matches(signs) || node.querySelector(signs)))
          moves.add(`${textOf(node)} comes`)
      for (const node of removedNodes)
        if (node instanceof Element && textOf(node).length > 1) moves.add(`${textOf(node)} goes`)
    }
  })
  observer.observe(document.body, { subtree: true, childList: true, attributeFilter: ['hidden'] })
  await comeBack(suite)
  const { fetch } = window
  window.fetch = async () => new Response('{}', { status: 500 })
  await comeBack(suite)
  window.fetch = fetch
  observer.disconnect()
  return [...moves]
}
