import { pause } from '#session/scope'
import { editions } from '#session/settings'
import type { View } from './view'

declare global {
  interface Pages {}
  interface Popups {}
  interface Views {}
}

type Kind = 'page' | 'popup' | 'view'
type Screen = new () => View
type Code = { default: Screen }

const files = import.meta.glob<Code>([
  '../{features,ui}/**/*.{page,popup,view}.ts',
  './*.page.ts',
  '!../features/account/login/userLogin.page.ts',
])
// The first page comes with the frame; so do the popups that tell of failures, when nothing can be fetched.
const own = import.meta.glob<Code>(['./*.popup.ts', '../features/account/login/userLogin.page.ts'], {
  eager: true,
})

const nameOf = (path: string) => path.slice(path.lastIndexOf('/') + 1, -'.ts'.length)

/** Each path under its file's name. Two screens of one name stop the start. */
export function pathsByName(all: string[]) {
  const found = new Map<string, string>()
  for (const path of all) {
    const name = nameOf(path)
    if (found.has(name)) throw new Error(`Two screens are called ${name}: ${found.get(name)} and ${path}`)
    found.set(name, path)
  }
  return found
}

const paths = pathsByName([...Object.keys(files), ...Object.keys(own)])
const screens = new Map<string, Screen>()

for (const [path, code] of Object.entries(own)) add(nameOf(path), code)

/** `applyLeave.second.popup` becomes the element `hr-apply-leave.second.popup`. */
function add(name: string, { default: screen }: Code) {
  const tag = `hr-${name.replace(/[A-Z]+/g, capitals => `-${capitals.toLowerCase()}`)}`
  if (!customElements.get(tag)) customElements.define(tag, screen)
  screens.set(name, screen)
  return screen
}

/** The name of the file that holds a screen in the editions in force. */
const editionOf = (kind: Kind, name: string) =>
  [...editions().map(edition => `${name}.${edition}.${kind}`), `${name}.${kind}`].find(file =>
    paths.has(file),
  )

export const isBuilt = (kind: Kind, name: string) => editionOf(kind, name) !== undefined

/** A screen whose code is here already. */
export function loadedScreen(kind: Kind, name: string) {
  const file = editionOf(kind, name)
  return file ? screens.get(file) : undefined
}

/** Fetches a screen's code, with two more tries after a failure. */
export async function loadScreen(kind: Kind, name: string): Promise<Screen> {
  const file = editionOf(kind, name)
  if (!file) throw new Error(`There is no ${kind} ${name}`)
  for (let tries = 0; ; tries++) {
    try {
      return screens.get(file) ?? add(file, await files[paths.get(file)!]!())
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
  const feature = featureOf(paths.get(editionOf('page', page) ?? ''))
  if (!feature) return
  for (const [file, path] of paths)
    if (path.startsWith(feature) && file.endsWith('.page')) prefetch('page', file.split('.')[0]!)
}
