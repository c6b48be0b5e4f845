import { InAppBrowser } from '@capgo/inappbrowser'
import { t } from '#base/translate'
import type { OpenedPage, PageEvents } from './hardware'

/** Lets the page in the window, whatever it is, tell the app what kind of address it has. */
const tellScheme = `(message => {
  if (window.AndroidInterface) AndroidInterface.postMessage(JSON.stringify(message))
  else webkit.messageHandlers.messageHandler.postMessage(message)
})({ detail: { shownScheme: location.protocol } })`

/** What a browser shows where no page came. */
const noPage = ['about:', 'chrome-error:']

/** A window of the phone's own over the app, without an address bar. */
export async function openPage(
  address: string,
  events: PageEvents,
  browser: Pick<
    typeof InAppBrowser,
    'openWebView' | 'addListener' | 'executeScript' | 'show' | 'close'
  > = InAppBrowser,
): Promise<OpenedPage> {
  let current = address
  let hasLoaded = false
  const page: OpenedPage = {
    text: () =>
      new Promise(resolve => {
        browser
          .addListener('messageFromWebview', ({ detail }) => {
            if (detail?.text !== undefined) resolve(detail.text ?? '')
          })
          .then(listener => listeners.push(listener))
        browser.executeScript({
          code: 'window.mobileApp.postMessage({ detail: { text: document.body.textContent } })',
        })
      }),
    run: code => {
      browser.executeScript({ code }).catch(() => {})
    },
    show: () => browser.show(),
    close() {
      browser.close().catch(() => {})
    },
  }
  const listeners = [
    await browser.addListener('urlChangeEvent', ({ url }) => {
      current = url
      events.onStart?.(url)
    }),
    await browser.addListener('browserPageLoaded', () => {
      hasLoaded = true
      events.onLoad?.(current, page)
    }),
    await browser.addListener('messageFromWebview', ({ detail }) => {
      if (!detail) return
      // Any page may say anything, a mere text too.
      if (detail.shownScheme === undefined) return events.onMessage?.(detail, page)
      if (!noPage.includes(detail.shownScheme)) return
      events.onError?.()
      page.close()
    }),
    // A phone says so of each picture in a page, too, and of a page that has given way to the next one.
    await browser.addListener('pageLoadError', () => {
      if (!hasLoaded) page.run(tellScheme)
    }),
    await browser.addListener('closeEvent', () => {
      events.onExit?.()
      for (const listener of listeners) listener.remove()
    }),
  ]
  await browser.openWebView({
    url: address,
    title: t('KelvoHR'),
    hidden: events.isHidden,
    isPresentAfterPageLoad: false,
  })
  return page
}
