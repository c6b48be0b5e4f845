import { settings } from '#base/settings'
import { t } from '#base/translate'
import { openInApp } from '#device/browser'
import type { PageEvents } from '#device/hardware'
import { loading } from '#frame/loader'
import { toastAlert } from '#frame/toast'

interface Outside extends Pick<PageEvents, 'onExit' | 'onMessage'> {
  /** Signs the user in, in each page of the same origin that loads; no other page ever gets it. */
  signIn?: () => string | Promise<string>
}

const originOf = (address: string) => new URL(address, location.href).origin

/** Opens a page over the app, once it has loaded; a browser gives it a window of its own and no login. */
export async function openSignedIn(address: string, { signIn, onExit, onMessage }: Outside = {}) {
  const done = settings.isDeviceReady ? loading() : () => {}
  const origin = originOf(address)
  let current = address
  await openInApp(address, {
    isHidden: true,
    onStart: started => {
      current = started
    },
    async onLoad(loaded, page) {
      current = loaded
      done()
      page.show()
      if (!signIn || originOf(loaded) !== origin) return
      // The window may have gone on to another site by the time the script arrives.
      page.run(`if (location.origin === ${JSON.stringify(origin)}) { ${await signIn()} }`)
    },
    onMessage(detail, page) {
      if (originOf(current) === origin) onMessage?.(detail, page)
    },
    onError() {
      done()
      toastAlert(t('This page could not be opened. Please try again.'), 5000)
    },
    onExit() {
      done()
      onExit?.()
    },
  })
}
