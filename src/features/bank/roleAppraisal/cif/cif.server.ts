/*
 * Describes the answers of the CIF services and holds the requests for them. Reads go through
 * readOfYear with a page number and a description of the answer, from which the row and role types
 * are derived, so a changed field changes its type too. Changes go through submitAppraisal and
 * name rows by id. The employee's side adds, edits, submits and deletes rows; the manager's side
 * decides on them and sets end dates.
 */
import { asIs, count, idOrZero, inside, list, number, type Read, record, rowsWith, text } from '#server/read'
import { moment, serverDay } from '#server/readDates'
import { holder, ofYear, pageOf, readOfYear, submitAppraisal } from '../appraisalService'
import { type AppraisalNarrowing, roleQuery, searchQuery, statusQuery } from '../filter/selectedFilter'

/**
 * Common to one's own roles and those of the team. The branch and role codes are more than text to
 * show: the requests for a role's rows send them back to say which role is meant.
 */
const roleFields = {
  roleDescription: text,
  roleStartDate: serverDay,
  roleEndDate: serverDay,
  cifAssignmentStartDate: moment('YYYY-MM-DD'),
  cifAssignmentEndDate: moment('YYYY-MM-DD'),
  branchCode: text,
  roleCode: text,
}

const cifRole = record({
  ...roleFields,
  roleType: text,
  reportingAuthorityEmployeeName: text,
  reportingAuthorityEmployeeCode: text,
})
export type CifRole = Read<typeof cifRole>

export const getEmpCifList = (page: number) =>
  readOfYear('getEmpCIFRoleList', pageOf(page), list(cifRole), { zeroIsNone: true })

/**
 * The holder fields bring the employee code, which together with the role's id, sent as
 * RoleStatusId, tells whose rows are wanted.
 */
const teamCifRole = record({
  ...roleFields,
  ...holder,
  id: idOrZero,
  status: text,
  designation: text,
  location: text,
})
export type TeamCifRole = Read<typeof teamCifRole>

export const getMyTeamCifList = ({ searchText, filter }: AppraisalNarrowing, page: number) =>
  readOfYear(
    'getMyTeamCIFList',
    { ...pageOf(page), ...searchQuery(searchText), ...roleQuery(filter) },
    list(teamCifRole),
    { zeroIsNone: true },
  )

/**
 * The id is the key by which the popups keep their ticks and by which changes name the row.
 */
const cifRow = record({
  id: asIs,
  cifNumber: text,
  percentage: number,
  cifStartDate: serverDay,
  cifEndDate: serverDay,
  statusId: count,
})
const employeeDetailCIF = rowsWith('id', cifRow)
export type CifRow = Read<typeof employeeDetailCIF>[number]

const cifData = { fallback: 'Error while fetching CIF data' }

/**
 * Takes the rows out of their wrapper, as nothing else of this answer is used. The manager's
 * answer keeps its wrapper, because the counts stand beside the rows.
 */
const employeeCif = inside('employeeDetailCIF', employeeDetailCIF)

/**
 * An empty search text is sent as undefined and not as an empty term. A search for 60210 with
 * statuses 4 and 5 gives SearchTerm 60210 and StatusId 4,5.
 */
export function getEmployeeCIFList(role: CifRole, searchText: string, statuses: string[], page: number) {
  const query = {
    ...pageOf(page),
    SearchTerm: searchText || undefined,
    BranchCode: role.branchCode,
    RoleCode: role.roleCode,
    ...statusQuery(statuses),
  }
  return readOfYear('getCIFEmployeeDetailsApi', query, employeeCif, cifData)
}

const memberCif = record({
  employeeDetailCIF,
  toBeApprovedCount: number,
  approvedCount: number,
  rejectedCount: number,
  createdCount: number,
})
export type MemberCif = Read<typeof memberCif>

export const getEmpCIFDetailList = (role: TeamCifRole, statuses: string[], page: number) =>
  readOfYear(
    'getMyTeamCIFDetails',
    {
      ...pageOf(page),
      RoleStatusId: role.id,
      BranchCode: role.branchCode,
      RoleCode: role.roleCode,
      EmployeeCode: role.employeeCode,
      ...statusQuery(statuses),
    },
    memberCif,
    cifData,
  )

/** A row as its form holds it. */
export type CifEntry = Record<'cifNumber' | 'percentage' | 'cifStartDate' | 'cifEndDate', string>

/** Adds a row, or changes the one that is given. */
export const addEditCIF = ({ branchCode, roleCode }: CifRole, entry: CifEntry, row?: CifRow) =>
  submitAppraisal('addEditCIF', {
    ...ofYear(),
    branchCode,
    roleCode,
    id: row?.id ?? 0,
    ...entry,
    percentage: Number(entry.percentage),
  })

/**
 * Submitting and deleting send nothing of a row but its id, so one request can cover many rows.
 */
const idsOf = (rows: CifRow[]) => ({ ...ofYear(), cifIds: rows.map(({ id }) => id) })

export const submitCIF = (rows: CifRow[]) => submitAppraisal('submitCIF', idsOf(rows))

export const deleteCIF = (rows: CifRow[]) =>
  submitAppraisal('deleteCIF', idsOf(rows), { done: 'Data deleted successfully' })

/**
 * Every row carries the new status itself, and no year is added here: rows 7 and 8 with status 4
 * become two entries, each with its id and statusId 4.
 */
export const managerCIFApproval = (rows: CifRow[], statusId: number) =>
  submitAppraisal('managerCIFApproval', { approvalCIF: rows.map(({ id }) => ({ id, statusId })) })

/**
 * Sends the id and the new end date; the other values of the row are not part of the request.
 */
export const delimitCIF = ({ id }: CifRow, cifEndDate: string) =>
  submitAppraisal('delimitCIF', { ...ofYear(), id, cifEndDate })
