import type { ReactiveController, ReactiveControllerHost } from 'lit'

/** Something that people enter on a screen: a form, files, a list. */
export interface Entered {
  /** Whether it would be lost with its screen. */
  readonly isUnsent: boolean
  /** It waits for the user's return: only who throws it away is asked. */
  readonly isKept?: boolean
  /** The user has let it go. */
  letGo(): void
  /** Where it waits if the phone ends the app. */
  readonly place?: string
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

export const hostOf = (entered: Entered) => onShow.get(entered)!

/** What was entered in these elements is of no use any more: nobody is asked about it. */
export function dropEntered(...elements: Element[]) {
  for (const entered of unsentIn(elements)) entered.letGo()
}

/** What waits for the way back, which nobody has before the login: its code comes with the first page. */
export const waiting = {
  /** What waits for the way back to a later step of the history than this one. */
  past: (_step: number): Entered[] => [],
  /** Whether what was entered there still waits for the way back, once the user is at this step. */
  by: (_place: string | undefined, step: number) => step === Infinity,
  /** Whether what stands in this view waits where one of these places closes. */
  beyond: (_view: Element, _places: Element[]) => false,
}
