/*
 * Lets a manager's team, positions and open requests pass to a successor, and gives the screens
 * before that step their lists. The three reading answers show the staff, one manager's team and
 * what waits for that manager's decision. quickReplaceManager checks both people and then calls
 * handOver, which changes the shared people, positions and requests directly.
 */
import type { Replacement } from '#features/career/transferRequests/transferRequests.server'
import { employeesOf } from '#suite/attributes'
import { type Company, nameOf, type Person, personInCare, personOf, reportsOf } from '#suite/company'
import { requestsOf, waitsFor } from '#suite/requests'
import { type Answers, type Asking, refuse } from '#suite/suite'
import { positionHeldBy, positionsOf } from './positions/store'
import { personRow } from './transferRequests'

/**
 * Keys are in lower case because the module is lowered before it is looked up; whatever is not
 * listed counts as 'Others'.
 */
const moduleNames: Record<string, string> = {
  lms: 'Leave',
  tna: 'Attendance',
  claim: 'Claims',
  transfer: 'Transfers',
}

const hasTeam = (company: Company, person: Person) => reportsOf(company, person).length > 0

/** The head of the company. */
const isFrozen = ({ manager }: Person) => !manager

function mustLead({ person }: Asking) {
  if (!person.roles.includes('manager')) refuse('Only managers may replace a manager.')
}

/** The team, its positions and all that is still to be decided go over. The successor reports where the manager does. */
function handOver(company: Company, manager: Person, successor: Person) {
  for (const member of reportsOf(company, manager))
    member.manager = member === successor ? manager.manager : successor.code
  if (!successor.roles.includes('manager')) successor.roles.push('manager')
  // Positions form their own tree beside the people's, so it has to be changed as well.
  const left = positionHeldBy(company, manager.code)!
  const taken = positionHeldBy(company, successor.code)!
  for (const position of positionsOf(company).filter(({ above }) => above === left.code))
    position.above = position === taken ? left.above : taken.code
  for (const request of requestsOf(company).filter(waitsFor)) {
    // Nobody decides on their own request, so the successor's goes to the successor's manager.
    const next = request.employee === successor.code ? successor.manager : successor.code
    // Steps already approved keep the name of whoever approved them. With two approvals given,
    // only the third approver onwards can change.
    request.approvers = request.approvers.map((code, index) =>
      code === manager.code && code !== request.employee && index >= request.approvals ? next : code,
    )
  }
}

export const core: Answers['core'] = {
  getEmployeesForReplacement(asking) {
    mustLead(asking)
    const { company } = asking
    return {
      Table1: employeesOf(company).map(one => ({
        ...personRow(one),
        HasTeam: Number(hasTeam(company, one)),
      })),
    }
  },

  getManagerReplaceDetails(asking) {
    mustLead(asking)
    const manager = personOf(asking.company, asking.body.EmpCode)
    return {
      Table1: [personRow(manager)],
      Table2: reportsOf(asking.company, manager).map(personRow),
      QuickReplaceManagerFreeze: isFrozen(manager) ? 'Y' : 'N',
      AllowToReplaceWithExistingManager: null,
    }
  },

  getPendingTransactionCount(asking) {
    mustLead(asking)
    const { code } = personOf(asking.company, asking.body.EmpCode)
    // Counts a request if its turn is with this manager now, not if the manager merely comes later
    // in the chain.
    const modules = requestsOf(asking.company)
      .filter(request => waitsFor(request) === code)
      .map(({ module }) => moduleNames[module.toLowerCase()] ?? 'Others')
    // Modules with nothing waiting are left out.
    return {
      Table1: [...Object.values(moduleNames), 'Others']
        .map(name => ({ ModuleName: name, PendingCount: modules.filter(module => module === name).length }))
        .filter(({ PendingCount }) => PendingCount),
    }
  },

  quickReplaceManager({ company, person, body }) {
    const { EmpCode, EmployeeCode }: Replacement = body
    const manager = personInCare(company, person, EmpCode)
    const successor = personOf(company, EmployeeCode)
    // Both checks stand before handOver, which has no way back. Choosing the manager as successor
    // fails too, since the manager leads a team.
    if (isFrozen(manager) || !hasTeam(company, manager)) refuse('This manager cannot be replaced.')
    if (hasTeam(company, successor)) refuse('Please choose somebody who does not lead a team yet.')
    handOver(company, manager, successor)
    return { Message: `${nameOf(successor)} has replaced ${nameOf(manager)}.` }
  },
}
