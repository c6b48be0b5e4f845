/*
 * Records the feedback given on a role, at most one submission for each role and cycle, and serves
 * it as lists, as questions with answers and as a PDF. A request names a role and a cycle;
 * `findFeedback` looks the pair up in the company's list from `feedbackOf`. `submitRoleFeedback`
 * appends to that same list, so the other handlers see a new record only because `kept` hands them
 * the same array.
 */
import { daysBetween, writeDay } from '#base/days'
import { type Company, nameOf } from '#suite/company'
import { addressOf, keepFile } from '#suite/files'
import { notify } from '#suite/home/notifications'
import { pdf } from '#suite/pdf'
import { type Answers, type Asking, kept, refuse } from '#suite/suite'
import {
  changeable,
  cohortOf,
  given,
  hasStatus,
  holderOf,
  locationOf,
  midnight,
  narrowed,
  onPage,
  type Party,
  type Role,
  requestedRole,
  rolesAs,
  rolesOf,
  statusIdOf,
  thisYear,
  todayAt,
} from './roles'
import { cyclesOf } from './years'

/**
 * The position matters: a question's id is its index plus one, and stored answers follow the same
 * order. Moving a question would put old answers under the wrong one.
 */
const questions = [
  'What went well in the KRAs?',
  'Which competencies should grow?',
  'What support was agreed?',
]

interface Feedback {
  id: number
  role: Role
  cycleId: number
  answers: string[]
  discussionDate: string
  discussionTime: string
}

/**
 * Starts the list with one record for each assigned role that has a closure state, even
 * 'sentBack', or belongs to an earlier year.
 */
const feedbackOf = kept(company =>
  rolesOf(company)
    .filter(({ assignedOn, closure, year }) => assignedOn && (closure || year < thisYear(company)))
    .map((role, index): Feedback => {
      // Takes the first cycle that ends on or after the start of the role, so a late starter skips
      // the cycles it missed. The `!` relies on every such role starting before the last cycle is
      // over.
      const cycle = cyclesOf(role.year).find(({ to }) => role.from <= to)!
      return {
        id: index + 1,
        role,
        cycleId: cycle.id,
        answers: ['Deposits grew steadily.', 'Credit appraisal.', 'A week at the staff college.'],
        discussionDate: cycle.from,
        discussionTime: '15:30',
      }
    }),
)

/**
 * `FeedBackId` names a cycle of the year here, not a submitted record; those are named by
 * `SubmittedFeedbackId`.
 */
const cycleOf = (asking: Asking) =>
  cyclesOf(Number(given(asking, 'AssessmentYearId'))).find(
    ({ id }) => id === Number(given(asking, 'FeedBackId')),
  ) ?? refuse('No Record found')

/**
 * Compares role objects by identity, so callers must pass the company's own role and not a copy.
 */
const findFeedback = (company: Company, role: Role, cycleId: number) =>
  feedbackOf(company).find(one => one.role === role && one.cycleId === cycleId)

function recordsFor(asking: Asking, party: Party) {
  const { company, query } = asking
  const cycle = cycleOf(asking)
  // Lists assigned roles that overlap the cycle by at least a day. Both ends count: a role that
  // starts on the last day of the cycle is included.
  const isListed = (role: Role) =>
    role.assignedOn &&
    role.from <= cycle.to &&
    cycle.from <= role.to &&
    hasStatus(query, statusIdOf(company, role))
  const records = narrowed(rolesAs(asking, party).filter(isListed), query).map(role => {
    // Decides the row: without a record it is pending, and `pendingDays` counts from the end of
    // the cycle. Ten days after the end gives 10; while the cycle still runs the negative figure
    // becomes 0.
    const feedback = findFeedback(company, role, cycle.id)
    return {
      ...holderOf(role),
      isSubmitted: !!feedback,
      pendingDays: feedback ? null : Math.max(0, daysBetween(cycle.to, todayAt(company))),
      cdsRole: role.kind.name,
      startDate: midnight(role.from),
      endDate: midnight(role.to),
      roleType: role.kind.type,
      cohort: cohortOf(role),
      level: role.subGroup.empSubGrpDescription,
      location: locationOf(role),
      isMyFeedback: party === 'holder',
      submittedFeedbackId: feedback?.id ?? null,
      cdsRequestId: role.id,
    }
  })
  // "true" asks for the submitted ones, "1" for the pending.
  const { IsSubmitted } = query
  // Without `IsSubmitted` both kinds are listed; any value other than "true" asks for the pending
  // ones. The filter runs before paging, so pages are cut from the matching rows.
  return onPage(
    records.filter(({ isSubmitted }) => !IsSubmitted || isSubmitted === (IsSubmitted === 'true')),
    query,
  )
}

/**
 * Undefined means that nothing is submitted yet, which both callers have to handle. An unknown
 * cycle is refused.
 */
const requestedFeedback = (asking: Asking) =>
  findFeedback(asking.company, requestedRole(asking, 'holder', 'repa'), cycleOf(asking).id)

export const microService: Answers['microService'] = {
  getMyAllFeedback: asking => recordsFor(asking, 'holder'),
  getMyTeamFeedbackList: asking => recordsFor(asking, 'repa'),

  getRoleFeedbackQuestions(asking) {
    const feedback = requestedFeedback(asking)
    // The questions go out before any submission too, with null for each answer, so that the form
    // can be filled in.
    return {
      questions: questions.map((question, index) => ({
        id: index + 1,
        question,
        answer: feedback?.answers[index] ?? null,
      })),
      discussionDate: feedback ? midnight(feedback.discussionDate) : null,
      discussionTime: feedback?.discussionTime ?? null,
    }
  },

  submitRoleFeedback(asking) {
    const { company, body } = asking
    const { discussionDate, discussionTime } = body
    const role = changeable(company, requestedRole(asking, 'repa'))
    const cycle = cycleOf(asking)
    // Only the start is checked: feedback can still be submitted after the cycle has ended.
    if (todayAt(company) < cycle.from) refuse('This feedback cycle has not begun.')
    if (findFeedback(company, role, cycle.id)) refuse('The feedback for this cycle is already submitted.')
    const sent: { id: string; answer: string }[] = body.answers
    // Puts the answers into the order of the questions, whatever order they came in. A missing one
    // becomes an empty string, which the next check refuses.
    const answers = questions.map((_, index) => sent.find(({ id }) => Number(id) === index + 1)?.answer ?? '')
    if (![...answers, discussionDate, discussionTime].every(Boolean)) refuse('The feedback is not complete.')
    const all = feedbackOf(company)
    // The next id is the length plus one. This keeps ids unique because records are only added to
    // the list.
    all.push({ id: all.length + 1, role, cycleId: cycle.id, answers, discussionDate, discussionTime })
    const title = `Feedback on your role: ${role.kind.name}`
    const period = [cycle.from, cycle.to].map(day => writeDay(day, 'DD MMM YYYY')).join(' - ')
    notify(role.holder, title, `Read it under Role appraisal › Feedback, cycle ${period}.`, company.now())
  },

  downloadFeedback(asking) {
    const feedback = requestedFeedback(asking)
    // Covers both cases at once: with no record the id is undefined, which equals no number, and
    // an id of another record differs.
    if (feedback?.id !== Number(asking.query.SubmittedFeedbackId)) return refuse('No feedback is submitted.')
    const { role, answers, discussionDate, discussionTime } = feedback
    const { from, to } = cycleOf(asking)
    const document = pdf(`Feedback for ${nameOf(role.holder)}`, [
      `${writeDay(from, 'DD MMM YYYY')} - ${writeDay(to, 'DD MMM YYYY')}`,
      `${role.kind.name}, discussed on ${writeDay(discussionDate, 'DD MMM YYYY')} at ${discussionTime}`,
      ...questions.flatMap((question, index) => ['', question, answers[index]!]),
    ])
    return addressOf(
      keepFile(asking.suite, new File([document], 'feedback.pdf', { type: 'application/pdf' })),
    )
  },
}
