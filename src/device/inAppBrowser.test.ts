import { expect, onTestFinished, test, vi } from 'vitest'
import { openPage } from './inAppBrowser'

/** The phone's window as a frame: it tells of any failure in the same way, and runs scripts in what stands there. */
async function openWindow(platform: 'Android' | 'iOS') {
  const frame = document.body.appendChild(document.createElement('iframe'))
  onTestFinished(() => frame.remove())
  // Holds one listener per event name: a second registration under the same name replaces the
  // first.
  const listeners: Record<string, (event: object) => void> = {}
  const tell = (name: string, event = {}) => listeners[name]?.(event)
  const close = vi.fn(async () => tell('closeEvent'))
  const events = { onLoad: vi.fn(), onError: vi.fn(), onMessage: vi.fn(), onExit: vi.fn() }
  const webView = {
    openWebView: async () => ({ id: '1' }),
    async addListener(name: string, listener: (event: never) => void) {
      listeners[name] = listener as (event: object) => void
      return { remove: async () => {} }
    },
    // Nothing is awaited in here, so the page's answer has reached openPage before tell returns,
    // and the test can check straight after it.
    async executeScript({ code }: { code: string }) {
      const messageHandler = { postMessage: (message: object) => tell('messageFromWebview', message) }
      Object.assign(
        frame.contentWindow!,
        platform === 'iOS'
          ? { webkit: { messageHandlers: { messageHandler } } }
          : {
              AndroidInterface: {
                postMessage: (text: string) => messageHandler.postMessage(JSON.parse(text)),
              },
            },
      )
      ;(frame.contentWindow as unknown as { eval(code: string): void }).eval(code)
    },
    show: async () => {},
    close,
  }
  await openPage('https://survey.test/', events, webView as unknown as Parameters<typeof openPage>[2])
  const come = () =>
    new Promise(done => {
      frame.onload = done
      frame.src = '/outdated.html'
    })
  return { come, tell, close, events }
}

test.each(['Android', 'iOS'] as const)(
  'a page in a window over the app on %s stays open whatever fails in it, and closes where none came',
  async platform => {
    const { come, tell, close, events } = await openWindow(platform)
    await come()
    // The script answers with the scheme of a served page, which isn't in noPage, so the window
    // stays.
    tell('pageLoadError')
    tell('browserPageLoaded')
    tell('pageLoadError')
    expect(events.onLoad).toHaveBeenCalledTimes(1)
    for (const said of [close, events.onError, events.onMessage]) expect(said).not.toHaveBeenCalled()
    tell('messageFromWebview', { detail: 'done' })
    expect(events.onMessage).toHaveBeenCalledTimes(1)

    // Without come() the iframe still stands at about:blank: the script reports "about:", so
    // onError is called, then close, whose closeEvent leads to onExit.
    const failed = await openWindow(platform)
    failed.tell('pageLoadError')
    for (const said of [failed.close, failed.events.onError, failed.events.onExit])
      expect(said).toHaveBeenCalledTimes(1)
  },
)
