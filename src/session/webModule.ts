import { getCompanyCode } from '#base/identity'
import { user } from '#base/user'
import { openInApp } from '#device/browser'
import type { PageEvents } from '#device/hardware'
import { apisController } from '#server/addresses'
import { encryptText } from '#server/crypto'

const addressOf = (path: string) => `${apisController.base('_nextBaseurl').replace(/\/$/, '')}/${path}`

/** The newer web application keeps the session alive itself as long as it is open. */
async function open(address: string, onLoad?: PageEvents['onLoad']) {
  const setOpen = (isOpen: boolean) => localStorage.setItem('inbIsActive', String(isOpen))
  const end = () => setOpen(false)
  setOpen(true)
  await openInApp(address, { onLoad, onExit: end, onError: end }).catch(error => {
    end()
    throw error
  })
}

/** Opens a part of the newer web application. */
export const openWebModule = (module: string, part: string) => open(addressOf(`${module}/${part}`))

/** The same with the user signed in. That ends on the module's first page, from where the part is opened. */
export function openModule(module: string, submodule: string) {
  const launch = {
    authToken: user?.authToken ?? '',
    subscriptionName: getCompanyCode().toLowerCase(),
    module,
    submodule,
    disableSessionCheck: 1,
  }
  const address = addressOf(`auth?${new URLSearchParams(encryptText(JSON.stringify(launch)))}`)
  const { origin } = new URL(address, location.href)
  const [start, goal] = [`${origin}/${module}`, `/${module}/${submodule}`].map(text => JSON.stringify(text))
  return open(address, (loaded, page) => {
    if (new URL(loaded).origin === origin)
      page.run(`if (location.origin + location.pathname === ${start}) location.replace(${goal})`)
  })
}
