import { type Id, id, map, number, record, rowsWith, text, unread } from '#server/read'
import { addsTo, harmless, microService } from '#server/servers'
import {
  getKRAById,
  getMyOKRListAndDetails,
  type ListKind,
  okrChoices,
  okrOrNone,
  okrs,
  standard,
} from '../okr.server'

const okrType = record({ id: number, code: text, description: text })

/** Those that the user's role may create. */
export const getOkrTypeByRole = () =>
  microService.get('getOkrTypeByRole', undefined, rowsWith('id', okrType), okrOrNone)

export type OkrType = Awaited<ReturnType<typeof getOkrTypeByRole>>[number]

const teams = map(rowsWith('teamId', record({ teamId: id, teamName: text })), all =>
  all.map(({ teamId, teamName }) => ({ value: teamId, label: teamName })),
)

/** Those for which the user may set objectives. */
export const getTeamList = () => microService.get('getOkrTeamList', undefined, teams, okrOrNone)

export const getOrgList = () => microService.get('getOkrOrgList', undefined, okrChoices, okrOrNone)

export const getAlignmentDropdownList = (OkrTypeId?: number) =>
  microService.get('getOkrAlignmentList', { OkrTypeId }, okrs, okrOrNone)

export interface WrittenOkr {
  /** Missing for a new one. */
  id?: Id
  okrType: number
  shortDescription: string
  longDescription: string
  actualStartTime: string
  actualEndTime: string
  /** What an edit neither changes nor knows is left out: owner, team and organization. */
  ownerCode?: string
  teamId?: Id
  organizationId?: Id
  isPrivate: boolean
  parentId: Id
  /** It is added beneath its parent, and not just aligned to it. */
  isKeyResult: boolean
}

const listOf: Record<number, ListKind> = { 8: 'orgokr', 9: 'teamokr', 10: 'myokr' }

/** A new one stands beneath its parent, else in the list of its kind. */
async function beside({ parentId, okrType, actualStartTime, actualEndTime }: WrittenOkr) {
  if (parentId) return (await getKRAById(parentId))?.okRs ?? []
  const period = { fromDate: actualStartTime.slice(0, 10), toDate: actualEndTime.slice(0, 10) }
  return getMyOKRListAndDetails(listOf[okrType] ?? 'myokr', period)
}

export const saveOkr = (okr: WrittenOkr) =>
  microService.post(okr.id ? 'updateOkr' : 'createOkr', okr, unread, {
    ...standard,
    ...(okr.id ? harmless : addsTo(() => beside(okr), { shortDescription: okr.shortDescription })),
  })
