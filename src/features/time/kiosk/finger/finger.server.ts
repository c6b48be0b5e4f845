import { microService } from '#server/servers'

/** The slots for an employee's fingerprints, in the order of their labels. */
export const slots = ['fingerISO', 'fingerISO1', 'fingerISO2', 'fingerISO3', 'fingerISO4'] as const
export type Slot = (typeof slots)[number]

/** An employee as the kiosk knows them, with the fingerprints' templates. */
export interface KioskEmployee extends Partial<Record<Slot, string | null>> {
  employeeCode: string
  fullName: string
  email: string
  mobileNumber: string
  employeePhoto: string
  /** The employee may punch by finger. */
  registerStatus: boolean
}

/** One swipe on the reader. The server finds out whether it leads in or out, and takes each id once. */
export interface Swipe {
  id: string
  employeeCode: string
  /** Local time, YYYY-MM-DD hh:mm:ss. */
  punchInTime: string
}

const quiet = { quiet: true } as const

export const getKioskEmployees = () =>
  microService.get<KioskEmployee[]>('biometricEmployeeList', undefined, quiet)

/** The employee stands at the reader and waits for the answer. */
export const punchByFinger = (swipe: Swipe) =>
  microService.post('biometricPunchInOut', swipe, { ...quiet, timeout: 15_000 })

/** Sends swipes that were kept; gives the ids of those that the server has now. */
export const syncSwipes = (swipes: Swipe[]) =>
  microService.post<string[]>('biometricPunchInOutSync', swipes, quiet)

export const registerFinger = (sent: { empCode: string; slot: Slot; isotemplate: string }) =>
  microService.post('biometricRegisterFinger', sent)

/** Lets an employee punch by finger or not; the fingerprints stay as they are. */
export const changeRegisterStatus = (empCode: string, registerStatus: boolean) =>
  microService.post('biometricRegisterStatus', {
    empCode,
    registerStatus,
    fingerIso: null,
    fingerIso1: null,
    fingerIso2: null,
    fingerIso3: null,
    fingerIso4: null,
  })
