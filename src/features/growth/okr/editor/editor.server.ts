import { type Day, writeDay } from '#frame/days'
import { map, number, record, rowsWith, text, unread } from '#server/read'
import { microService } from '#server/servers'
import { entries, okrs, orNone, standard } from '../okr.server'

const okrType = record({ id: number, code: text, description: text })

/** Those that the user's role may create. */
export const getOkrTypeByRole = () =>
  microService.get('getOkrTypeByRole', undefined, rowsWith('id', okrType), orNone)

export type OkrType = Awaited<ReturnType<typeof getOkrTypeByRole>>[number]

const teams = map(rowsWith('teamId', record({ teamId: number, teamName: text })), all =>
  all.map(({ teamId, teamName }) => ({ value: teamId, label: teamName })),
)

/** Those for which the user may set objectives. */
export const getTeamList = () => microService.get('getOkrTeamList', undefined, teams, orNone)

export const getOrgList = () => microService.get('getOkrOrgList', undefined, entries, orNone)

export const getAlignmentDropdownList = (OkrTypeId?: number) =>
  microService.get('getOkrAlignmentList', { OkrTypeId }, okrs, orNone)

export interface WrittenOkr {
  /** Missing for a new one. */
  id?: number
  okrType: number
  shortDescription: string
  longDescription: string
  start: Day
  end: Day
  ownerCode: string
  teamId?: number
  organizationId?: number
  isPrivate: boolean
  parentId: number
  /** It is added beneath its parent, and not just aligned to it. */
  isKeyResult: boolean
}

const sentDay = (day: Day) => writeDay(day, 'YYYY-MM-DDT00:00:00')

export const saveOkr = ({ start, end, ...okr }: WrittenOkr) =>
  microService.post(
    okr.id ? 'updateOkr' : 'createOkr',
    { ...okr, actualStartTime: sentDay(start), actualEndTime: sentDay(end) },
    unread,
    standard,
  )
