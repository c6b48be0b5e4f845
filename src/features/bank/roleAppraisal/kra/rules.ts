import { dayOf } from '#base/days'
import { t } from '#base/translate'
import { dayText } from '#ui/dayName'
import type { KraConfiguration } from '../roleAppraisal.server'
import { isInWindow } from '../years'
import type { Kra, RoleDetails, TeamRole, Weightages } from './kra.server'

/** A role's stages, in the server's words; their ids are its own. */
export const stages = {
  toBeAssigned: 'Roles to be Assigned',
  assigned: 'Roles Assigned by REPA',
  completed: 'Roles Assignment completed',
  toBeReviewed: 'Roles to be Reviewed',
} as const

export type RoleButton = 'revise' | 'confirm' | 'reset' | 'view'

const dayLength = 86_400_000

/** A role may be revised from its assignment to its closure. */
const checkRevisedKRAConfig = ({ status }: TeamRole) =>
  status === stages.assigned || status === stages.completed

/** What a RepA can do with a role at this time, in a year that is open. */
export function buttonsOf(role: TeamRole, configuration: KraConfiguration | undefined, now: number) {
  const {
    kraAssignmentStartDate: from,
    kraAssignmentEndDate: to,
    minimumCoolingPeriod = 0,
  } = configuration ?? {}
  const { status, roleAssignDate } = role
  const isAssigned = status === stages.assigned
  const isCooling = roleAssignDate !== undefined && now <= roleAssignDate + minimumCoolingPeriod * dayLength
  const offered: Record<RoleButton, boolean> = {
    revise: !role.isKRARevised && checkRevisedKRAConfig(role),
    confirm: role.kraAvailable && status === stages.toBeAssigned && isInWindow(from, to, dayOf(now)),
    reset: isAssigned && role.isResetVisible && isCooling,
    view: isAssigned || status === stages.completed,
  }
  return (Object.keys(offered) as RoleButton[]).filter(button => offered[button])
}

/** Why a role that waits for its KRAs can't be confirmed at this time; empty where it can. */
export function confirmingFault(role: TeamRole, configuration: KraConfiguration | undefined, now: number) {
  if (role.status !== stages.toBeAssigned) return ''
  if (!role.kraAvailable) return t('This role has no KRAs to assign yet. Please ask your HR team.')
  const { kraAssignmentStartDate: from, kraAssignmentEndDate: to } = configuration ?? {}
  if (!from || !to || isInWindow(from, to, dayOf(now))) return ''
  return t('KRAs can be assigned from {first} to {last}.', {
    first: dayText(dayOf(from)),
    last: dayText(dayOf(to)),
  })
}

const rank = (kra: Kra) => (kra.isKRAAddedAfterRevision ? -2 : 0) + (kra.isKRARemovedAfterRevision ? 1 : 0)

/** The KRAs group by group. Within one, those that a revision added lead, and those that it removed come last. */
export function kraGroups(kras: Kra[]) {
  const groups = new Map<string, Kra[]>()
  for (const kra of kras) {
    const key = kra.groupDesc.toLowerCase()
    groups.set(key, [...(groups.get(key) ?? []), kra])
  }
  return [...groups.values()].map(members => ({
    groupDesc: members[0]!.groupDesc,
    members: members.sort((a, b) => rank(a) - rank(b)),
  }))
}

export const weightageTotal = (kras: { userWeightage?: number }[], ease?: Kra) =>
  kras.reduce((total, { userWeightage = 0 }) => total + userWeightage, ease?.defaultWeightage ?? 0)

/** Why these KRAs can't be assigned to the role; empty where they can. */
export function assignmentFault(chosen: Weightages, role: RoleDetails) {
  const least = Math.max(role.overallMinKRALimit, 1)
  const most = role.overallMaxKRALimit
  if (chosen.length < least) return t('Please enter a weightage for at least {least} KRAs.', { least })
  if (most && chosen.length > most) return t('Please enter a weightage for at most {most} KRAs.', { most })
  return weightageTotal(chosen, role.mainEaseKra) === 100 ? '' : 'The total weightage must be 100.'
}
