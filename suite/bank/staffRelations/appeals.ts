/*
 * Takes an appeal or review from draft through the LHO, the DA hub and the CC to a decision, or to
 * a rejection after which the appellant may correct it. Status and circles say where a request
 * lies, and the Side tests turn them into the rights to list, read, edit or forward. Handlers look
 * a request up through such a test, change the kept record in place and then notify whoever must
 * act next. A changed status text or table entry therefore moves both rights and notices.
 */
import { type Company, isAdmin, nameOf, type Person } from '#suite/company'
import { notify } from '#suite/home/notifications'
import { pdf } from '#suite/pdf'
import { inPart } from '#suite/sent'
import { type Answers, type Asking, HttpError, kept, refuse } from '#suite/suite'
import { type Appeal, appealsOf, caseDetailsOf, circleOf, circles, penalties, seats } from './appealRecords'
import { daysAgo, decline, fileIn, isFound, named, onePage } from './cases'

const draft = 'Drafted Request'
const withLho = 'PENDING WITH LHO'
const returned = 'RETURN TO LHO'
const withDaHub = 'SUBMITTED TO DA HUB'
const withCc = 'SUBMITTED TO CC'
const decided = 'DECIDED AT CORPORATE CENTRE'
const rejected = 'REJECTED BY ADMIN'

/**
 * The whole route stands here: actsOn lists the statuses that put a request on an office's desk,
 * sendsTo those it may give. Each status sent on must be in another actsOn, or be the final
 * decision, or the request lies with nobody.
 */
const offices = {
  lho: { name: 'LHO', actsOn: [withLho, returned], sendsTo: [withDaHub, withLho] },
  da: { name: 'DA Hub', actsOn: [withDaHub], sendsTo: [withCc, returned] },
  cc: { name: 'CC', actsOn: [withCc], sendsTo: [decided, returned] },
}

/**
 * The order counts: authority, rule and date come first because the printed report takes them by
 * position. All names of a kind must be filled before a decision is recorded.
 */
const decisionFields = {
  appeal: ['appellateAuthority', 'appealPenaltyRule', 'appellantDate'],
  review: [
    'reviewAuthority',
    'reviewPenaltyRule',
    'reviewAppellantDate',
    'receiptReviewDate',
    'receiptAppellantDate',
  ],
}

/** By whom, how and when it is decided stand first. */
const decisionFieldsOf = ({ stored }: Appeal) =>
  decisionFields[stored.submittingappealreview === 'Review' ? 'review' : 'appeal']

const rules = ['67(a) Censure', '67(b) Withholding of increments', '67(d) Recovery from pay', 'Exonerated']

/**
 * A counter for each company, raised before use, so the first new tenure gets 101. The samples'
 * tenure 1 lies below that range.
 */
const tenureIds = kept(() => ({ last: 100 }))

/**
 * A test of how a person stands to an appeal. Lists and lookups take it as a parameter, so the
 * rule of access is named where it is used.
 */
type Side = (appeal: Appeal, person: Person) => boolean

const isClosed = ({ status }: Appeal) => [decided, rejected].includes(status)
/**
 * Compares the objects, not the codes, so an appellant must be the very object found in the
 * company's people.
 */
const isAppellant: Side = ({ appellant }, person) => appellant === person
/**
 * Drafts stay hidden from administrators until they are submitted.
 */
const isAdministrator: Side = ({ status }, person) => isAdmin(person) && status !== draft
/**
 * A rejected request can be edited again; from submission until then, and after a decision, it is
 * fixed.
 */
const mayEdit: Side = (appeal, person) =>
  isAppellant(appeal, person) && [draft, rejected].includes(appeal.status)

/** It has come to the person's office at some time. */
const hasReached: Side = (appeal, { code }) => {
  const seat = seats[code]
  if (!seat || appeal.status === draft) return false
  // An LHO is judged by the circles, so it still sees a request after diverting it to the other
  // circle.
  if (seat.circle) return appeal.circles.includes(seat.circle)
  // The other offices are judged by past steps. Sample 301 has a step 'SUBMITTED TO DA HUB', so it
  // has reached the DA hub even though it is now decided.
  return appeal.stored.officeSteps.some(({ status }) => offices[seat.office].actsOn.includes(status))
}

/**
 * True for the office that must act now. A circle's LHO must also be the last in circles: after
 * ['Mumbai', 'Chennai'], a returned request lies with Chennai.
 */
const liesWith: Side = (appeal, { code }) => {
  const seat = seats[code]
  if (!seat || !offices[seat.office].actsOn.includes(appeal.status)) return false
  return !seat.circle || appeal.circles.at(-1) === seat.circle
}

const mayRead: Side = (...given) => isAppellant(...given) || isAdministrator(...given) || hasReached(...given)

/**
 * Gives undefined both for an unknown number and for a request the person has no right to, so
 * callers answer both alike.
 */
const findAppeal = ({ company, person }: Asking, id: unknown, side: Side) =>
  appealsOf(company).find(appeal => appeal.requestId === Number(id) && side(appeal, person))

const listOf =
  (side: Side) =>
  ({ company, person, query }: Asking) => {
    // Rights are applied before the search. divertedTo stays null until there is a second circle;
    // then it shows the last, so ['Mumbai', 'Chennai'] gives 'Chennai'.
    const rows = appealsOf(company)
      .filter(appeal => side(appeal, person))
      .map(({ requestId, status, appellant, circles, stored }) => ({
        ...named(appellant),
        requestId,
        status,
        submittingappealreview: stored.submittingappealreview,
        casE_ID: stored.casE_ID,
        createdDate: stored.createdDate,
        divertedTo: circles[1] ? circles.at(-1)! : null,
      }))
      .filter(row => isFound(query.Search, row.fullName, row.employeeCode, row.casE_ID, row.requestId))
    return { appealAndReview: onePage(rows, query) }
  }

const detailsOf = (person: Person) => ({
  ...named(person),
  circle: circleOf(person),
  mobileNo: person.mobile,
  personalEmail: `${person.firstName}.${person.lastName}@Home.example`,
  dateOfLastProm: person.code === 'E1007' ? null : '2023-03-05T00:00:00',
})

/** The person's cases that no request, or none but `own`, has taken. */
const openCases = ({ company, person }: Asking, kind?: string, own?: Appeal) =>
  penalties
    .filter(({ code, openTo }) => code === person.code && (!kind || openTo === kind))
    .filter(
      ({ caseid }) => !appealsOf(company).some(other => other !== own && other.stored.casE_ID === caseid),
    )
    .map(({ caseid }) => ({ caseid }))

const titleOf = ({ requestId, stored }: Appeal) => `${stored.submittingappealreview} ${requestId}`

/**
 * Reads the status and the circles, so both must be set before the call. A draft or a closed
 * request lies with no office, and nobody is told.
 */
function tellNext(company: Company, appeal: Appeal) {
  const title = `${titleOf(appeal)} of ${nameOf(appeal.appellant)} waits for your office`
  for (const person of company.people)
    if (liesWith(appeal, person))
      notify(person, title, 'Open Staff relations to go on with it.', company.now())
}

function save(asking: Asking) {
  const { company, person } = asking
  // The number, the draft flag and the file fields are taken out here, so that they do not end up
  // in stored with the written answers.
  const { requestId, isDraft, filename, filepath, ...written } = asking.body
  const appeals = appealsOf(company)
  // A number means a change to an earlier request, which must be the person's own and a draft or
  // rejected. Without one a new request begins.
  const before = requestId
    ? (findAppeal(asking, requestId, mayEdit) ?? decline('This request can no longer be changed.'))
    : undefined
  const { submittingappealreview: kind, casE_ID, tenures, grounds } = written
  // The earlier version is passed along, because otherwise its own hold on the case would block
  // saving it again.
  if (casE_ID && !openCases(asking, kind, before).some(({ caseid }) => caseid === casE_ID))
    decline('This case is not open to that kind of request.')
  // A draft may have gaps; a submission needs kind, case, grounds and at least one tenure.
  if (!isDraft && !(kind && casE_ID && tenures.length && grounds)) decline('The request is not complete.')

  // Built afresh even for a change: the circles start over and officeSteps is empty, so a
  // corrected request runs the whole route again. A tenure without an id gets the next number,
  // while the others keep theirs.
  const saved: Appeal = {
    requestId: before?.requestId ?? appeals[0]!.requestId + 1,
    appellant: person,
    status: isDraft ? draft : withLho,
    circles: [circleOf(person)],
    stored: {
      ...written,
      tenures: tenures.map((one: { tenureId: number }) => ({
        ...one,
        tenureId: one.tenureId || ++tenureIds(company).last,
      })),
      attachment: fileIn(asking, before?.stored.attachment),
      createdDate: daysAgo(company, 0),
      officeSteps: [],
    },
  }
  // Filling the old object keeps its place and number in the list. A new request goes to the
  // front, where the next one looks for the highest number.
  if (before) Object.assign(before, saved)
  else appeals.unshift(saved)
  // Needs no test for drafts, since no office acts on that status.
  tellNext(company, saved)
  const title = `${titleOf(saved)} of ${nameOf(person)} has come`
  const news = 'If something is missing, reject it in Staff relations to have it corrected.'
  for (const one of company.people) if (!isDraft && isAdmin(one)) notify(one, title, news, company.now())
  return `Request ${saved.requestId} ${isDraft ? 'saved as a draft' : 'submitted'}`
}

/**
 * Ends the round but not the request: with this status mayEdit holds again, and the appellant can
 * submit it once more.
 */
function reject(asking: Asking) {
  const { requestNo, rejectRemark } = asking.body
  const appeal = findAppeal(asking, requestNo, isAdministrator)
  // A closed request is refused too, so a decision cannot be undone and a rejection cannot be
  // repeated.
  if (!appeal || isClosed(appeal) || !rejectRemark) return decline('This request cannot be rejected so.')
  appeal.status = rejected
  appeal.stored.rejectRemark = rejectRemark
  const title = `${titleOf(appeal)} was rejected. You can correct it and submit it again.`
  notify(appeal.appellant, title, `“${rejectRemark}” See Staff relations.`, asking.company.now())
  return { message: 'Request rejected' }
}

function forward(asking: Asking) {
  const { company, person, body } = asking
  const { status, divertingCircle: circle, remark } = body
  const appeal =
    findAppeal(asking, body.requestNo, liesWith) ?? decline('This request does not lie with you.')
  // The lookup by liesWith has already shown that the person has a seat, which is why the
  // exclamation mark holds.
  const office = offices[seats[person.code]!.office]
  // The second half ties a known circle to diverting. PENDING WITH LHO with 'Chennai' passes as
  // true against true; without a circle it is declined, and so is SUBMITTED TO CC with 'Chennai'.
  if (!office.sendsTo.includes(status) || (status === withLho) !== circles.includes(circle))
    decline('Your office cannot give this status.')
  // A decision needs every field of its kind, three for an appeal and five for a review. Any other
  // step needs a remark instead.
  const needed = decisionFieldsOf(appeal)
  if (status === decided ? needed.some(name => !body[name]) : !remark) decline('The action is not complete.')

  // Copies the named fields alone, so nothing else in the body reaches the stored request.
  if (status === decided) for (const name of needed) appeal.stored[name] = body[name]
  // The last circle decides which LHO has the request, so it must be added before tellNext looks
  // for the receivers.
  if (circle) appeal.circles.push(circle)
  appeal.status = status
  appeal.stored.officeSteps.push({ office: office.name, status, circle, remark, date: daysAgo(company, 0) })
  if (status === decided) {
    const title = `${titleOf(appeal)} is decided`
    notify(appeal.appellant, title, 'Read it in Staff relations.', company.now())
  }
  tellNext(company, appeal)
  return { message: status === decided ? 'Decision recorded' : 'Request forwarded' }
}

export const microService: Answers['microService'] = {
  getTabConfigForAppealReview({ person }) {
    const office = seats[person.code]?.office
    return {
      lho: office === 'lho',
      da: office === 'da',
      cc: office === 'cc',
      closed: !!office,
      admin: isAdmin(person),
    }
  },

  getAppealReviewRequestList: listOf(isAppellant),
  getViewAppealReviewRequestList: listOf((appeal, person) => hasReached(appeal, person) && !isClosed(appeal)),
  /** The administrator gets all that was submitted, an office what is closed. */
  getAppealAndReview: listOf(
    (appeal, person) => isAdministrator(appeal, person) || (hasReached(appeal, person) && isClosed(appeal)),
  ),

  // No kind is given, so the cases open to either kind are listed.
  getEmployeeDetailsForAppealReview: asking => ({
    empList: detailsOf(asking.person),
    caseIdList: openCases(asking),
  }),
  getAppealCaseIdList: asking => openCases(asking, 'Appeal'),
  getReviewCaseIdList: asking => openCases(asking, 'Review'),

  /** Also to those who handle a request against the case. */
  getCaseDetails: ({ company, person, query }) =>
    penalties.some(({ caseid, code }) => caseid === query.caseid && code === person.code) ||
    appealsOf(company).some(appeal => appeal.stored.casE_ID === query.caseid && mayRead(appeal, person))
      ? caseDetailsOf(company, query.caseid)
      : refuse('This is not your case.'),

  getRuleRegulation67Api: () => rules.map(ruleRegulation67 => ({ ruleRegulation67 })),

  // An LHO is offered the circles other than its own; a person without a circle gets both.
  getAppealReviewCircleApi: ({ person }) =>
    circles.filter(circle => circle !== seats[person.code]?.circle).map(circleName => ({ circleName })),

  getAppealReviewDetails(asking) {
    // The written fields go out as stored, and isDiverting tells whether the request lies with the
    // asker now.
    const appeal = findAppeal(asking, asking.query.RequestId, mayRead) ?? refuse('This is not your request.')
    return inPart({
      ...appeal.stored,
      isDiverting: liesWith(appeal, asking.person),
      empList: detailsOf(appeal.appellant),
    })
  },

  saveAppealReviewRequest: save,

  // Looks for the tenure in requests the person may still edit, so one in a submitted request is
  // declined. The ids are compared without conversion, so body.id must be a number.
  deleteTenureAppellantApi({ company, person, body }) {
    const holds = ({ stored }: Appeal) => stored.tenures.some(({ tenureId }) => tenureId === body.id)
    const { stored } =
      appealsOf(company).find(appeal => mayEdit(appeal, person) && holds(appeal)) ??
      decline('This tenure cannot be deleted.')
    stored.tenures = stored.tenures.filter(({ tenureId }) => tenureId !== body.id)
    return { message: null }
  },

  // A rejection is the administrator's act and has its own path; no office has this status in
  // sendsTo, so forward would decline it.
  forwardAppealReviewRequest: asking => (asking.body.status === rejected ? reject(asking) : forward(asking)),

  downloadAppealReviewReport(asking) {
    const appeal = findAppeal(asking, asking.query.RequestNo, mayRead)
    if (!appeal) throw new HttpError(403, '{"message":"This is not your request."}')
    const { requestId, appellant, status, stored } = appeal
    // For a review these are reviewAuthority, reviewPenaltyRule and reviewAppellantDate; the two
    // receipt dates are left over. Missing values become empty texts. The date is cut to ten
    // characters below, so '2024-05-06T00:00:00' prints as '2024-05-06'.
    const [authority, rule, date] = decisionFieldsOf(appeal).map(name => String(stored[name] ?? ''))
    return pdf(`${stored.submittingappealreview} ${requestId}`, [
      `Appellant: ${nameOf(appellant)}`,
      `Case: ${stored.casE_ID}`,
      `Status: ${status}`,
      ...(status === decided
        ? [`Decision: ${rule}`, `Decided by: ${authority}`, `Date of the order: ${date?.slice(0, 10)}`]
        : []),
      `Grounds: ${stored.grounds ?? '-'}`,
    ])
  },
}
