import { pause } from '#base/scope'
import { editions } from '#base/settings'
import { screenName } from './screenNames'
import type { View } from './view'

type Kind = 'page' | 'popup' | 'view'
export type Screen = new () => View
export type Code = { default: Screen }

// The first page comes with the frame; so do the popups that tell of failures or stop the app, which must not depend on
// what can be fetched.
const own = import.meta.glob<Screen>(['./*.popup.ts', '../features/account/login/userLogin.page.ts'], {
  eager: true,
  import: 'default',
})

const screens = new Map<string, Screen>()
let table: typeof import('./screenFiles') | undefined

/** Takes in screens whose code is here, by the paths of their files. */
export function addScreens(given: Record<string, Screen>) {
  for (const [path, screen] of Object.entries(given)) screens.set(screenName(path), screen)
}

addScreens(own)

/** Gets the table of all screens but the frame's own. */
async function fetchScreenTable() {
  table ??= await import('./screenFiles')
  return table
}

/** `applyLeave.second.popup` becomes the element `hr-apply-leave.second.popup`. */
function define(name: string, screen: Screen) {
  const tag = `hr-${name.replace(/[A-Z]+/g, capitals => `-${capitals.toLowerCase()}`)}`
  if (!customElements.get(tag)) customElements.define(tag, screen)
  return screen
}

/** The name of the file that holds a screen in the editions in force. */
const editionOf = (kind: Kind, name: string) =>
  [...editions().map(edition => `${name}.${edition}.${kind}`), `${name}.${kind}`].find(
    file => screens.has(file) || table?.paths.has(file),
  )

/** A screen whose code is here already. */
export function loadedScreen(kind: Kind, name: string) {
  const file = editionOf(kind, name) ?? ''
  const screen = screens.get(file)
  return screen && define(file, screen)
}

/** A stalled network never says that it failed. The code may still come after that. */
export const inTime = <T>(code: Promise<T>) =>
  Promise.race([
    code,
    pause(30_000).then((): never => {
      throw new Error('The code took too long')
    }),
  ])

/** Fetches a screen's code, with two more tries after a failure. */
export const loadScreen = async (kind: Kind, name: string): Promise<Screen> =>
  loadedScreen(kind, name) ?? fetchScreen(kind, name)

async function fetchScreen(kind: Kind, name: string) {
  const { files, paths } = await patiently(fetchScreenTable)
  const file = editionOf(kind, name)
  if (!file) throw new Error(`There is no ${kind} ${name}`)
  const code = await patiently(files[paths.get(file)!]!)
  screens.set(file, code.default)
  return define(file, code.default)
}

async function patiently<T>(fetchCode: () => Promise<T>) {
  for (let tries = 0; ; tries++) {
    try {
      return await fetchCode()
    } catch (error) {
      if (tries === 2) throw error
      await pause(500 * (tries + 1))
    }
  }
}

/** Fetches a screen's code ahead, where there is time for it. */
export function prefetch(kind: Kind, name: string) {
  if (navigator.onLine) loadScreen(kind, name).catch(() => {})
}

/** `../features/time/leave/`, or the area's folder where the area is one feature. */
const featureOf = (path = '') => path.match(/^\.\.\/features\/([^/]+\/){1,2}/)?.[0]

/** Fetches the other pages of a page's feature ahead, in the editions in force. */
export function prefetchFeature(page: string) {
  if (!table) return
  const { paths } = table
  const feature = featureOf(paths.get(editionOf('page', page) ?? ''))
  if (!feature) return
  for (const [file, path] of paths)
    if (path.startsWith(feature) && file.endsWith('.page')) prefetch('page', file.split('.')[0]!)
}
