/*
 * Answers the basic requests of the learning server: signing in, the mandatory course, fixed
 * dashboard counts and module completion. `microService` hands out the user name and password that
 * `login/token` then checks before it gives a token, and the other answers need a known person.
 * Completions are held per company and person code and reached through `completed`.
 */
import type {
  DashboardStats,
  LearningServer,
  MandatoryCourse,
} from '#features/growth/learning/learning.server'
import { findPerson } from '#suite/company'
import { addressOf } from '#suite/files'
import type { Sent } from '#suite/sent'
import { type Answer, type Answers, kept } from '#suite/suite'

/** An answer to a learner whose token is good. */
export const learner =
  (answer: Answer): Answer =>
  asking =>
    asking.person ? answer(asking) : { exception: 'moodle_exception', errorcode: 'invalidtoken' }

const doneBy = kept(() => new Map<string, Set<string>>())

/** The modules that a learner has completed. */
export function completed({ company, person }: Parameters<Answer>[0]) {
  const learners = doneBy(company)
  // The new set is stored before it is returned, so what a caller adds to it is still there at the
  // next request.
  if (!learners.has(person.code)) learners.set(person.code, new Set())
  return learners.get(person.code)!
}

const course: MandatoryCourse = {
  fullname: 'Welcome to Kelvo Textiles',
  url: [{ id: 11, externalurl: '' }],
  files: [{ cmid: 12, file: addressOf('Code of conduct.pdf') }],
  quiz: [{ id: 13 }],
  feedback: [{ cmid: 14 }],
}

export const microService: Answers['microService'] = {
  getLmsServerUrls: ({ company, person }): Sent<LearningServer> => ({
    token_url: 'login/token',
    common_url: 'webservice/server',
    common_trainer_url: 'webservice/trainer',
    courses_url: 'course/view',
    userName: `${company.code}-${person.code}`.toLowerCase(),
    password: 'learns',
    userId: person.code.replace(/\D/g, ''),
  }),
}

export const lms: Answers['lms'] = {
  'login/token'({ suite, body }) {
    // Reverses the user name built in `getLmsServerUrls`: 'ab-e1001' becomes 'AB' and 'E1001'.
    // This needs codes in upper case without a hyphen.
    const [companyCode, code] = body.username.toUpperCase().split('-')
    const company = suite.company(companyCode)
    const person = findPerson(company, code)
    return person && body.password === 'learns'
      ? { token: suite.login(company, person) }
      : { error: 'Invalid login' }
  },
  add_notification_details: learner(() => ({ status: true })),
  mandatory_course: learner(() => course),
  dashboard_stats: learner((): DashboardStats => ({ completed: 6, inProgress: 2, notStarted: 3 })),
  check_module_completed: learner(asking => ({
    message: completed(asking).has(asking.body.coursemoduleid)
      ? 'Module is completed'
      : 'Module is not completed',
  })),
  set_module_completed: learner(asking => {
    // Completing a module twice changes nothing. A set compares without conversion, so the id must
    // have the same type here as in `check_module_completed`.
    completed(asking).add(asking.body.coursemoduleid)
    return {}
  }),
}

/** They know the learner by the token of the learning server alone. */
export const open: Answers['open'] = Object.keys(lms)
