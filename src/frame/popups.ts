import { sessionVars } from '#session/vars'
import type { Alert, AlertOptions } from './alert.popup'
import type { Confirmed, ConfirmOptions } from './confirm.popup'
import { layer, showLayer } from './layers'
import { loading } from './loader'
import { isBuilt, loadedScreen, loadScreen } from './screens'
import { t } from './translate'
import type { Given, OptionsOf, ResultOf, View } from './view'

declare global {
  interface SessionVars {
    popupOpened: 'firstlevel' | 'secondlevel' | 'thirdlevel'
  }
}

const levels = [
  { region: 'popupRegion', opened: 'firstlevel' },
  { region: 'popupRegionSecond', opened: 'secondlevel' },
  { region: 'popupRegionThird', opened: 'thirdlevel' },
] as const

interface Open {
  view: View
  end: (result?: unknown) => void
}

const open: (Open | undefined)[] = []

type Name = keyof Popups

const opener =
  (level: 0 | 1 | 2) =>
  <N extends Name>(name: N, ...[options]: Given<OptionsOf<Popups[N]>>) =>
    show(level, name, options) as Promise<ResultOf<Popups[N]> | undefined>

/** Opens a feature's dialog. Settles when it has closed, with the result that it gave. */
export const showPopup = opener(0)
/** Opens a short question or message over it. */
export const showSecondPopup = opener(1)
/** Opens what must cover everything. */
export const showThirdPopup = opener(2)

/** Opens the dialog of a feature that may be missing. */
export const showPopupIfBuilt = async (name: string, options: object = {}) =>
  isBuilt('popup', name) ? show(0, name, options) : undefined

async function show(level: 0 | 1 | 2, name: string, options: unknown) {
  const screen = loadedScreen('popup', name) ?? (await fetchPopup(name))
  if (!screen) return
  const view = new screen()
  view.options = options ?? {}
  return new Promise(resolve => {
    const { region, opened } = levels[level]!
    open[level]?.end()
    open[level] = { view, end: resolve }
    view.closing = result => {
      if (open[level]?.view === view) close(level, result)
    }
    view.tabIndex = -1
    view.role ??= 'dialog'
    view.ariaModal = 'true'
    layer(region).replaceChildren(view)
    sessionVars.popupOpened = opened
    showLayer(region, true)
  })
}

async function fetchPopup(name: string) {
  for (;;) {
    const screen = await loadScreen('popup', name)
      .catch(() => undefined)
      .finally(loading())
    if (screen || !(await codeMissing())) return screen
  }
}

/** Asks whether to try again after a screen's code could not be fetched. */
export async function codeMissing() {
  const answer = await alert({
    title: t('This page did not load'),
    message: t('Check your connection, then try again.'),
    btnText: t('Retry'),
    secondBtnTxt: t('Cancel'),
  })
  return answer === 'main'
}

function close(level: number, result?: unknown) {
  const closed = open[level]
  if (!closed) return
  open[level] = undefined
  const { region } = levels[level]!
  showLayer(region, false)
  layer(region).replaceChildren()
  closed.end(result)
}

export const popupsClose = () => close(0)
export const secondPopupsClose = () => close(1)
export const thirdPopupsClose = () => close(2)

/** Closes the topmost popup that the user may leave; true where one was open. */
export function leavePopup() {
  const level = open.findLastIndex(Boolean)
  if (level < 0) return false
  if (!(open[level]!.view as View & { mustAnswer?: boolean }).mustAnswer) close(level)
  return true
}

/** Tells the user something. Settles with the button that closed the message. */
export const alert = (options: AlertOptions): Promise<ResultOf<Alert> | undefined> =>
  showSecondPopup('alert', options)

/** Asks the user. Settles with what was filled in, or with nothing where the user declined. */
export const confirm = (options: ConfirmOptions): Promise<Confirmed | undefined> =>
  showSecondPopup('confirm', options)
