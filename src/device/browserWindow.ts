import { t } from '#base/translate'
import { confirm } from '#frame/popups'
import { aborted } from '#server/errors'
import type { OpenedPage, PageEvents } from './hardware'

/** Tells what happens in a window on the app's own server; those elsewhere keep it to themselves. */
function follow(opened: Window, events: PageEvents): OpenedPage {
  const page: OpenedPage = {
    text: async () => opened.document.body.textContent ?? '',
    run() {},
    show: () => opened.focus(),
    close: () => opened.close(),
  }
  let seen = 'about:blank'
  const timer = setInterval(() => {
    if (opened.closed) {
      clearInterval(timer)
      return events.onExit?.()
    }
    try {
      const { href } = opened.location
      if (href === seen || opened.document.readyState !== 'complete') return
      seen = href
      events.onLoad?.(href, page)
    } catch {
      // The window has left for another server.
    }
  }, 200)
  return page
}

/** Opens a page in a window of its own. */
export async function openWindow(address: string, events: PageEvents): Promise<OpenedPage> {
  const open = () => window.open('', '_blank')
  // Long after the tap that led here, a browser opens a window only for another one.
  const askForTap = async () => {
    if (!(await confirm({ title: t('Open it in a new window?'), btnText: t('Open') }))) throw aborted()
    return open()
  }
  const opened = open() ?? (await askForTap())
  if (!opened) {
    events.onError?.()
    return { text: async () => '', run() {}, show() {}, close() {} }
  }
  // The page must not reach into the app, whoever's it is.
  opened.opener = null
  opened.location = address
  return follow(opened, events)
}
