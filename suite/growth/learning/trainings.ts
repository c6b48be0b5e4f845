/*
 * Answers the requests with which a trainer runs training sessions, from the dashboard through
 * attendance and photos to the closing journal. Handlers for one session find it by its id, by a
 * photo in it or by its run id, and change that shared object in place, so later calls see the new
 * state. The status fixes the order of calls: a session is started once on its own day, marks and
 * uploads need it running, and ending it needs a journal uploaded before.
 */
import { dayOf } from '#base/days'
import { todayOf } from '#suite/calendar'
import { type Company, nameOf, personOf } from '#suite/company'
import { addressOf, keepFile } from '#suite/files'
import { type Answer, type Answers, type Asking, kept, refuse } from '#suite/suite'
import { asMarkup } from './catalogue'
import { forLearners, inSeconds, isTrainer, personOfUserId, userIdOf } from './learner'
import { courseOfSession, ended, type Session, sessionsOf, started } from './sessions'
import { complete, givenFeedback, playerIdOf } from './store'

/**
 * Wraps each answer in a role check and hands the wrapped table to `forLearners`. The check runs
 * per request, before the handler reads the body or touches a session.
 */
const forTrainers = (answers: NonNullable<Answers['lms']>) =>
  forLearners(
    Object.fromEntries(
      Object.entries<Answer>(answers).map(([key, answer]) => [
        key,
        (asking: Asking) =>
          isTrainer(asking.person) ? answer(asking) : refuse('This is for trainers only.'),
      ]),
    ),
  )

/**
 * The count is raised before use, so a company's first upload gets id 101. It runs across
 * sessions, because a photo to be deleted is looked up by id without naming its session.
 */
const counter = kept(() => ({ photos: 100 }))

/**
 * The id is converted before the strict comparison, so '7' finds session 7. A missing id becomes
 * NaN, which equals nothing, and is refused.
 */
const asked = ({ company, body }: Asking) =>
  sessionsOf(company).find(({ id }) => id === Number(body.facetofaceSession)) ??
  refuse('There is no such training.')

/**
 * Returns the session itself so that it can wrap a lookup. Sessions not yet started and those
 * already ended are both refused.
 */
const running = (session: Session) =>
  session.status === started ? session : refuse('This training is not running.')

/** The id of a training's run. */
const runOf = ({ id }: Session) => 9000 + id

/**
 * Compares whole days, not moments: a session that began this morning stays 'present' until the
 * day changes.
 */
function periodOf(company: Company, { start }: Session) {
  const [day, today] = [dayOf(start), todayOf(company)]
  return day === today ? 'present' : day < today ? 'past' : 'future'
}

const described = (session: Session) => ({
  name: session.name,
  course_name: courseOfSession(session).fullname,
  venue: asMarkup(session.venue),
  timestart: inSeconds(session.start),
})

/**
 * `toSorted` makes a new array, so the company's own list keeps its order.
 */
const byStart = (company: Company) => sessionsOf(company).toSorted((one, other) => one.start - other.start)

/** Older ones stand only in the history. */
const recentPast = 30 * 86_400_000

export const lms = forTrainers({
  get_trainer_dashboard({ company, person, body }) {
    // The 30-day limit affects only past sessions. A type other than the three words of `periodOf`
    // matches nothing and gives an empty list.
    const sessions = byStart(company).filter(
      session => periodOf(company, session) === body.type && session.start > company.now() - recentPast,
    )
    return {
      status: true,
      result: (body.type === 'past' ? sessions.reverse() : sessions).map(session => ({
        ...described(session),
        facetofaceid: session.cmid,
        facetofacesession: String(session.id),
        facetofacesessiondates: String(500 + session.id),
        user_id: userIdOf(person),
        training_status: session.status ? String(session.status) : null,
        journal_url: session.journal ?? null,
      })),
    }
  },

  get_trainer_calenderdetails: ({ company }) => ({
    status: 1,
    message: 'Events available.',
    events: byStart(company).map(described),
  }),

  get_historical_data({ company, body }) {
    const given = byStart(company)
      .filter(({ status }) => status === ended)
      .reverse()
    // Pages count from 1: page 2 with 10 per page takes the indexes 10 to 19. A page beyond the
    // end is empty.
    const first = (Number(body.page) - 1) * Number(body.perpage)
    return {
      status: true,
      result: given.slice(first, first + Number(body.perpage)).map(session => ({
        ...described(session),
        signed_up: session.attendees.size,
        attended: [...session.attendees.values()].filter(mark => mark === 'Present').length,
      })),
    }
  },

  get_training_attendees(asking) {
    const { company } = asking
    const session = asked(asking)
    return {
      status: true,
      result: [...session.attendees].map(([code, attendance]) => {
        const person = personOf(company, code)
        return {
          user_id: Number(userIdOf(person)),
          name: nameOf(person),
          attendance,
          player_id: playerIdOf(company, person),
          course_name: courseOfSession(session).fullname,
        }
      }),
    }
  },

  // Answers with the run id, which `end_training` expects back as `training_id`: session 4 gives
  // 9004.
  start_training(asking) {
    const session = asked(asking)
    if (session.status) refuse("Can't start this training again.")
    if (periodOf(asking.company, session) !== 'present') refuse('This ILT session is not active.')
    session.status = started
    return { result: runOf(session) }
  },

  mark_training_attendance(asking) {
    const { company, body } = asking
    const { attendees, cmid } = running(asked(asking))
    const person = personOfUserId(company, body.attendee_id)
    if (!person || !attendees.has(person.code)) return refuse('This person has not signed up.')
    // The key is already in the map, so a new mark replaces the old one and the attendee keeps
    // their place in the list.
    attendees.set(person.code, body.attendance)
    // Only this exact word completes the module; the history counts the same word as attended.
    if (body.attendance === 'Present') complete(company, person, cmid)
    return { status: true }
  },

  get_training_images: asking => ({
    status: true,
    result: asked(asking).photos.map(({ id, address }) => ({ id: String(id), image_path: address })),
  }),

  upload_training_image(asking) {
    const { suite, company, body } = asking
    // Checked before the file is kept, so a refused upload stores nothing.
    const { photos } = running(asked(asking))
    // `atob` gives one character per byte, so each code fits the range 0 to 255 of the array.
    const bytes = Uint8Array.from(atob(body.image), char => char.charCodeAt(0))
    const name = keepFile(suite, new File([bytes], 'training.jpg', { type: 'image/jpeg' }))
    photos.push({ id: ++counter(company).photos, address: addressOf(name) })
    return { status: true }
  },

  delete_training_image({ company, body }) {
    // The request names no session, so the photo leads to it; the id and the end of the address
    // must both match.
    const isIt = ({ id, address }: Session['photos'][number]) =>
      id === Number(body.id) && address.endsWith(body.path)
    const session = running(
      sessionsOf(company).find(({ photos }) => photos.some(isIt)) ?? refuse('There is no such photo.'),
    )
    session.photos = session.photos.filter(photo => !isIt(photo))
    return { status: true }
  },

  get_average_feedback(asking) {
    const { id } = asked(asking)
    const ratings = givenFeedback(asking.company)
      .filter(({ sessionId }) => sessionId === String(id))
      .flatMap(({ answers }) => answers.filter(({ kind }) => kind === 'rating'))
    // The questions are taken from the ratings themselves, so each has at least one and neither
    // the `reduce` without a start value nor the division meets an empty list. Ratings 4, 5 and 4
    // give '4.3' from 3 responses.
    const result = [...new Set(ratings.map(({ question }) => question))].map(question => {
      const stars = ratings.filter(rating => rating.question === question).map(({ value }) => Number(value))
      const average = stars.reduce((sum, one) => sum + one) / stars.length
      return { question, average: average.toFixed(1), responses: stars.length }
    })
    return { status: Number(result.length > 0), result }
  },

  open_training_journal: asking => ({ result: runOf(running(asked(asking))) }),

  upload_training_journal(asking) {
    const { uploads } = running(asked(asking))
    const url = addressOf(keepFile(asking.suite, asking.body.file))
    // `push` returns the new length, so the first journal has id 1 and `end_training` subtracts 1
    // to find it. Uploads must only be appended for these ids to hold.
    return { status: true, result: { journal_id: uploads.push(url), url } }
  },

  end_training({ company, body }) {
    const session = running(
      sessionsOf(company).find(one => runOf(one) === Number(body.training_id)) ??
        refuse('There is no such training.'),
    )
    const journal = session.uploads[Number(body.journal_id) - 1]
    if (!journal?.endsWith(`/${body.filename}`)) refuse('There is no such journal.')
    // Both are set together, after the run id, journal id and file name have matched.
    Object.assign(session, { status: ended, journal })
    return { status: true }
  },
})

export const open = Object.keys(lms)
