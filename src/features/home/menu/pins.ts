import { Happening } from '#base/happening'
import { onceALogin } from '#base/once'
import { sessionSignal } from '#base/scope'
import { t } from '#base/translate'
import { sessionVars } from '#base/vars'
import { toastAlert } from '#frame/toast'
import { isAborted } from '#server/errors'
import type { MenuEntry } from './entries'
import { getMenuSorting, updateMenuSorting } from './menu.server'

declare global {
  interface SessionVars {
    /** The pinned menu entries, the first pinned first. */
    menuSorting: { screenCode: string }[]
  }
}

interface MenuItem {
  isAdding: boolean
  screenCode: string
}

/** The user is done with pinning: these are the entries that they tapped. */
export const pinsChosen = new Happening<[triggers: string[]]>()

const isSame = (one: string, other: string) => one.toLowerCase() === other.toLowerCase()

const pins = () => sessionVars.menuSorting ?? []

export const isPinned = (screenCode: string) => pins().some(pin => isSame(pin.screenCode, screenCode))

/** Those of the entries that are pinned, the latest first. */
export const pinned = (entries: MenuEntry[]) =>
  pins()
    .flatMap(pin => entries.find(({ trigger }) => isSame(trigger, pin.screenCode)) ?? [])
    .reverse()

/** Gets the pins of earlier logins. Until they are there no change is sent, or it would wipe them. */
export const loadPins = onceALogin(async () => {
  const { menuUdt } = await getMenuSorting()
  sessionVars.menuSorting = menuUdt
    .filter(({ screenCode }) => screenCode)
    .sort((one, other) => one.sortingOrder - other.sortingOrder)
    .map(({ screenCode }) => ({ screenCode }))
})

function change({ isAdding, screenCode }: MenuItem) {
  const others = pins().filter(pin => !isSame(pin.screenCode, screenCode))
  sessionVars.menuSorting = isAdding ? [...others, { screenCode }] : others
}

const send = () =>
  updateMenuSorting({
    source: 'mobile',
    menuUdt: pins().map(({ screenCode }, sortingOrder) => ({ screenCode, sortingOrder })),
  })

/** The lists go out one after the other, so that the last one stays. */
let sending: Promise<unknown> = Promise.resolve()

/** Pins or unpins an entry at once and tells the server; what it doesn't take is undone. */
export async function storeUserMenuSorting(item: MenuItem) {
  try {
    if (!sessionVars.menuSorting) await loadPins()
    change(item)
    const login = sessionSignal()
    const sent = sending.then(() => login.throwIfAborted()).then(send)
    sending = sent.catch(() => {})
    await sent
  } catch (error) {
    if (isAborted(error)) throw error
    if (sessionVars.menuSorting) change({ ...item, isAdding: !item.isAdding })
    toastAlert(t('Your pinned entries could not be saved. Please try again.'), 5000)
  }
}
