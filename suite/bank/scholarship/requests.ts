/*
 * Lists scholarship requests for applicants and approvers, shows one in full, records decisions,
 * and hands out the form and documents. Details, form and documents share one access check,
 * readable, so a new way to read a request has to pass through it too. A decision changes the
 * stored record in place, then tells the applicant, and the approvers if the request goes on.
 */
import { pageOf, paperOf, rupees } from '#suite/bank/papers'
import { nameOf } from '#suite/company'
import { notify } from '#suite/home/notifications'
import { type Answers, type Asking, good, refuse } from '#suite/suite'
import {
  fullDetailOf,
  hasReached,
  levels,
  ownRequest,
  registerOf,
  type Stored,
  storedOf,
  summaryOf,
  tellApprovers,
  waitsFor,
} from './records'

/**
 * toReversed copies the list, so sorting leaves the company's register alone. The sort is stable:
 * requests of equal date keep the reversed order, and those without a date come last.
 */
const newestFirst = ({ company }: Asking) =>
  registerOf(company)
    .requests.toReversed()
    .sort((one, other) => (other.createdOn ?? '').localeCompare(one.createdOn ?? ''))

/**
 * Without a status filter every summary passes. totalCount is taken before paging, so 23 hits
 * shown ten at a time still report 23.
 */
function listOf({ query }: Asking, requests: Stored[]) {
  const { ApprovalStatusFilter: status } = query
  const found = requests.map(summaryOf).filter(one => !status || one.approvalStatusId === Number(status))
  return good({ data: pageOf(found, query) }, { totalCount: found.length })
}

/** For its applicant, and for the approvers whom it has reached. */
function readable(asking: Asking) {
  const stored = storedOf(asking, asking.query.TransactionId)
  // For someone whom the request has not reached, ownRequest is called for its check; its result
  // is dropped.
  if (!hasReached(stored, asking.person)) ownRequest(asking, stored.id)
  return fullDetailOf(asking.company, stored)
}

export const microService: Answers['microService'] = {
  employeeTransaction(asking) {
    // A missing year gives NaN, which is falsy, so the filter below then lets every year through.
    const year = Number(asking.query.CalenderFilter)
    return listOf(
      asking,
      newestFirst(asking).filter(one => one.person === asking.person && (!year || one.year === year)),
    )
  },

  approverTransactionData(asking) {
    // The test becomes 1 or 0, so the sort below puts waiting requests first. Being stable, it
    // keeps the newest first within both groups.
    const waits = (stored: Stored) => Number(waitsFor(stored, asking.person.code))
    const reached = newestFirst(asking).filter(one => hasReached(one, asking.person))
    return listOf(
      asking,
      reached.sort((one, other) => waits(other) - waits(one)),
    )
  },

  getAllTransactionDetail: readable,

  approveTransaction(asking) {
    const { company, person, body } = asking
    const stored = storedOf(asking, body.transactionId)
    // With one decision stored, levelId must be 2, so a repeated click for level 1 is not counted
    // as the next approval.
    if (!waitsFor(stored, person.code) || body.levelId !== stored.decisions.length + 1)
      refuse('This request does not wait for you.')
    if (!body.comment) refuse('Please give a remark.')
    stored.decisions.push({ by: person.code, isApproved: body.isApproved, comment: body.comment })
    // One rejection ends the request at once, while approval needs a decision for each level.
    // Until then the status stays as it was.
    if (!body.isApproved) stored.status = 'rejected'
    else if (stored.decisions.length === levels.length) stored.status = 'approved'
    const decision = body.isApproved ? 'approved' : 'rejected'
    const title = `Scholarship for ${stored.child.name}: ${decision} by ${nameOf(person)}`
    // Must be read after the status change above, as it chooses the wording and whether approvers
    // are told.
    const isGoingOn = stored.status === 'under process'
    notify(
      stored.person,
      isGoingOn ? `${title}, one more approval to come` : title,
      `“${body.comment}” See Scholarship.`,
      company.now(),
    )
    if (isGoingOn) tellApprovers(company, stored)
    return good(null, { message: `${nameOf(stored.person)}’s request is ${decision}.` })
  },

  getScholarshipForm(asking) {
    const { detail } = readable(asking)
    if (!detail.approvalStatusId) refuse('A draft has no form.')
    return paperOf(asking, 'Scholarship application', detail.transactionId, [
      `Request ${detail.transactionId}, ${detail.calendarDescription}`,
      `Applicant: ${detail.employeeName}`,
      `Child: ${detail.nameOfChild}, account ${detail.accountNumber}`,
      `Course: ${detail.courseDescription} at ${detail.instituteName}`,
      ...detail.payElements.map(
        ({ tranTypeDescription, amount }) => `${tranTypeDescription}: ${rupees(amount)}`,
      ),
      `Total: ${rupees(detail.totalAmt)}`,
    ])
  },

  getScholarshipDocument(asking) {
    const { blobFileName, fileActualname } =
      readable(asking).documents.find(({ documentId }) => documentId === Number(asking.query.DocumentId)) ??
      refuse('There is no such document.')
    return { fileUrl: blobFileName, fileName: fileActualname }
  },
}
