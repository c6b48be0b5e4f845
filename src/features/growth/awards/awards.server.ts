import { textMessages } from '#base/texts'
import type { Query } from '#server/addresses'
import {
  count,
  first,
  type Id,
  id,
  idOrZero,
  list,
  map,
  messageOf,
  named,
  type Read,
  record,
  rowsWith,
  text,
  whole,
  yes,
} from '#server/read'
import { type Asked, microService, type Request } from '#server/servers'

export const quietly = { quiet: true, timeout: 20_000 }

/** Also for lists that come within a record: code 0 says that they are empty. */
export const readList: Request<Query | undefined> = (key, query, reader) =>
  microService.get(key, query, reader, { ...quietly, zeroIsNone: true })

/** Gives what the server says to it. */
export const postToAwards = (key: string, body: object, asked: Asked = {}) =>
  microService.post(key, body, whole(messageOf), {
    ...asked,
    timeout: 35_000,
    fallback: textMessages.messageSubject.sorryErrorAtOurEnd,
  })

export const awardFields = {
  badgeId: id,
  badgeName: text,
  badgeDescription: text,
  frequencyDescription: text,
  /** Teams are nominated, not people. */
  isMyTeam: yes,
  /** Each level has a jury panel of its own, which sees only its own votes. */
  isPanelWise: yes,
  /** The level at which the user acts. */
  levelNo: count,
}

export const awards = rowsWith('badgeId', record(awardFields))
export type Award = Read<typeof awards>[number]

const memberFields = {
  nomineeEmpCode: text,
  firstName: text,
  lastName: text,
  designation: text,
  department: text,
  positionCode: text,
  employeePhoto: text,
  /** 0 for somebody in no team. */
  nominationTeamId: idOrZero,
  teamName: text,
}

export const awardNominees = rowsWith('nomineeEmpCode', record(memberFields))
export type AwardMember = Read<typeof awardNominees>[number]

export const nomineeRow = {
  ...awardFields,
  ...memberFields,
  badgeId: id,
  /** Names the nomination: a team's members share it. */
  nomineeId: id,
  nominatorName: text,
  statusCode: named(['statusCode', 'status'], text),
  isNoVote: yes,
  isTie: yes,
  isHold: yes,
  totalLevel: count,
  pendingLevelNo: count,
}

export const nominees = rowsWith('nomineeId', record(nomineeRow))
export type AwardNominee = Read<typeof nominees>[number]

/** Who has no name goes by the code. */
export const approverName = named(['approverName', 'approverEmpCode'], text)

export const approverFields = {
  approverId: id,
  approverEmpCode: text,
  approverName,
  approverEmail: text,
  employeePhoto: text,
  levelNo: count,
  juryPanelId: id,
}

export const awardApprovers = rowsWith('approverEmpCode', record(approverFields))
export type AwardApprover = Read<typeof awardApprovers>[number]

export const rnrAwardpageSize = 40

export const getNominatedAwardList = () =>
  readList('rnrGetNominatedAwards', undefined, record({ response: awards, recordCount: count }))

export const getPreviousAwards = (PageIndex: number, SearchText: string) =>
  readList('rnrGetPreviousApi', { PageIndex, PageSize: rnrAwardpageSize, SearchText }, awards)

export const getHRBadgesList = (PageIndex: number, SearchText: string) =>
  readList('rnrGetHRBadgeApi', { PageIndex, PageSize: rnrAwardpageSize, SearchText }, awards)

const counted = map(first(record({ recordCount: count })), row => row?.recordCount ?? 0)

export const getActiveAwardCount = () => readList('rnrGetHRBadgeApi', { PageIndex: 1, PageSize: 5 }, counted)

/** The nominees of all awards that are open. */
export const getNomineesList = () => readList('rnrGetNomineeList', undefined, nominees)

export const getApprovalAwardList = (StatusId: number) =>
  readList(
    'rnrGetApproverNomineeList',
    { StatusId },
    record({ approverNomineeDto: nominees, approverNomineeTotalCount: list(record({ totalBadges: count })) }),
  )

export const getBreadCrumbsList = (BadgeId: Id) =>
  readList('rnrGetBreadcrumbsApi', { BadgeId }, record({ approver: awardApprovers }))
