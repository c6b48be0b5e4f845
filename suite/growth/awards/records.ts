/*
 * Finds awards and nominations in a company's store and shapes them into the flat records that the
 * award calls send. The finders take ids as they come from a request and end in a refusal when
 * nothing fits, so callers need no null check. Cases come from the first cycle of each award
 * alone, and each keeps its award beside the nomination because the records mix fields of both.
 */
import { type Company, nameOf, type Person, personOf } from '#suite/company'
import { type Asking, refuse } from '#suite/suite'
import { awardsOf, frequencies } from './seed'
import { type Award, type Case, isOpen } from './workflow'

/**
 * A code may stand under several roles: H1001 has all three, E1012 only approves.
 */
const holders = {
  isNominator: ['E1002', 'M1001', 'H1001'],
  isApprover: ['E1012', 'M1001', 'H1001'],
  isHR: ['H1001'],
}

export const rolesOf = ({ code }: Person) => ({
  isNominator: holders.isNominator.includes(code),
  isApprover: holders.isApprover.includes(code),
  isHR: holders.isHR.includes(code),
})

export function needRole(person: Person, role: keyof typeof holders) {
  if (!rolesOf(person)[role]) refuse('You are not allowed to do this.')
}

/**
 * Number lets '3' find award 3; a missing id becomes NaN, equals nothing and is refused.
 */
export const awardOf = (company: Company, id: unknown) =>
  awardsOf(company).all.find(award => award.id === Number(id)) ?? refuse('There is no such award.')

export function openAwardOf(company: Company, id: unknown) {
  const award = awardOf(company, id)
  return isOpen(award) ? award : refuse('This award is published already.')
}

/** The nominations of an award's latest cycle. */
export const casesOf = (award: Award): Case[] =>
  award.cycles[0]!.nominations.map(nomination => ({ award, nomination }))

export const allCases = (company: Company) => awardsOf(company).all.flatMap(casesOf)

/**
 * An id from an earlier cycle is refused as well, since allCases does not reach it.
 */
export const caseOf = (company: Company, id: unknown) =>
  allCases(company).find(({ nomination }) => nomination.id === Number(id)) ??
  refuse('There is no such nomination.')

/**
 * An empty or omitted search text matches every row, even one whose text is null.
 */
export const holds = (text: string | null, wanted = '') =>
  (text ?? '').toLowerCase().includes(wanted.toLowerCase())

export function pageOf<T>(rows: T[], { PageIndex, PageSize }: Asking['query']) {
  // Pages count from 1: PageIndex 2 with PageSize 10 starts at 10 and gives rows 10 to 19. Past
  // the end the slice is empty.
  const start = (Number(PageIndex) - 1) * Number(PageSize)
  return rows.slice(start, start + Number(PageSize))
}

/** The service tells of an empty list by a refusal. */
export const some = <T>(rows: T[]) => (rows.length ? rows : refuse('No record found'))

/**
 * levelNo is a plain 0 here; nomineeRecords spreads this record first and then sets its own.
 */
export const awardRecord = (award: Award) => ({
  badgeId: award.id,
  badgeName: award.name,
  badgeDescription: award.description,
  frequencyDescription: frequencies[award.frequencyId - 1]!.name,
  isMyTeam: award.isForTeams,
  isPanelWise: award.isPanelWise,
  levelNo: 0,
})

export function memberRecord(company: Company, code: string) {
  const { firstName, lastName, designation, department, photo } = personOf(company, code)
  return {
    nomineeEmpCode: code,
    firstName,
    lastName,
    designation,
    department,
    employeePhoto: photo || null,
    positionCode: null,
  }
}

/** A record for each member; `levelNo` is the level at which the asker acts. */
export const nomineeRecords = (company: Company, { award, nomination }: Case, levelNo = 0) =>
  nomination.members.map(code => ({
    ...awardRecord(award),
    ...memberRecord(company, code),
    levelNo,
    nomineeId: nomination.id,
    nominationTeamId: nomination.team?.id ?? 0,
    teamName: nomination.team?.name ?? null,
    nominatorName: nameOf(personOf(company, nomination.nominator)),
    statusCode: nomination.state,
    isNoVote: nomination.stall === 'noVote',
    isTie: nomination.stall === 'tie',
    isHold: nomination.stall === 'hold',
    totalLevel: award.juries.length,
    pendingLevelNo: nomination.state === 'Pending' ? nomination.level : null,
  }))

/** The jurors of all levels; one who sits on two has the same id on both. */
export const approverRecords = (company: Company, { id, juries }: Award) =>
  juries.flatMap((jury, index) =>
    jury.map(code => {
      const person = personOf(company, code)
      // Level 2 of award 3 has juryPanelId 3 * 10 + 1 = 31, which stays unique up to ten levels.
      return {
        approverId: company.people.indexOf(person) + 1,
        approverEmpCode: code,
        approverName: nameOf(person),
        approverEmail: person.email,
        employeePhoto: person.photo || null,
        levelNo: index + 1,
        juryPanelId: id * 10 + index,
      }
    }),
  )
