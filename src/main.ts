import { drawFrame } from '#frame/app'
import { startPages } from '#frame/pages'
import { readLanguage } from '#frame/translate'
import { restoreWhileDeveloping } from '#session/login'
import { setProductionServer } from '#session/settings'
import { remembered } from '#session/store'
import { resetAppTheme } from '#session/theme'

/** A phone's web view has the bridge to its plugins from the first script on. */
const isPhone = () =>
  !!(window as { Capacitor?: { isNativePlatform(): boolean } }).Capacitor?.isNativePlatform()

/** Starts the app in an element of the page. */
export async function start(root: HTMLElement) {
  readLanguage()
  setProductionServer(remembered('SelvaneRememberBLCompanyCode').toUpperCase())
  resetAppTheme()
  const phone = isPhone() ? await import('#device/phone') : undefined
  await phone?.waitForPhone()
  drawFrame(root)
  restoreWhileDeveloping()
  await startPages()
  // What comes next is fetched only once the first page is in use.
  addEventListener('pointerdown', async () => (await import('#frame/modules')).fetchAhead(), { once: true })
  phone?.listenToPhone()
  if (localStorage.getItem('SelvaneKMSSAuthToekn') !== null) {
    const { updateKMSDetails } = await import('#session/keptLogin')
    await updateKMSDetails()
  }
}

const root = document.getElementById('app')
if (root) start(root)
