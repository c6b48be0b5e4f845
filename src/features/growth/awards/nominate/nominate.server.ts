/*
 * Holds the requests behind nominating: searching people and the user's teams, adding a team,
 * storing a file and adding the nomination itself. The searches reshape their rows for the form's
 * pickers, and the types of a chosen colleague or team are derived from what these searches give.
 */
import type { Id } from '#server/read'
import { uploadImgPdfFile } from '#server/storedFiles'
import { awardNominees, postToAwards, readList } from '../awards.server'
import { groupTeamAndTeamMemberById, memberName } from '../nominations'

/**
 * Neither search asks for a further page, so a match beyond the first 20 rows is reached only by a
 * narrower search text.
 */
const firstPage = { PageSize: 20, PageIndex: 1 }

export const findNominees = (BadgeId: Id, SearchText: string) =>
  readList('rnrGetNomineeEmployeeList', { ...firstPage, BadgeId, SearchText }, awardNominees).then(found =>
    found.map(one => ({
      code: one.nomineeEmpCode,
      name: memberName(one),
      photo: one.employeePhoto,
      designation: one.designation,
      department: one.department,
    })),
  )
export type NominatingColleague = Awaited<ReturnType<typeof findNominees>>[number]

export const findMyTeams = (SearchText: string) =>
  readList('rnrGetMyTeamListApi', { ...firstPage, SearchText }, awardNominees).then(found =>
    groupTeamAndTeamMemberById(found).map(({ nominationTeamId, teamName, teamMembers }) => ({
      value: nominationTeamId,
      label: teamName,
      detail: teamMembers.map(memberName).join(', '),
      teamMembers,
    })),
  )
export type NominatingTeam = Awaited<ReturnType<typeof findMyTeams>>[number]

export const addTeam = (team: { teamName: string; comment: string; teamMembers: string[] }) =>
  postToAwards('rnrAddTeamApi', team)

/** Gives the name under which the file is stored. */
export const uploadSupportingFile = async (file: File, name: string) =>
  (await uploadImgPdfFile(file, { folder: 'Badges/BadgeModuleCommonImages', name })).name

interface NewNomination {
  badgeId: Id
  nomineeEmpCode: string
  /**
   * The form sends 0 here when a person is nominated, and an empty nomineeEmpCode when it is a
   * team.
   */
  nominationTeamId: Id
  reason: string
  /**
   * The names under which the files were stored, so each upload has to be done before this is
   * sent.
   */
  attachments: string[]
}

export const addNominee = (nomination: NewNomination) => postToAwards('rnrAddNomineeApi', nomination)
