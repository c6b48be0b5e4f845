import { checkRole } from '#session/roles'
import type { Team } from './teams.server'

export const mayCreateTeams = () => checkRole(['okradmin', 'orgokrmanager'])

export const mayAddMembers = ({ roleCode }: Pick<Team, 'roleCode'>) =>
  ['leader', 'admin'].includes(roleCode.toLowerCase()) || checkRole(['okradmin'])
