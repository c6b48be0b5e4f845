import { hardware, type PageEvents } from './hardware'

/** Opens an address over the app and tells of what happens there. */
export const openInApp = (address: string, options: PageEvents = {}) =>
  hardware.openPage(new URL(address, location.href).href, options)

/** Opens an address in the phone's own browser. */
export const openOutside = (address: string) => hardware.openOutside(address)
