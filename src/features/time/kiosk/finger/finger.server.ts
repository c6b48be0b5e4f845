import { getCompanyCode } from '#base/identity'
import { list, type Read, record, text, unread, yes } from '#server/read'
import { coreService, microService, quiet } from '#server/servers'

/** The slots for an employee's fingerprints, in the order of their labels. */
export const slots = ['fingerISO', 'fingerISO1', 'fingerISO2', 'fingerISO3', 'fingerISO4'] as const
export type Slot = (typeof slots)[number]

/** An employee as the kiosk knows them, with the fingerprints' templates. */
export const kioskEmployee = record({
  employeeCode: text,
  fullName: text,
  email: text,
  mobileNumber: text,
  employeePhoto: text,
  /** The employee may punch by finger. */
  registerStatus: yes,
  fingerISO: text,
  fingerISO1: text,
  fingerISO2: text,
  fingerISO3: text,
  fingerISO4: text,
})
export type KioskEmployee = Read<typeof kioskEmployee>

/** One swipe on the reader. The server finds out whether it leads in or out, and takes each id once. */
export interface Swipe {
  id: string
  employeeCode: string
  /** Local time, YYYY-MM-DD hh:mm:ss. */
  punchInTime: string
}

/** To a kiosk that knows staff already, a refusal doesn't say that there is nobody. */
export const getKioskEmployees = (knowsStaff: boolean) =>
  microService.get('biometricEmployeeList', undefined, list(kioskEmployee), {
    ...quiet,
    zeroIsNone: !knowsStaff,
  })

/** The employee stands at the reader and waits for the answer. */
export const punchByFinger = (swipe: Swipe) =>
  microService.post('biometricPunchInOut', swipe, unread, { ...quiet, timeout: 15_000 })

/** Sends swipes that were kept; gives the ids of those that the server has now. */
export const syncSwipes = (swipes: Swipe[]) =>
  microService.post('biometricPunchInOutSync', swipes, list(text), { ...quiet, zeroIsNone: false })

export const registerFinger = (sent: { empCode: string; slot: Slot; isotemplate: string }) =>
  microService.post('biometricRegisterFinger', sent, unread)

/** Lets an employee punch by finger or not; the fingerprints stay as they are. */
export const changeRegisterStatus = (empCode: string, registerStatus: boolean) =>
  microService.post(
    'biometricRegisterStatus',
    {
      empCode,
      registerStatus,
      fingerIso: null,
      fingerIso1: null,
      fingerIso2: null,
      fingerIso3: null,
      fingerIso4: null,
    },
    unread,
  )

export const keepAlive = () =>
  coreService.post(
    'keepSessionAlive',
    { SubscriptionName: getCompanyCode(), TransType: 'keepalive' },
    unread,
    quiet,
  )
