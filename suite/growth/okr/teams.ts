/*
 * Answers the requests about OKR teams: listing one's own teams, a team's members and the people
 * of the company, and creating or changing teams. A team holds its people in a map from person to
 * role code, and most handlers read or write that map directly. Both membership changes go through
 * changeOf, which resolves the team, the right to change it, the role and the employee before
 * anything is written.
 */
import { nameOf, personOf } from '#suite/company'
import { type Answers, type Asking, refuse } from '#suite/suite'
import { isOkrAdmin, leads, managesOkrs, nextId, type Team, teamsOf } from './store'

const roles = [
  { id: 21, code: 'leader', description: 'Leader' },
  { id: 22, code: 'admin', description: 'Admin' },
  { id: 23, code: 'member', description: 'Member' },
] as const

/**
 * An OKR admin reaches each team of the company, others just those whose role map holds them. An
 * unknown id and a team of other people get the same refusal. Number() lets the id arrive as text
 * from a query or as a number from a body.
 */
const teamOf = ({ company, person }: Asking, id: unknown) =>
  teamsOf(company).find(team => team.id === Number(id) && (team.roles.has(person) || isOkrAdmin(person))) ??
  refuse('You are not in this team.')

/** The team, the employee and the role that a change names. */
function changeOf(asking: Asking) {
  const { company, person, body } = asking
  const team = teamOf(asking, body.teamId)
  if (!leads(person, team) && !isOkrAdmin(person)) refuse('You may not change this team.')
  // Compared without conversion, unlike the team's id: 21 finds the leader role, the text "21" is
  // refused.
  const role = roles.find(({ id }) => id === body.roleId) ?? refuse('There is no such role.')
  return { team, member: personOf(company, body.employeeCode), role: role.code }
}

function sentRole(code?: string) {
  const role = roles.find(one => one.code === code)
  return { roleCode: role?.description, roleName: role?.description }
}

export const microService: Answers['microService'] = {
  okrModuleMyTeams: ({ company, person }) =>
    teamsOf(company)
      .filter(team => team.roles.has(person))
      .map(team => ({ teamId: team.id, teamName: team.name, ...sentRole(team.roles.get(person)) })),

  okrModuleTeamMemByTeam: asking =>
    [...teamOf(asking, asking.query.TeamId).roles].map(([member, role]) => ({
      memberName: nameOf(member),
      memberCode: member.code,
      memberPhoto: member.photo || null,
      ...sentRole(role),
    })),

  transactionMasterByType: ({ query }) => (query.Type === 'teamrole' ? [...roles] : null),

  okrSearchEmployee: ({ company, query }) =>
    company.people
      .filter(one => `${nameOf(one)} ${one.code}`.toLowerCase().includes(query.searchText.toLowerCase()))
      .map(one => ({
        memberName: nameOf(one),
        memberCode: one.code,
        memberPhoto: one.photo || null,
        roleCode: null,
        roleName: null,
      })),

  /** Whoever creates a team belongs to it. */
  okrCreateTeam({ company, person, body }) {
    if (!managesOkrs(person)) refuse('You may not create teams.')
    const name: string = body.teamName || refuse('A team needs a name.')
    if (teamsOf(company).some(team => team.name.toLowerCase() === name.toLowerCase()))
      refuse('A team of this name exists already.')
    // The creator enters as a member first. As the map is keyed by person, a leaderCode that names
    // the creator then overwrites this entry with 'leader' instead of adding a second one.
    const team: Team = { id: nextId(company), name, roles: new Map([[person, 'member']]) }
    if (body.leaderCode) team.roles.set(personOf(company, body.leaderCode), 'leader')
    teamsOf(company).push(team)
  },

  okrAddTeamMember(asking) {
    const { team, member, role } = changeOf(asking)
    // Without this check, adding someone twice would silently replace the role they hold, since
    // set overwrites. okrChangeMemberRole makes the opposite check, so that it cannot add anyone.
    if (team.roles.has(member)) refuse(`${nameOf(member)} is in this team already.`)
    team.roles.set(member, role)
  },

  okrChangeMemberRole(asking) {
    const { team, member, role } = changeOf(asking)
    if (!team.roles.has(member)) refuse(`${nameOf(member)} is not in this team.`)
    team.roles.set(member, role)
  },
}
