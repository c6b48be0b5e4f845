import { InAppBrowser } from '@capgo/inappbrowser'
import { t } from '#base/translate'
import type { OpenedPage, PageEvents } from './hardware'

/** A window of the phone's own over the app, without an address bar. */
export async function openPage(address: string, events: PageEvents): Promise<OpenedPage> {
  let current = address
  const page: OpenedPage = {
    text: () =>
      new Promise(resolve => {
        InAppBrowser.addListener('messageFromWebview', ({ detail }) => resolve(detail?.text ?? '')).then(
          listener => listeners.push(listener),
        )
        InAppBrowser.executeScript({
          code: 'window.mobileApp.postMessage({ detail: { text: document.body.textContent } })',
        })
      }),
    run: code => {
      InAppBrowser.executeScript({ code })
    },
    show: () => InAppBrowser.show(),
    close() {
      InAppBrowser.close().catch(() => {})
    },
  }
  const listeners = [
    await InAppBrowser.addListener('urlChangeEvent', ({ url }) => {
      current = url
      events.onStart?.(url)
    }),
    await InAppBrowser.addListener('browserPageLoaded', () => events.onLoad?.(current, page)),
    await InAppBrowser.addListener('messageFromWebview', ({ detail }) => {
      if (detail) events.onMessage?.(detail, page)
    }),
    await InAppBrowser.addListener('pageLoadError', () => {
      events.onError?.()
      page.close()
    }),
    await InAppBrowser.addListener('closeEvent', () => {
      events.onExit?.()
      for (const listener of listeners) listener.remove()
    }),
  ]
  await InAppBrowser.openWebView({
    url: address,
    title: t('KelvoHR'),
    hidden: events.isHidden,
    isPresentAfterPageLoad: false,
  })
  return page
}
