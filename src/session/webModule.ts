import { openInApp } from '#device/browser'
import { apisController } from '#server/addresses'

/** Opens a part of the newer web application, which keeps the session alive itself as long as it is open. */
export async function openWebModule(module: string, part: string) {
  const setOpen = (isOpen: boolean) => localStorage.setItem('inbIsActive', String(isOpen))
  const end = () => setOpen(false)
  setOpen(true)
  const base = apisController.base('_nextBaseurl').replace(/\/$/, '')
  await openInApp(`${base}/${module}/${part}`, { onExit: end, onError: end }).catch(error => {
    end()
    throw error
  })
}
