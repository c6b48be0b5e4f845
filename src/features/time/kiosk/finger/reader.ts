import { textMessages } from '#base/texts'
import { type FingerReply, hardware } from '#device/hardware'
import { showPopup, tell } from '#frame/popups'
import { aborted } from '#server/errors'
import { type KioskEmployee, slots } from './finger.server'

const { messageSubject } = textMessages

const unread = 'The fingerprint could not be read. Please try again.'

async function read(stored?: string): Promise<FingerReply> {
  const { reader } = await hardware.fingerReader()
  const reading = reader ? await showPopup('fingerCapture', { stored }) : 'noDevice'
  if (typeof reading === 'object') return reading
  if (reading === 'noDevice') await tell(messageSubject.connectBiometricDevice)
  if (reading === 'unread') await tell(unread)
  throw aborted()
}

/** The template of a finger that somebody places on the reader; an AbortError where none could be read. */
export async function readFinger() {
  const { errormsg, isotemplate } = await read()
  if (errormsg === 'Capture Success' && isotemplate) return isotemplate
  await tell(unread)
  throw aborted()
}

/** Whether a finger placed now is the stored one. */
export const isSameFinger = async (stored: string) => (await read(stored)).errormsg === 'Matched Success'

/** Whose finger it is, among those who may punch by finger. */
export async function findEmployee(isotemplate: string, employees: KioskEmployee[]) {
  const registered = employees
    .filter(({ registerStatus }) => registerStatus)
    .flatMap(employee => slots.map(slot => ({ employee, template: employee[slot] ?? '' })))
    .filter(({ template }) => template)
  const stored = registered.map(({ template }) => template)
  const { reader } = await hardware.fingerReader()
  const { index } = await reader!.findiso({ isotemplate, stored })
  return registered[index]?.employee
}
