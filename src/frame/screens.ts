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

const files = {
  ...import.meta.glob<Code>([
    '../features/**/*.{page,popup,view}.ts',
    '!../features/account/login/userLogin.page.ts',
  ]),
  ...import.meta.glob<Code>('./*.page.ts'),
}
// The first page comes with the frame; so do the popups that tell of failures, when nothing can be fetched.
const own = import.meta.glob<Code>(['./*.popup.ts', '../features/account/login/userLogin.page.ts'], {
  eager: true,
})

const codes = new Map<string, () => Promise<Code>>()
const screens = new Map<string, Screen>()

const nameOf = (path: string) => path.slice(path.lastIndexOf('/') + 1, -'.ts'.length)

for (const [path, fetchCode] of Object.entries(files)) codes.set(nameOf(path), fetchCode)
for (const [path, code] of Object.entries(own)) add(nameOf(path), code)

/** `applyLeave.second.popup` becomes the element `apply-leave.second.popup-`. */
function add(name: string, { default: screen }: Code) {
  const tag = `hr-${name.replace(/[A-Z]+/g, capitals => `-${capitals.toLowerCase()}`)}`
  if (!customElements.get(tag)) customElements.define(tag, screen)
  screens.set(name, screen)
  return screen
}

/** The name of the file that holds a screen in the editions in force. */
const editionOf = (kind: Kind, name: string) =>
  [...editions().map(edition => `${name}.${edition}.${kind}`), `${name}.${kind}`].find(
    file => codes.has(file) || screens.has(file),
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
      return screens.get(file) ?? add(file, await codes.get(file)!())
    } catch (error) {
      if (tries === 2) throw error
      await pause(500 * (tries + 1))
    }
  }
}

/** Fetches a screen's code ahead, where there is time for it. */
export const prefetch = (kind: Kind, name: string) => {
  loadScreen(kind, name).catch(() => {})
}
