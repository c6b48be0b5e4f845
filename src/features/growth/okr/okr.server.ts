import {
  count,
  first,
  type Id,
  id,
  idOrZero,
  list,
  map,
  named,
  number,
  optional,
  type Read,
  type Reader,
  record,
  rowsWith,
  text,
  unread,
  yes,
} from '#server/read'
import { day, momentOrDay } from '#server/readDates'
import { type Asked, harmless, microService, orNone } from '#server/servers'

export const standard = { timeout: 30_000 } as const
/** For what a screen shows itself: code 0 says that there is nothing. */
export const okrOrNone = { ...standard, ...orNone } as const
/** Only whether the reply holds entries counts. */
const anyCode = { ...standard, anyCode: true } as const

export const okrPercent = map(count, value => Math.min(Math.max(Math.round(value), 0), 100))

/** A master list, as the choices of a field. */
export const okrChoices = map(rowsWith('id', record({ id, description: text })), all =>
  all.map(entry => ({ value: entry.id, label: entry.description })),
)

const node = record({
  id,
  /** 0 at the top of the tree. */
  parentId: idOrZero,
  parentOkr: text,
  shortDescription: text,
  longDescription: text,
  okrType: count,
  okrStatus: count,
  reviewedScore: okrPercent,
  /** Undefined where the server doesn't tell it. */
  knownScore: named('reviewedScore', optional(okrPercent)),
  actualStartTime: day('YYYY-MM-DD'),
  actualEndTime: day('YYYY-MM-DD'),
  /** As the server wrote them, with their time. */
  sentStart: named('actualStartTime', text),
  sentEnd: named('actualEndTime', text),
  childCount: number,
  canEdit: yes,
  canCreateKeyResult: yes,
  isPrivate: yes,
  /** Not every server tells whose it is by more than a team's name. */
  ownerCode: optional(text),
  ownerName: text,
  teamId: optional(id),
  teamName: text,
  organizationId: optional(id),
  organizationName: text,
})

/** An objective or a key result. */
export interface Okr extends Read<typeof node> {
  okRs: Okr[]
}

const okr: Reader<Okr> = value => ({ ...node(value), ...record({ okRs: okrs })(value) })

export const okrs: Reader<Okr[]> = value => list(okr)(value).filter(({ id }) => id)

const listKeys = { myokr: 'getMyOKRs', teamokr: 'getMyTeamOKRs', orgokr: 'getOrganizationOKRs' }
export type ListKind = keyof typeof listKeys

export const getMyOKRListAndDetails = (
  kind: ListKind,
  { fromDate, toDate }: { fromDate: string; toDate: string },
) => microService.get(listKeys[kind], { From: fromDate, To: toDate }, okrs, okrOrNone)

export const getKRAById = (Id: Id) =>
  microService.get(
    'getOkrById',
    { Id },
    map(first(okr), found => (found?.id ? found : undefined)),
    {
      ...standard,
      quiet: true,
    },
  )

export const okrParentAlignment = (OkrId: Id, signal: AbortSignal) =>
  microService.get('okrParentAlignment', { OkrId }, okrs, { ...anyCode, signal })

export const deleteOkr = (id: Id) =>
  microService.post('deleteOkr', { id }, unread, { ...standard, ...harmless })

const activity = record({
  activity: text,
  shortDescription: text,
  employeeCode: text,
  employeeName: text,
  createdOn: momentOrDay('YYYY-MM-DD'),
})
export type Activity = Read<typeof activity>

export const myActivities = (asked: Asked = {}) =>
  microService.get('myActivities', undefined, list(activity), { ...standard, zeroIsNone: true, ...asked })

export const activitiesByOkr = (OkrId: Id, signal: AbortSignal) =>
  microService.get('activitiesByOkr', { OkrId }, list(activity), { ...anyCode, signal })

const member = record({
  memberName: text,
  memberCode: text,
  memberPhoto: text,
  roleCode: text,
  roleName: named(['roleName', 'roleCode'], text),
})

/** The role is known only within a team. */
export type OkrMember = Read<typeof member>

export const okrMembers = map(list(member), all => all.filter(one => one.memberName || one.memberCode))

export const getOkrMember = (OkrId: Id, signal: AbortSignal) =>
  microService.get('getOkrMember', { OkrId }, okrMembers, { ...anyCode, signal })
