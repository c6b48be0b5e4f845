/*
 * Reads and changes teams, their members and roles through the micro service. Lists are read with
 * `okrOrNone`, so a reply that there is nothing counts as an empty answer, not a failure. The
 * posts leave their replies unread; callers load a list again to see the change.
 */
import { type Id, id, type Read, record, rowsWith, text, unread } from '#server/read'
import { addsTo, harmless, microService } from '#server/servers'
import { okrChoices, okrMembers, okrOrNone, standard } from '../okr.server'

/** The role is the user's. */
const teams = rowsWith('teamId', record({ teamId: id, teamName: text, roleCode: text, roleName: text }))
export type OkrTeam = Read<typeof teams>[number]

export const getMyOkrTeams = () => microService.get('okrModuleMyTeams', undefined, teams, okrOrNone)

export const getTeamMembersByTeamId = (TeamId: Id) =>
  microService.get('okrModuleTeamMemByTeam', { TeamId }, okrMembers, okrOrNone)

/**
 * Roles come from a general master list, picked by its type and turned into choices of value and
 * label.
 */
export const getTeamRoles = () =>
  microService.get('transactionMasterByType', { Type: 'teamrole' }, okrChoices, okrOrNone)

export const findTeamMembers = (searchText: string) =>
  microService.get('okrSearchEmployee', { searchText }, okrMembers, okrOrNone)

/**
 * `addsTo` gets the list that the team will appear in and the name to know it by. `leaderCode` is
 * undefined where no leader was chosen.
 */
export const createTeam = (teamName: string, leaderCode?: string) =>
  microService.post('okrCreateTeam', { teamName, leaderCode }, unread, {
    ...standard,
    ...addsTo(getMyOkrTeams, { teamName }),
  })

interface Membership {
  teamId: Id
  employeeCode: string
  roleId: Id
}

/**
 * Here the list is that of the same team, and the employee's code marks the new entry.
 */
export const addTeamMember = (membership: Membership) =>
  microService.post('okrAddTeamMember', membership, unread, {
    ...standard,
    ...addsTo(() => getTeamMembersByTeamId(membership.teamId), { memberCode: membership.employeeCode }),
  })

/**
 * Sets a role on an existing membership and adds no entry, hence `harmless` in place of `addsTo`.
 */
export const changeRole = (membership: Membership) =>
  microService.post('okrChangeMemberRole', membership, unread, { ...standard, ...harmless })
