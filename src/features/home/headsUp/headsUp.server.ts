import { getDateTime } from '#frame/dates'
import { now } from '#server/clock'
import { microService } from '#server/servers'
import { onceALogin } from '#session/once'

const quiet = { quiet: true } as const

const today = () => getDateTime(now(), { date: true, dateFormat: 'yy-mm-dd' }).date

export const getMyHeadsUpCount = () =>
  microService.get<{ headsupCount: number }>('getMyHeadsUpCount', { HeadsupDate: today() }, quiet)

export interface HeadsUp {
  /** Who sent it, or to whom it went. */
  employeeName: string
  employeePhoto: string
  reason: string
  /** When it was sent. */
  createdDate: string
}

export const getMySentReceivedHeadsup = async (type: 'sent' | 'received') =>
  (await microService.get<HeadsUp[] | null>('getMySentReceivedHeadsup', { type }, quiet)).data ?? []

export interface HeadsUpReason {
  code: string
  description: string
}

export const getHeadsUpReason = () => microService.get<HeadsUpReason[]>('getHeadsUpReason', undefined, quiet)

export interface TeamMember {
  employeeName: string
  employeeCode: string
}

/** The colleagues who can be told. */
export const getMyTeam = onceALogin(async () => {
  const { data } = await microService.get<{ team: TeamMember[] }>('getMyTeam', undefined, quiet)
  return data.team
})

export interface NewHeadsUp {
  reasonCode: string
  reason: string
  employeeCodes: string[]
}

export const applyHeadsUp = (headsUp: NewHeadsUp) =>
  microService.post('applyHeadsUp', headsUp, { anyCode: true, timeout: 20_000 })
