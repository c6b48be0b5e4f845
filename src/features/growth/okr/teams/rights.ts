/*
 * Decides who may create teams and who may add members or change their roles.
 */
import { checkRole } from '#session/roles'
import type { OkrTeam } from './teams.server'

export const mayCreateTeams = () => checkRole(['okradmin', 'orgokrmanager'])

/**
 * The role within the team counts in any casing; `orgokrmanager` alone isn't enough here.
 */
export const mayAddMembers = ({ roleCode }: Pick<OkrTeam, 'roleCode'>) =>
  ['leader', 'admin'].includes(roleCode.toLowerCase()) || checkRole(['okradmin'])
