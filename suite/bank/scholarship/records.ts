/*
 * Keeps each company's scholarship requests and describes them for the applicant and the
 * approvers. The register begins with samples from seed, and the applying handlers add to it and
 * change its entries in place. How far a request has come is not stored: it follows from the
 * status and the number of decisions, which also picks the next level in levels. Approval
 * therefore works only while decisions are added in order, one for each level. summaryOf and
 * fullDetailOf turn a stored request into the shape that is sent out.
 */
import { addDays, type Day } from '#base/days'
import type { ScholarshipApplication } from '#features/bank/scholarship/application/application.server'
import { rupees } from '#suite/bank/papers'
import type { Relative } from '#suite/bank/relatives'
import { todayOf } from '#suite/calendar'
import { type Company, nameOf, type Person, personOf } from '#suite/company'
import { addressOf, samples } from '#suite/files'
import { notify } from '#suite/home/notifications'
import { type Asking, kept, refuse } from '#suite/suite'
import { sum } from '#ui/money'
import {
  childrenOf,
  courses,
  documentsFor,
  findType,
  grades,
  payElements,
  qualifications,
  relationIds,
  thisYear,
  yearName,
} from './offers'

/** By the server's numbers. */
const statuses = ['draft', 'under process', 'approved', 'rejected', 'withdrawn'] as const
type Status = (typeof statuses)[number]

/**
 * Child and year are kept beside the entries in Stored, and the total is worked out by totalOf, so
 * none of them can drift apart. Amounts are text here and become numbers on the way out.
 */
export type Entered = Omit<ScholarshipApplication, 'familyId' | 'calendarId' | 'payElements' | 'totalAmt'> & {
  payElements: { tranTypeId: number; amount: string }[]
}

export interface Stored {
  id: number
  /**
   * The company's own object; ownership is checked by identity, so a copy would not count as the
   * same person.
   */
  person: Person
  child: Relative
  year: number
  createdOn: Day | null
  status: Status
  isPaid?: boolean
  entered: Entered
  /** By their types' ids. */
  documents: Map<number, { fileActualname: string; blobFileName: string }>
  /** One for each level that has decided. */
  decisions: { by: string; isApproved: boolean; comment: string | null }[]
}

/** At the second level either one decides. */
export const levels = [['M1001'], ['H1001', 'E1012']]

/** The level on which the request waits or ended, from 1; 0 for a draft. */
function stageOf({ status, decisions }: Stored) {
  if (status === 'draft') return 0
  // Under process with one approval gives 2, as the second level is next. Rejected at the first
  // level gives 1 and approved by both gives 2, because the request ended there.
  return decisions.length + (status === 'under process' || status === 'withdrawn' ? 1 : 0)
}

/**
 * The status is tested first: an approved request has two decisions, and there is no third level
 * to look into.
 */
export const waitsFor = (stored: Stored, code: string) =>
  stored.status === 'under process' && levels[stored.decisions.length]!.includes(code)

/** It stands in the way of another one for the same child and year. */
export const isAlive = ({ status }: Stored) => status !== 'rejected' && status !== 'withdrawn'

/**
 * Statuses that are not listed have no decisions. The lists must fit levels, with one entry for
 * each level that was asked.
 */
const decisionsOf: Partial<Record<Status, Stored['decisions']>> = {
  approved: [
    { by: 'M1001', isApproved: true, comment: 'Recommended.' },
    { by: 'H1001', isApproved: true, comment: null },
  ],
  rejected: [{ by: 'M1001', isApproved: false, comment: 'The fee receipt cannot be read.' }],
}

const sampleFiles = { 51: 'Sample mark sheet.pdf', 52: 'Sample fee receipt.pdf' }

export const files = samples(...Object.values(sampleFiles))

/** E1001's requests, the oldest first, by how many years they lie back. */
const history: [number, Status[]][] = [
  [2, ['withdrawn', 'rejected', 'withdrawn', 'rejected', 'approved']],
  [1, ['rejected', 'withdrawn', 'rejected', 'withdrawn', 'under process']],
  [0, ['withdrawn', 'rejected', 'withdrawn', 'draft']],
]

function seed(company: Company): Stored[] {
  // Other companies start with an empty register.
  if (company.code !== 'AMBRA') return []
  const ofEach = (code: string, yearsBack: number, status: Status) => {
    const person = personOf(company, code)
    // One request for each child, so the number of samples depends on the relatives on record.
    return childrenOf(company, person).map(child => ({
      person,
      child,
      status,
      year: thisYear(company) - yearsBack,
    }))
  }
  // The current year's requests of the other people come last, which keeps the first person's
  // history in order of time; rejectionBefore relies on later requests standing further back.
  const all = [
    ...history.flatMap(([yearsBack, list]) => list.flatMap(status => ofEach('E1001', yearsBack, status))),
    ...['E1004', 'E1006', 'E1007', 'E1008', 'E1009', 'E1011'].flatMap(code =>
      ofEach(code, 0, 'under process'),
    ),
  ]
  const today = todayOf(company)
  // Ids run on from 701. The very first request has no date; the others lie 3 days per position
  // after 1 April, so index 4 gives 13 April, but not later than today, since sorting ISO days
  // puts the earlier one first. Odd positions carry grade A and even ones 78.5 percent, which
  // covers both branches of isEligible. At index 2 the claim is 4100 + 1200.50 = 5300.50.
  return all.map((one, index) => ({
    ...one,
    id: 701 + index,
    createdOn: index ? [addDays(`${one.year}-04-01`, 3 * index), today].sort()[0]! : null,
    isPaid: one.status === 'approved',
    entered: {
      requestType: index < 5 || index > 13 ? 1 : 2,
      nameOfChild: one.child.name,
      accountNumber: `30214470${100 + index}`,
      branchCode: '00412',
      instituteName: 'Riverside Public School',
      courseId: 20,
      courseDuration: 3,
      previousYearCourseId: 10,
      previousYearGrade: index % 2 ? 31 : 0,
      previousYearPercentage: index % 2 ? 0 : 78.5,
      payElements: [
        { tranTypeId: 41, amount: String(4000 + 50 * index) },
        { tranTypeId: 42, amount: '1200.50' },
      ],
    },
    documents: new Map(
      Object.entries(sampleFiles).map(([id, name]) => [
        Number(id),
        { fileActualname: name, blobFileName: addressOf(name) },
      ]),
    ),
    decisions: [...(decisionsOf[one.status] ?? [])],
  }))
}

/**
 * New requests are numbered from 801, above the samples, which leaves those room for 100 ids from
 * 701 on.
 */
export const registerOf = kept(company => ({ requests: seed(company), lastId: 800 }))

/**
 * Finds any request of the company without asking whose it is; handlers for applicants go through
 * ownRequest instead.
 */
export const storedOf = ({ company }: Asking, id: unknown) =>
  registerOf(company).requests.find(one => one.id === Number(id)) ?? refuse('This request does not exist.')

export function ownRequest(asking: Asking, id: unknown) {
  const stored = storedOf(asking, id)
  return stored.person === asking.person ? stored : refuse('This is not your request.')
}

/** It has come as far as the person's level. */
export function hasReached(stored: Stored, { code }: Person) {
  // A code that is on no level gives -1 + 1 = 0 and is turned away below. The first approver gives
  // 1, and either one of the second level gives 2.
  const level = levels.findIndex(codes => codes.includes(code)) + 1
  return level > 0 && level <= stageOf(stored)
}

/**
 * A decimal value and not a plain number, so callers compare it with eq or convert it with
 * toNumber.
 */
export const totalOf = ({ payElements }: Entered) => sum(payElements.map(({ amount }) => amount))

/** Why the last request for this child and year was rejected, where one was. */
const rejectionBefore = (company: Company, { person, child, year }: Stored) =>
  registerOf(company)
    .requests.filter(one => one.person === person && one.child.familyId === child.familyId)
    .findLast(one => one.year === year && one.status === 'rejected')
    ?.decisions.at(-1)?.comment

/** Whoever decides next hears that it waits. */
export function tellApprovers(company: Company, stored: Stored) {
  const { child, decisions, entered, person } = stored
  const reason = rejectionBefore(company, stored)
  // A rejection without a comment adds nothing to the message, just like no rejection at all.
  const before = reason ? ` The last request was rejected: “${reason}”` : ''
  const news = `${nameOf(person)} asks for ${rupees(totalOf(entered).toNumber())}.${before} Decide under Scholarship › Approve/Reject Requests.`
  // With no decision yet this reaches the first level, and after one approval both people of the
  // second. It must not be called once both levels have decided, as no list is left to go through.
  for (const code of levels[decisions.length]!)
    notify(personOf(company, code), `Scholarship for ${child.name}: waits for you`, news, company.now())
}

/**
 * The status goes out as its position in statuses, from 0 for a draft to 4 for withdrawn, so that
 * order must not change. Payment is null until approval, then 0 or 1.
 */
export const summaryOf = (stored: Stored) => ({
  transactionId: stored.id,
  requestType: stored.entered.requestType,
  approvalStatusId: statuses.indexOf(stored.status),
  approvalStageId: stageOf(stored),
  paymentStatus: stored.status === 'approved' ? Number(!!stored.isPaid) : null,
  employeeName: nameOf(stored.person),
  nameOfChild: stored.entered.nameOfChild,
  courseDescription: findType(courses, stored.entered.courseId)?.tranTypeDescription,
  calendarDescription: yearName(stored.year),
  createdOn: stored.createdOn && `${stored.createdOn}T00:00:00`,
  totalAmt: totalOf(stored.entered).toNumber(),
})

function approverOf(company: Company, stored: Stored, code: string, level: number) {
  const person = personOf(company, code)
  const decision = stored.decisions.find(({ by }) => by === code)
  // The id is the person's place in the company's list, counted from 1. The state is 0 without a
  // decision, 1 for approved and 2 for rejected; at the second level the one who did not decide
  // stays at 0. For a draft the first level is already shown as current.
  return {
    employeeId: company.people.indexOf(person) + 1,
    employeeCode: code,
    name: nameOf(person),
    employeeName: nameOf(person),
    employeePhoto: person.photo || null,
    positionDescription: person.designation,
    sequenceNo: level,
    levelId: level,
    approvalState: decision ? (decision.isApproved ? 1 : 2) : 0,
    comment: decision?.comment ?? null,
    isCurrent: waitsFor(stored, code) || (stored.status === 'draft' && level === 1),
  }
}

export function fullDetailOf(company: Company, stored: Stored) {
  const { entered, child, documents } = stored
  // Later spreads and fields win, so the pay elements with names and numeric amounts replace the
  // entered ones. Documents follow the order of documentsFor and include just those that were
  // stored. Each approver gets a row, so the two at the second level share one level number.
  return {
    detail: {
      ...entered,
      ...summaryOf(stored),
      relationshipId: String(relationIds[child.relation]),
      previousYearCourseDescription: findType(qualifications, entered.previousYearCourseId)
        ?.tranTypeDescription,
      previousYearGradeCode: findType(grades, entered.previousYearGrade)?.tranTypeCode ?? null,
      payElements: entered.payElements.map(({ tranTypeId, amount }) => ({
        ...findType(payElements, tranTypeId)!,
        amount: Number(amount),
      })),
    },
    documents: documentsFor(child)
      .filter(({ tranTypeId }) => documents.has(tranTypeId))
      .map(({ tranTypeId, tranTypeCode, tranTypeDescription }) => ({
        documentId: tranTypeId,
        documentCode: tranTypeCode,
        documentDescription: tranTypeDescription,
        ...documents.get(tranTypeId)!,
      })),
    approvers: levels.flatMap((codes, index) =>
      codes.map(code => approverOf(company, stored, code, index + 1)),
    ),
  }
}
