/*
 * Describes the KRA answers of the server field by field and offers one function for each request.
 * The types used by the views are derived from these records, so a changed field shows up in the
 * compiler wherever it is used. Reads go through `readOfYear` and writes through
 * `submitAppraisal`, with the year added to each write by `ofYear`. Most requests name a role by
 * its request id; the two lists for a revision name it by employee and units instead.
 */
import {
  asIs,
  count,
  first,
  type Id,
  id,
  idOrZero,
  inside,
  list,
  number,
  type Read,
  record,
  rowsWith,
  text,
  yes,
} from '#server/read'
import { moment, serverDay } from '#server/readDates'
import { own } from '#server/servers'
import { holder, ofYear, pageOf, readOfYear, submitAppraisal } from '../appraisalService'
import { type AppraisalNarrowing, roleQuery, searchQuery } from '../filter/selectedFilter'

const teamRole = record({
  ...holder,
  status: text,
  cdsRole: text,
  /** The server has made these two ready to show. */
  startDate: text,
  endDate: text,
  days: count,
  positionText: text,
  location: text,
  /** The employee's words, or a flag. */
  feedback: (value: unknown) => !!value,
  isKRARevised: yes,
  kraAvailable: yes,
  isResetVisible: yes,
  roleAssignDate: moment('YYYY-MM-DD'),
  cdsRequestId: asIs,
  unitGroupAttrUnitId: idOrZero,
  roleAttrUnitId: idOrZero,
  roleStatusId: idOrZero,
})
export type TeamRole = Read<typeof teamRole>

const team = record({
  rolesToBeAssigned: number,
  rolesClosed: number,
  rolesToBeReviewed: number,
  cdsMyTeam: list(teamRole),
})
export type AppraisalTeam = Read<typeof team>

/**
 * Unset choices are undefined in the query. With nothing chosen, only the year and the page reach
 * the server.
 */
export const getMyTeamList = ({ searchText, filter }: AppraisalNarrowing, page: number) =>
  readOfYear(
    'getMyTeamListApi',
    { ...pageOf(page), ...searchQuery(searchText), ...roleQuery(filter) },
    team,
    {
      fallback: 'Error while fetching team data',
    },
  )

/**
 * Differs from the team's record in ways that are easy to miss: the flag is spelled `isKraRevised`
 * here and `isKRARevised` there, and the dates are read with `serverDay` instead of being taken as
 * text.
 */
const myRole = record({
  status: text,
  roleDescription: text,
  startDate: serverDay,
  endDate: serverDay,
  isKraRevised: yes,
  roleType: text,
  coHort: text,
  reporterName: text,
  reviewerName: text,
  cdsRequestId: asIs,
})

export const getMyRoles = (page: number) =>
  readOfYear('getMyRolesApi', pageOf(page), list(myRole), { zeroIsNone: true })

/**
 * The editor shows `userWeightage` and falls back to `defaultWeightage` where the former is 0.
 */
const kra = record({
  id,
  kraDescription: text,
  groupDesc: text,
  defaultWeightage: number,
  userWeightage: number,
  isKRAAddedAfterRevision: yes,
  isKRARemovedAfterRevision: yes,
})
export type Kra = Read<typeof kra>

const kras = rowsWith('id', kra)

/** Names a role in one's own list as well as in the team's. */
export interface OfRequest {
  /**
   * Unknown on purpose of use: the code here does not look into it but only hands it back to the
   * server.
   */
  cdsRequestId: unknown
}

/**
 * The reads spell the parameter `CDSRequestId`, whereas the submissions below send `cdsRequestId`.
 */
const named = ({ cdsRequestId }: OfRequest) => ({ CDSRequestId: cdsRequestId })

const roleDetails = record({
  roleDescription: text,
  roleType: text,
  cohort: text,
  overallMinKRALimit: count,
  /** 0 where there is no limit. */
  overallMaxKRALimit: count,
  mainEaseKra: first(kra),
})
export type RoleDetails = Read<typeof roleDetails>

export const getRoleDetails = (role: OfRequest) => readOfYear('getCDSRoleDetails', named(role), roleDetails)

export const getKRAData = (role: OfRequest) => readOfYear('getKRAData', named(role), kras)

export const getSubmittedKraList = (role: OfRequest) =>
  readOfYear('getSubmittedKraList', named(role), kras, { zeroIsNone: true })

/**
 * An empty `repaFeedBack` is what the views take as "not answered yet".
 */
const kraFeedback = record({ employeeFeedback: text, repaFeedBack: text })
export type KraFeedback = Read<typeof kraFeedback>

export const getEmployeeFeedbackDetails = (role: OfRequest) =>
  readOfYear('getEmployeeFeedbackDetails', named(role), kraFeedback, { zeroIsNone: true })

/**
 * These fields exist only on a team's role, so the two lists that use them cannot be asked for
 * from one's own list.
 */
const forRevision = (role: TeamRole) => ({
  EmployeeCode: role.employeeCode,
  UnitGroupAttrUnitId: role.unitGroupAttrUnitId,
  RoleAttrUnitId: role.roleAttrUnitId,
  RoleStatusId: role.roleStatusId,
})

export const getAssignedKraList = (role: TeamRole) =>
  readOfYear('getAssignedWeightageDataApi', forRevision(role), kras, { zeroIsNone: true })

/**
 * The rows are read from under `data` here, unlike those of the assigned list.
 */
export const getKRAListForRevision = (role: TeamRole) =>
  readOfYear('getkRAListForRevisionApi', forRevision(role), inside('data', kras), { zeroIsNone: true })

export type Weightages = { id: Id; userWeightage: number }[]

/**
 * A first assignment and a reset go to the same endpoint, and `isReset` is what tells them apart.
 * `kraList` replaces nothing on the client; callers reload their list afterwards.
 */
export const submitKras = ({ cdsRequestId }: OfRequest, kraList: Weightages, isReset: boolean) =>
  submitAppraisal('saveAssignedKra', { ...ofYear(), cdsRequestId, isReset, kraList }, own)

/**
 * Names the role by its request id again, although the lists for the revision were fetched by
 * employee and units.
 */
export const submitRevision = ({ cdsRequestId }: OfRequest, kraList: Weightages) =>
  submitAppraisal('saveRevisedKra', { ...ofYear(), cdsRequestId, kraList })

/**
 * Shared by the employee's feedback and the reply to it.
 */
const feedbackWords = { done: 'Feedback submitted successfully', fallback: 'Error while submitting feedback' }

export const saveAssignedKraFeedback = ({ cdsRequestId }: OfRequest, feedBack: string) =>
  submitAppraisal('saveAssignedKraFeedback', { ...ofYear(), cdsRequestId, feedBack }, feedbackWords)

export const saveRepaFeedbackReply = ({ cdsRequestId }: OfRequest, repaFeedBack: string) =>
  submitAppraisal('saveRepaFeedbackReply', { ...ofYear(), cdsRequestId, repaFeedBack }, feedbackWords)
