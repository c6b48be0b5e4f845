/*
 * Turns the approver rows of a whole tab into what one section needs: the people to show and the
 * ids that its save sends.
 */
import { joinNames } from '#base/lines'
import type { ListedApprover } from '#ui/approverRows'
import type { ApproverRow } from './profile.server'

/** Who decides on a change of a section, and what its save has to name. */
export interface Approval {
  approvers: ListedApprover[]
  approverTypeID: number | null
  combinationID: number
}

/**
 * The rows carry the section as text, so the number is converted before comparing.
 */
export const rowsOfSection = (rows: ApproverRow[], sectionId: number) =>
  rows.filter(({ sectionid }) => sectionid === String(sectionId))

export function approvalOf(rows: ApproverRow[], sectionId: number): Approval {
  const own = rowsOfSection(rows, sectionId)
  // The last fitting row of the first level wins; without one the type is null.
  const firstLevel = own.findLast(row => row.approverlevel === '1' && row.approvalTypeid)
  return {
    approverTypeID: firstLevel?.sectionApproverTypeID ?? null,
    combinationID: own[0]?.combinationID ?? 0,
    approvers: own
      .filter(row => row.approverEmpcode)
      .map(row => ({
        name: joinNames(row.firstName, row.lastName),
        code: row.approverEmpcode,
        level: row.approverlevel,
        photo: row.employeePhoto,
      })),
  }
}
