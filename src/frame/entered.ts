import type { ReactiveController, ReactiveControllerHost } from 'lit'
import { layers } from './layers'
import { isCovered } from './loader'

/** Something that people enter on a screen: a form, files, a list. */
export interface Entered {
  /** Whether it would be lost with its screen. */
  readonly isUnsent: boolean
  /** A server has it before it, and may still refuse it. */
  readonly isOnWay?: boolean
  /** It waits for the user's return: only who throws it away is asked. */
  readonly isKept?: boolean
  /** The user has let it go. */
  letGo(): void
  /** What leaving it means, where that isn't plain. */
  readonly loss?: string
}

type Host = ReactiveControllerHost & Element

const onShow = new Map<Entered, Host>()

/** Whoever would close the host for good asks the user first, for as long as `entered` has something unsent. */
export function askBeforeLoss(host: Host, entered: Entered) {
  const controller: ReactiveController = {
    hostConnected: () => onShow.set(entered, host),
    hostDisconnected: () => onShow.delete(entered),
  }
  host.addController(controller)
}

/** What has been entered in these elements and not been sent. */
export const unsentIn = (elements: Element[]) =>
  [...onShow].flatMap(([entered, host]) =>
    entered.isUnsent && elements.some(element => element.contains(host)) ? [entered] : [],
  )

/** What was entered in these elements is of no use any more: nobody is asked about it. */
export function dropEntered(...elements: Element[]) {
  for (const entered of unsentIn(elements)) entered.letGo()
}

/** Whether something entered there would be missed if a server refused it. */
export const isOnWay = (place: Element) =>
  [...onShow].some(([entered, host]) => entered.isOnWay && !entered.isKept && place.contains(host))

let count = 0
const latest = new WeakMap<Element, number>()

/** The user has done something on this layer, the topmost one unless given. */
export function noteAct(layer = layers().findLast(({ hidden }) => !hidden)) {
  if (layer) latest.set(layer, ++count)
}

/** The user leads away from without: by a notification, or the browser's own bar. That concerns every layer. */
export function noteLeaving() {
  if (!isCovered()) for (const layer of layers()) noteAct(layer)
}

/** Changes with each tap and key on the layer that the element stands on. */
export const latestAct = (element: Element) => latest.get(layerOf(element)!)

const layerOf = (element: Element) => layers().find(layer => layer.contains(element))

const noteEvent = ({ target }: Event) => target instanceof Element && noteAct(layerOf(target))
// What is dictated comes without a key.
for (const type of ['pointerdown', 'keydown', 'input']) addEventListener(type, noteEvent, { capture: true })
