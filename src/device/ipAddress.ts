import { sessionVars } from '#base/vars'
import deployment from '#deployment'
import { type Read, record, text } from '#server/read'

declare global {
  interface SessionVars {
    /** The device's last known address on the internet. */
    currentIP: string
  }
}

const ipInformation = record({ ip: text, country: text, city: text })
export type IpInformation = Read<typeof ipInformation>

/** How the device is seen from outside; fails where nobody answers. */
export async function readIpInformation(): Promise<IpInformation> {
  if (!deployment.ipInformation) throw new Error('Nobody tells the address')
  const response = await fetch(`${deployment.ipInformation}?format=json`, {
    signal: AbortSignal.timeout(10_000),
  })
  if (!response.ok) throw new Error(`No address: ${response.status}`)
  return ipInformation(await response.json())
}

interface IpAddress {
  /** False: the device was offline. */
  network: boolean
  /** Empty where none was found. */
  ipAddress: string
}

/** The device's address on the internet; never fails. */
export async function getIpCurrentIpAddress(): Promise<IpAddress> {
  if (!navigator.onLine) return { network: false, ipAddress: '' }
  const ipAddress = await readIpInformation().then(
    ({ ip }) => ip,
    () => '',
  )
  if (ipAddress) sessionVars.currentIP = ipAddress
  return { network: true, ipAddress }
}
