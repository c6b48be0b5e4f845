import { kept } from './suite'

/** One punch, by whichever way it came. */
export interface Punch {
  /** The employee's code, as the company writes it. */
  employee: string
  type: 'PUNCHIN' | 'PUNCHOUT'
  /** When the server got it, in ms. */
  time: number
  /** 0, 0 and "not_required" where it came without a position. */
  latitude: number
  longitude: number
  address: string
  /** The stored selfie's file name. */
  selfie?: string
}

/** Every punch since the demo company opened, the earliest first. */
export const punchesOf = kept(() => [] as Punch[])
