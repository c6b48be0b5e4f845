/*
 * Runs calls for explanation: a controller writes one, the employee acknowledges, asks for time or
 * replies, and the caller decides, withdraws or closes. The Side tests settle who may see or
 * change a call, and each handler finds its call through one of them before it looks at the
 * status. Status is the shared state that orders the steps, so handlers check it first, change the
 * kept call next and send the notice last. The notices read the changed call, which is why that
 * order matters.
 */
import { cbc } from '@noble/ciphers/aes.js'
import { dayOf, writeDay } from '#base/days'
import deployment from '#deployment'
import { type Company, nameOf, type Person, personOf, reportsOf } from '#suite/company'
import { notify } from '#suite/home/notifications'
import { pdf } from '#suite/pdf'
import { type Answers, type Asking, HttpError, refuse } from '#suite/suite'
import { type Call, callsOf, newCall } from './callRecords'
import {
  answerable,
  askForTime,
  byPFIndex,
  daysAgo,
  decideOnTime,
  decline,
  fileIn,
  isFound,
  isLaterDay,
  mustBeAnswerable,
  named,
  onePage,
} from './cases'

const draft = 'Drafted Request'
/**
 * The statuses in which the employee still owes a reply. Withdrawing and closing as overdue both
 * depend on this list, so a new open status belongs here.
 */
const awaitingReply = ['Initiated', 'Extension Requested', ...answerable]

/**
 * Encrypts with AES in CBC mode under a 32-byte key; a longer key text makes set throw. A fresh
 * random vector means equal texts give different results. The vector goes first because the reader
 * needs it: 20 bytes of text are padded to 32, and with the 16 in front make 48 bytes, or 64
 * characters in base64.
 */
function enciphered(text: string) {
  const key = new Uint8Array(32)
  key.set(new TextEncoder().encode(deployment.keys.sundriesEmpDataKey))
  const vector = crypto.getRandomValues(new Uint8Array(16))
  return btoa(String.fromCharCode(...vector, ...cbc(key, vector).encrypt(new TextEncoder().encode(text))))
}

type Side = (call: Call, person: Person) => boolean

/**
 * The one test that lets drafts through, so an unfinished call is seen by its writer alone.
 */
const isInitiator: Side = ({ initiator }, person) => initiator === person
/**
 * Goes by the employee's present manager, who need not be the person who wrote the call.
 */
const isController: Side = ({ employee, status }, { code }) => employee.manager === code && status !== draft
const isCalled: Side = ({ employee, status }, person) => employee === person && status !== draft
const isCaller: Side = (call, person) => isInitiator(call, person) || isController(call, person)
const isParty: Side = (call, person) => isCaller(call, person) || isCalled(call, person)

/**
 * A number in the body goes before one in the query. With neither, Number gives NaN, which equals
 * nothing, and no call is found.
 */
const findCall = ({ company, person, body, query }: Asking, side: Side) =>
  callsOf(company).find(
    call => call.requestNo === Number(body?.requestNo ?? query.RequestNo) && side(call, person),
  )

/**
 * For handlers that cannot go on without a call; findCall serves those that answer in their own
 * way.
 */
const callOf = (asking: Asking, side: Side) => findCall(asking, side) ?? decline('This is not your request.')

const rowOf = ({ employee, initiator, requestNo, status, createdDate, expiryDate }: Call) => ({
  ...named(employee),
  emailId: null,
  mobileNo: null,
  requestNo,
  status,
  initiatorName: nameOf(initiator),
  createdDate,
  expiryDate,
})

const listOf =
  (side: Side) =>
  ({ company, person, query }: Asking) => {
    // Status may name several, parted by commas, as in 'Initiated,Acknowledged'. If it is absent,
    // calls of every status stay.
    const rows = callsOf(company)
      .filter(call => side(call, person) && (query.Status?.split(',').includes(call.status) ?? true))
      .map(rowOf)
      .filter(row => isFound(query.SearchFilter, row.fullName, row.employeeCode, row.requestNo))
    return { response: onePage(rows, query) }
  }

/**
 * The type Controller searches the person's own team. Any other type searches the company without
 * the person, but gives nothing to someone who has no team.
 */
function employeesFor({ company, person, query: { Type, PFIndexNo } }: Asking) {
  const team = reportsOf(company, person)
  if (Type === 'Controller') return team.filter(one => isFound(PFIndexNo, one.code, nameOf(one)))
  const others = byPFIndex(company, PFIndexNo).filter(one => one !== person)
  return team.length ? others : []
}

/**
 * Gives the points back in the form they were written in. In the joined form a subject goes with
 * the irregularity at the same position: one subject and two irregularities give the second a null
 * matter.
 */
const storedPoints = ({ isTwoLists, subjects, irregularities }: Call) =>
  isTwoLists
    ? { subjectAndCaseExp: null, subjectMatter: subjects, caseIntegrity: irregularities }
    : { subjectAndCaseExp: irregularities.map((one, at) => ({ matter: null, ...subjects.at(at), ...one })) }

const tellEmployee = (company: Company, { employee, requestNo }: Call, news: string) =>
  notify(employee, `Call for explanation ${requestNo}`, news, company.now())

/**
 * Reads the expiry date at the time of the call, so use it after the date is set. Without a date
 * the sentence ends after 'Staff relations'.
 */
const replyBy = ({ expiryDate }: Call) =>
  `Please reply in Staff relations${expiryDate ? ` by ${writeDay(dayOf(new Date(expiryDate)), 'D MMM YYYY')}` : ''}.`

/**
 * The notice goes to the initiator, even where the employee's manager is someone else. The time
 * can be given to date a notice back.
 */
const tellCaller = (
  company: Company,
  { employee, initiator, requestNo }: Call,
  news: string,
  time = company.now(),
) => notify(initiator, `Call for explanation ${requestNo}: ${nameOf(employee)}`, news, time)

const wantsTime = 'More time is asked for. Please decide on it in Staff relations.'

/**
 * Gives the sample calls that wait for more time the notice a live request would have sent, dated
 * one day back: 86,400,000 milliseconds. It runs for one company code and does nothing for others.
 */
export const setUp: Answers['setUp'] = company => {
  if (company.code !== 'AMBRA') return
  const waiting = callsOf(company).filter(({ status }) => status === 'Extension Requested')
  for (const call of waiting) tellCaller(company, call, wantsTime, company.now() - 86_400_000)
}

function save(asking: Asking) {
  const { company, person, body } = asking
  // Here the text goes in the third place of refuse, unlike the refusals elsewhere in these
  // handlers.
  const fail = (text: string) => refuse('', 0, text)
  const stored = body.requestNo ? findCall(asking, isInitiator) : undefined
  // One test covers three cases: a number that is unknown, a call of someone else, and a call
  // already sent. In the first two stored is undefined, so its status is not draft.
  if (body.requestNo && stored?.status !== draft) fail('Only your own draft can be changed.')
  if (!reportsOf(company, person).length) fail('Only a controller can call for an explanation.')

  // The body comes in one of two forms: two separate lists, or one list of pairs. In the second
  // the subject is taken from the first pair alone, and each pair gives an irregularity.
  const subjects: { matter: string }[] = body.subjectMatter ?? body.subjectAndCaseExp.slice(0, 1)
  const irregularities: { integrity: string }[] = body.caseIntegrity ?? body.subjectAndCaseExp
  const isWritten = subjects.every(one => one.matter) && irregularities.every(one => one.integrity)
  // A draft skips these checks, so it can be saved with gaps.
  if (!body.isDraft && !(isWritten && body.numberOfDays >= 1 && body.numberOfDays <= 30))
    fail('A call needs all its texts, and 1 to 30 days.')

  // A changed draft keeps its number and employee; employeeCode is read for a new call only.
  const call = stored ?? newCall(company, personOf(company, body.employeeCode), person)
  // Subjects and irregularities are numbered anew from 1 at each save. That harms no reply, since
  // only drafts can be saved again. isTwoLists remembers the form for later reading.
  Object.assign(call, {
    status: body.isDraft ? draft : 'Initiated',
    createdDate: daysAgo(company, 0),
    expiryDate: body.expiryDate || null,
    numberOfDays: body.numberOfDays || null,
    isTwoLists: !!body.subjectMatter,
    subjects: subjects.map(({ matter }, at) => ({ subId: at + 1, matter })),
    irregularities: irregularities.map(({ integrity }, at) => ({ caseId: at + 1, integrity })),
    attachment: fileIn(asking, call.attachment),
  })
  // Goes to the front to keep the newest first; a changed draft stays where it is.
  if (!stored) callsOf(company).unshift(call)
  // Comes after the assignment, because replyBy needs the new expiry date.
  if (!body.isDraft) tellEmployee(company, call, replyBy(call))
  return `Request ${call.requestNo} ${body.isDraft ? 'saved as a draft' : 'submitted'}`
}

/** The call that its employee acknowledges, if the number is a call's. */
export const callToAcknowledge = (asking: Asking) => findCall(asking, isCalled)

export const microService: Answers['microService'] = {
  /** Each comes with the asker's call that is still open. */
  getEmployeeDetailsApi(asking) {
    // Drafts count as open here, so the asker sees that a call to this employee has already been
    // begun.
    const open = callsOf(asking.company).filter(
      call => isInitiator(call, asking.person) && !['Closed', 'Withdrawn'].includes(call.status),
    )
    // The page is cut first, so addresses and numbers are enciphered just for the employees shown.
    const employeeDetails = onePage(employeesFor(asking), asking.query).map(employee => {
      const call = open.find(one => one.employee === employee)
      // The order of the spreads matters: a call's row replaces the nulls, and the two enciphered
      // fields come after it because rowOf sets both to null.
      return {
        ...named(employee),
        requestNo: null,
        status: null,
        initiatorName: null,
        createdDate: null,
        expiryDate: null,
        ...(call && rowOf(call)),
        emailId: enciphered(employee.email),
        mobileNo: enciphered(employee.mobile),
      }
    })
    return { employeeDetails }
  },

  getSubmitedReaplyLlist: listOf(isCalled),
  getControllerRequestList: listOf(isController),
  getViewForInitiatorDetails: listOf(isInitiator),

  getCallForExplanationDetails(asking) {
    const call = findCall(asking, isParty) ?? refuse('This is not your request.')
    // Takes out what must not go as it is: the two people, of whom the initiator returns as a
    // name, and the lists, which storedPoints adds in the right form.
    const { employee: _, initiator, subjects, irregularities, isTwoLists, ...stored } = call
    return { ...stored, initiatorName: nameOf(initiator), ...storedPoints(call) }
  },

  submitOrSaveRequestForCallExplanation: save,

  approveRejectExtensionRequest(asking) {
    const call = callOf(asking, isCaller)
    const { extensionId, status } = asking.body
    // Just the latest extension can be decided, and the id must match it, so an answer to an older
    // request is declined.
    if (call.status !== 'Extension Requested' || call.extensionRequests.at(-1)?.extensionId !== extensionId)
      decline('No such extension waits for a decision.')
    // Must come before the notice, so that replyBy names the date that holds after the decision.
    decideOnTime(call, status)
    tellEmployee(asking.company, call, `${status}. ${replyBy(call)}`)
    return { message: status }
  },

  withdrawRequest(asking) {
    const call = callOf(asking, isCaller)
    // After a reply, a withdrawal or a closing it is too late.
    if (!awaitingReply.includes(call.status)) decline('This request can no longer be withdrawn.')
    call.status = 'Withdrawn'
    tellEmployee(asking.company, call, 'It has been withdrawn.')
    return { message: null }
  },

  updateActionStatus(asking) {
    const call = callOf(asking, isCaller)
    // Overdue means that no reply has come and today is past the expiry date. A call made 20 days
    // ago with seven days to reply is overdue; one made two days ago is not.
    const isOverdue =
      awaitingReply.includes(call.status) && isLaterDay(asking.company.now(), call.expiryDate!)
    // Closing is possible after a reply or once the time has run out, so the employee keeps the
    // full period.
    if (call.status !== 'Reply Submitted' && !isOverdue) decline('The employee still has time to reply.')
    Object.assign(call, {
      status: 'Closed',
      actionStatus: asking.body.actionStatus,
      actionAttachment: fileIn(asking),
    })
    tellEmployee(asking.company, call, `It has been closed: ${call.actionStatus}`)
    return { message: 'Request closed' }
  },

  submitCallExtensionRequest(asking) {
    const call = callOf(asking, isCalled)
    askForTime(call, asking.body)
    // The call now waits for the caller's decision, so the caller is told after askForTime has
    // accepted the request.
    tellCaller(asking.company, call, wantsTime)
    return { message: 'Extension requested' }
  },

  submitCallReply(asking) {
    const call = callOf(asking, isCalled)
    mustBeAnswerable(call)
    const replies: { caseId: number; reply: string }[] = asking.body.replies
    // The new list is complete before it replaces the old one, so a missing or empty reply
    // declines the whole answer and leaves the call as it was. Replies go by caseId, not by
    // position.
    call.irregularities = call.irregularities.map(point => ({
      ...point,
      reply:
        replies.find(({ caseId }) => caseId === point.caseId)?.reply || decline('Each point needs a reply.'),
    }))
    // With this status the call leaves awaitingReply, so it can no longer be withdrawn but may be
    // closed.
    Object.assign(call, { status: 'Reply Submitted', replyAttachment: fileIn(asking) })
    tellCaller(asking.company, call, 'The reply has come. Please read it in Staff relations.')
    return { message: 'Reply submitted' }
  },

  downloadCallForExpPrint(asking) {
    const call = findCall(asking, isParty)
    if (!call) throw new HttpError(403, '{"message":"This is not your request."}')
    // Irregularities are numbered from 1, each followed by its reply; a text that is still missing
    // prints as a dash.
    return pdf(`Call for explanation ${call.requestNo}`, [
      `To ${nameOf(call.employee)}, from ${nameOf(call.initiator)}. Status: ${call.status}`,
      ...call.subjects.map(({ matter }) => `Subject: ${matter ?? '-'}`),
      ...call.irregularities.flatMap(({ integrity, reply }, at) => [
        `${at + 1}. ${integrity ?? '-'}`,
        `Reply: ${reply ?? '-'}`,
      ]),
    ])
  },
}
