/*
 * Keeps the dated sessions of two face-to-face activities, with sample ones laid out around the
 * current time, and lets learners list them, sign up and see which still await their feedback.
 * `sessionsOf` builds the list for a company, and signing up writes into that session's
 * `attendees`, from which the free seats and the signed-up flag are worked out. Once feedback for
 * a session is stored, the session leaves the list of those to be rated.
 */
import { type Company, nameOf } from '#suite/company'
import { samples } from '#suite/files'
import { notify } from '#suite/home/notifications'
import { type Answers, kept, refuse } from '#suite/suite'
import { asMarkup, courses } from './catalogue'
import { forLearners, inSeconds, isTrainer } from './learner'
import { coursesOf, givenFeedback } from './store'

const hour = 3_600_000
const day = 24 * hour

export const started = 1
export const ended = 2

/** One date of a face-to-face activity: a session to its learners, a training to its trainer. */
export interface Session {
  id: number
  /** The activity's module. */
  cmid: number
  name: string
  venue: string | null
  start: number
  seats: number
  /**
   * Unless this is `ended`, the clock decides whether the session is over.
   */
  status?: typeof started | typeof ended
  /** Those signed up, by their codes, each with the trainer's mark. */
  attendees: Map<string, string | null>
  photos: { id: number; address: string }[]
  /** Previews too; one of them becomes `journal`. */
  uploads: string[]
  journal?: string
}

const [firstAid, fireDrill] = [1081, 1181]
const sampleJournal = 'Journal of cuts & burns.pdf'

const drawing = (colour: string) => () =>
  new Blob(
    [
      `<svg xmlns="http://www.w3.org/2000/svg" width="680" height="510"><rect width="680" height="510" fill="#dfe7ea"/>
      <rect x="150" y="60" width="380" height="200" rx="8" fill="#fff"/><path d="M325 110h30v35h35v30h-35v35h-30v-35h-35v-30h35z" fill="${colour}"/>
      <path d="M130 400v110M340 400v110M550 400v110" stroke="#456" stroke-width="130" stroke-linecap="round"/></svg>`,
    ],
    { type: 'image/svg+xml' },
  )

export const files: Answers['files'] = {
  ...samples(sampleJournal),
  'training/front.svg': drawing('#b3261e'),
  'training/back.svg': drawing('#11663b'),
}

const startText = ({ start, venue }: Session) => {
  const when = new Date(start).toLocaleString('en-IN', {
    weekday: 'long',
    day: 'numeric',
    month: 'long',
    hour: 'numeric',
    minute: '2-digit',
  })
  // Without a venue the text is just the date, with no stray comma.
  return [when, venue].filter(Boolean).join(', ')
}

export const sessionsOf = kept((company: Company): Session[] => {
  // Sessions with `inDays` 0 start on the current hour, so they have begun but, at three hours
  // long, aren't over yet; the others start at ten in the morning.
  const thisHour = new Date(company.now()).setMinutes(0, 0, 0)
  const morning = new Date(thisHour).setHours(10)
  const signedUp = (...codes: string[]) => new Map(codes.map(code => [code, null]))
  let id = 0
  // Ids follow the order of the calls, and `more` comes last so that it overrides the defaults.
  const session = (cmid: number, name: string, inDays: number, more: Partial<Session> = {}): Session => ({
    id: ++id,
    cmid,
    name,
    venue: 'Training room, Plant 2',
    start: inDays ? morning + inDays * day : thisHour,
    seats: 12,
    attendees: signedUp('E1002', 'E1003', 'E1006'),
    photos: [],
    uploads: [],
    ...more,
  })
  const given = (present: string[], absent: string): Partial<Session> => ({
    status: ended,
    attendees: new Map([...present.map(code => [code, 'Present'] as const), [absent, 'Absent']]),
    journal: `/suite/files/stored/${sampleJournal}`,
  })
  return [
    session(fireDrill, 'Fire drill: day shift', 0, { venue: 'Yard & gate 4, Plant 2' }),
    session(firstAid, 'First aid: cuts and burns', 0, {
      ...given(['E1004', 'E1005', 'E1009'], 'E1007'),
      photos: ['front', 'back'].map((name, index) => ({
        id: index + 1,
        address: `/suite/files/training/${name}.svg`,
      })),
    }),
    session(fireDrill, 'Fire drill: night shift', 3, { seats: 3 }),
    session(firstAid, 'First aid: reviving', 4),
    session(fireDrill, 'Fire drill: stores', 12, { venue: null, attendees: signedUp() }),
    session(fireDrill, 'Fire drill: dye house', -2),
    ...Array.from({ length: 44 }, (_, index) => {
      // Weekly batches going back in time, alternating between the activities: index 0 is first
      // aid, batch 44, 8 days ago; index 43 is fire drill, batch 1, 309 days ago.
      const [cmid, name] = index % 2 ? [fireDrill, 'Fire drill'] : [firstAid, 'First aid']
      // Drops none, one or two from the front, so between four and two people are present.
      const present = ['E1004', 'E1008', 'E1009', 'E1011'].slice(index % 3)
      return session(cmid, `${name}: batch ${44 - index}`, -8 - 7 * index, given(present, 'E1007'))
    }),
  ]
})

/**
 * The `!` holds while each session's module stands in some course: 1081 in course 101 and 1181 in
 * course 102.
 */
export const courseOfSession = ({ cmid }: Session) =>
  courses.find(({ modules }) => modules.some(module => module.cmid === cmid))!

const finishOf = ({ start }: Session) => start + 3 * hour

function listed(company: Company, code: string, sessions: Session[]) {
  // `toSorted` returns a copy, so the company's own list keeps its order.
  const facetoface = sessions
    .toSorted((one, other) => one.start - other.start)
    .map(session => ({
      id: String(session.id),
      name: session.name,
      timestart: String(inSeconds(session.start)),
      timefinish: String(inSeconds(finishOf(session))),
      venue: asMarkup(session.venue),
      trainer_name: nameOf(company.people.find(isTrainer)!),
      seats_left: session.seats - session.attendees.size,
      is_signedup: Number(session.attendees.has(code)),
    }))
  return { status: facetoface.length > 0, facetoface }
}

/**
 * `ended` counts at once, even before the three hours are up.
 */
const isOver = (company: Company, session: Session) =>
  session.status === ended || finishOf(session) < company.now()

const isRated = (company: Company, code: string, { id }: Session) =>
  givenFeedback(company).some(({ learner, sessionId }) => learner === code && sessionId === String(id))

export const lms = forLearners({
  // Despite its name, `facetoface_id` is compared with a course's id. Sessions that are over stay
  // listed for those signed up and vanish for others.
  get_course_facetoface_session: ({ company, person, body }) =>
    listed(
      company,
      person.code,
      sessionsOf(company).filter(
        session =>
          courseOfSession(session).id === Number(body.facetoface_id) &&
          (session.attendees.has(person.code) || !isOver(company, session)),
      ),
    ),

  facetoface_signup({ company, person, body }) {
    const session =
      sessionsOf(company).find(({ id }) => id === Number(body.session_id)) ??
      refuse('There is no such session.')
    // `includes` compares object identity, which works because both sides come from the same
    // `courses` array.
    if (!coursesOf(company, person).includes(courseOfSession(session)))
      refuse('You are not enrolled in this course.')
    if (session.attendees.has(person.code)) refuse('You are already signed up.')
    if (isOver(company, session)) refuse('This session is over.')
    // The night shift drill has 3 seats and 3 people signed up from the start, so it meets this
    // refusal.
    if (session.attendees.size >= session.seats) refuse('This session is full.')
    // null means that no mark has been given yet.
    session.attendees.set(person.code, null)
    // This `notify` comes from the home notifications, unlike the store's function of that name,
    // which also adds a notice for the learner.
    notify(person, `You are signed up: ${session.name}`, startText(session), company.now())
    return { status: true }
  },

  // The start is what counts here, so feedback is on offer while the session is still running.
  get_ilt_feedback_sessions: ({ company, person, body }) =>
    listed(
      company,
      person.code,
      sessionsOf(company).filter(
        session =>
          courseOfSession(session).id === Number(body.courseid) &&
          session.attendees.has(person.code) &&
          session.start <= company.now() &&
          !isRated(company, person.code, session),
      ),
    ),
})

export const open = Object.keys(lms)
