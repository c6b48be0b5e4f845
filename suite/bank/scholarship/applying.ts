/*
 * Takes a scholarship request from its first entry to the moment it is sent, or withdrawn again.
 * submitTransaction checks the applicant and the child, then stores a draft in the company's
 * register; updates and documents work on that draft through ownDraft. finalizeTransaction turns
 * it into a request under process and tells the approvers, after which ownDraft refuses it. The
 * checks rely on refuse not returning, since the code after a call to it carries on as if the
 * value were good.
 */
import { pensionOf } from '#suite/bank/pensioners'
import { type Relative, relativesOf } from '#suite/bank/relatives'
import { todayOf } from '#suite/calendar'
import type { Person } from '#suite/company'
import { type Answers, type Asking, good, refuse } from '#suite/suite'
import { amount } from '#ui/money'
import {
  childrenOf,
  courses,
  documentsFor,
  findType,
  isEligible,
  limitsOf,
  ownChild,
  qualifications,
  relationIds,
  thisYear,
} from './offers'
import { type Entered, isAlive, ownRequest, registerOf, tellApprovers, totalOf } from './records'

/**
 * Asked both by canApplyForScholarship and on submitting, because a caller need not have asked
 * first.
 */
const mayApply = ({ code }: Person) => code !== 'E1003'

/**
 * Drafts and approved requests count as well; rejected and withdrawn ones do not, which frees the
 * child for a new request.
 */
const aliveThisYear = ({ company, person }: Asking) =>
  registerOf(company).requests.filter(
    one => one.person === person && one.year === thisYear(company) && isAlive(one),
  )

function ownDraft(asking: Asking) {
  const stored = ownRequest(asking, asking.body.transactionId)
  return stored.status === 'draft' ? stored : refuse('This request has been sent already.')
}

/**
 * Checks the body against the child and the course and returns what is to be stored. Child, year,
 * total and transaction id are split off, as the stored request holds or computes them itself.
 */
function readEntered({ company, body }: Asking, child: Relative): Entered {
  const { familyId, calendarId, totalAmt, transactionId: _, ...entered } = body
  const { courseId, courseDuration, previousYearCourseId, payElements } = entered as Entered
  // This has to come before the course lookup: limitsOf refuses an unknown course, which is why
  // the next line may assume that one is found.
  const limits = limitsOf(child, courseId)
  const course = findType(courses, courseId)!
  if (familyId !== child.familyId) refuse('This request is for another child.')
  // A strict comparison, so the year must arrive as a number and not as text.
  if (calendarId !== thisYear(company)) refuse('This year is not open.')
  if (!/^3\d{10}$/.test(entered.accountNumber)) refuse('This account is not with the bank.')
  // Put in the positive and then negated, so that a missing or unreadable duration is refused too.
  // Engineering allows 1 to 4 years.
  if (!(courseDuration >= 1 && courseDuration <= course.duration)) refuse('The course is not that long.')
  // A course without a list of its own accepts any known qualification.
  if (!findType(course.previousYearCourse ?? qualifications, previousYearCourseId))
    refuse('This qualification does not lead to the course.')
  if (!isEligible(entered.previousYearGrade, entered.previousYearPercentage)) refuse('The marks are too low.')
  if (!payElements?.length) refuse('Nothing is claimed.')
  for (const claim of payElements) {
    const claimed = amount(claim.amount)
    // Refuses unreadable amounts, zero and negative ones. A pay element that is not known has a
    // limit of 0, so nothing can be claimed for it. For Middle school the limit on tuition is
    // 6000, or 9000 for a differently abled child, and a hostel claim always fails.
    if (!claimed?.gt(0) || claimed.gt(findType(limits, claim.tranTypeId)?.maxAmt ?? 0))
      refuse('An amount is not within its limit.')
  }
  // Compared by value, not as text: 4000 and 1200.50 must come with a total equal to 5200.50.
  if (!amount(totalAmt)?.eq(totalOf(entered))) refuse('The total is not the sum of the amounts.')
  return entered
}

export const microService: Answers['microService'] = {
  employeeInformation({ company, person }) {
    const pension = pensionOf(company, person)
    const spouse = relativesOf(company, person).find(({ relation }) => /spouse|wife|husband/i.test(relation))
    return {
      employeeId: person.code,
      salary: pension ? null : 68_400,
      attributes: [
        { attributeCode: 'BRANCH', attributeUnitDescription: pension?.branch.name ?? 'Camp, Pune' },
        { attributeCode: 'DESIGNATION', attributeUnitDescription: person.designation },
      ],
      spouseDetail: { name: spouse?.name ?? null },
    }
  },

  getDependentData: asking =>
    childrenOf(asking.company, asking.person).map(({ familyId, name, relation, isDifferentlyAbled }) => {
      // Null where the child has no live request this year, even if an earlier one was rejected or
      // withdrawn.
      const request = aliveThisYear(asking).find(({ child }) => child.familyId === familyId)
      return {
        familyId,
        name,
        relation,
        familyRelationId: relationIds[relation],
        customField: isDifferentlyAbled ? [{ fieldKey: 'DisabledDifferentlyabled', fieldValue: '1' }] : null,
        transactions: request ? { transactionId: request.id } : null,
      }
    }),

  canApplyForScholarship: ({ person }) =>
    mayApply(person) || refuse('The scheme is not open to you.', 0, false),

  submitTransaction(asking) {
    const { company, person, body } = asking
    const child = ownChild(asking, body.familyId)
    const others = aliveThisYear(asking)
    if (!mayApply(person)) refuse('The scheme is not open to you.')
    if (others.some(one => one.child.familyId === child.familyId)) refuse('This child has a request already.')
    // Reached only if this child has no live request, so two others mean that this would be the
    // third child.
    if (others.length >= 2) refuse('Scholarships are for two children at most.')
    const entered = readEntered(asking, child)
    const register = registerOf(company)
    // Counted up after the last check, so a refused request uses up no number.
    const id = ++register.lastId
    const when = { year: thisYear(company), createdOn: todayOf(company) }
    register.requests.push({
      id,
      person,
      child,
      entered,
      ...when,
      status: 'draft',
      documents: new Map(),
      decisions: [],
    })
    return id
  },

  updateTransaction(asking) {
    const draft = ownDraft(asking)
    // The draft's own child is passed in, so an update cannot move the request to another child.
    // If a check refuses, the earlier entries are still in place.
    draft.entered = readEntered(asking, draft.child)
    return draft.id
  },

  getTransactionDocuments(asking) {
    const { child, documents } = ownRequest(asking, asking.query.TransactionId)
    const none = { fileActualname: null, blobFileName: null }
    // One row for each document asked for, with nulls where none has been stored.
    return documentsFor(child).map(type => ({ ...type, ...(documents.get(type.tranTypeId) ?? none) }))
  },

  saveTransactionDocument(asking) {
    const { transactionDocumentId, fileActualname, blobFileName } = asking.body
    const { child, documents } = ownDraft(asking)
    if (!findType(documentsFor(child), transactionDocumentId)) refuse('This document is not asked for.')
    documents.set(transactionDocumentId, { fileActualname, blobFileName })
  },

  deleteTransactionDocument(asking) {
    // Deleting from a map tells whether the key was there, which saves a separate lookup.
    if (!ownDraft(asking).documents.delete(asking.body.transactionDocumentId))
      refuse('There is no such document.')
    return good(null, { message: 'The document is removed.' })
  },

  finalizeTransaction(asking) {
    const draft = ownDraft(asking)
    // Optional documents such as the bonafide certificate may be missing; the first mandatory one
    // that is absent is named in the refusal.
    const missing = documentsFor(draft.child).find(
      one => one.isMandatory && !draft.documents.has(one.tranTypeId),
    )
    if (missing) refuse(`${missing.tranTypeDescription} is missing.`)
    // The date becomes the day of sending instead of the day on which the draft was begun. No
    // decision exists yet, so the first level is told.
    Object.assign(draft, { status: 'under process', createdOn: todayOf(asking.company) })
    tellApprovers(asking.company, draft)
    return good(null, { message: 'Your request is sent for approval.' })
  },

  deleteTransaction(asking) {
    const { requests } = registerOf(asking.company)
    // ownDraft returns the very object held in this list, so indexOf finds it.
    requests.splice(requests.indexOf(ownDraft(asking)), 1)
    return good(null, { message: 'The draft is deleted.' })
  },

  'scholarship/withdrawRequest'(asking) {
    const stored = ownRequest(asking, asking.body.transactionId)
    // The first decision ends the chance to withdraw, even if the request still waits for the
    // second level.
    if (stored.status !== 'under process' || stored.decisions.length)
      refuse('This request can no longer be withdrawn.')
    stored.status = 'withdrawn'
    return good(null, { message: 'The request is withdrawn.' })
  },
}
