/*
 * Holds the requests of the trainer's pages and the readers that turn the replies into typed
 * values. Lists are fetched with `learningServerRequest`, while marks and photos are changed
 * through `learningChange`. The steps of a training share `takeStep`, and `idsOf` supplies the ids
 * that say which training is meant. The types are derived from the readers, so a field added to a
 * reader appears in its type as well.
 */
import { insist } from '#server/insist'
import {
  count,
  inside,
  list,
  map,
  number,
  optional,
  type Read,
  type Reader,
  record,
  rowsWith,
  shownText,
  text,
  unread,
} from '#server/read'
import { type Asked, addsTo, quiet } from '#server/servers'
import { learningServerRequest, sendPush } from '../learning.server'
import { learningChange } from '../learningChange'
import type { LearningPeriod } from '../periods'
import { unixTime } from '../readers'

/**
 * The numbers are the server's own, so they can't be renumbered here.
 */
export const trainingStatus = { notStarted: 0, started: 1, ended: 2 } as const

/** Whatever is neither 0 nor 1 has ended. */
const status: Reader<number> = value => ([0, 1].includes(count(value)) ? count(value) : trainingStatus.ended)

const training = record({
  facetofaceid: text,
  facetofacesession: text,
  facetofacesessiondates: text,
  user_id: text,
  training_status: status,
  name: shownText,
  course_name: shownText,
  venue: shownText,
  timestart: unixTime,
  journal_url: text,
})
export type Training = Read<typeof training>

/** What names a training in a request. */
export const idsOf = (training: Training) => ({
  facetofaceId: training.facetofaceid,
  facetofaceSession: training.facetofacesession,
  facetofaceSessionDates: training.facetofacesessiondates,
  user_id: training.user_id,
})

/** A reply's `result`. */
export const resultOf = <T, Wanted>(reader: Reader<T, Wanted>) => inside('result', reader)

export const fetchTrainerDashboardData = (type: LearningPeriod) =>
  learningServerRequest(
    'get_trainer_dashboard',
    { type },
    resultOf(rowsWith('facetofacesession', training)),
    quiet,
  )

const attendee = record({
  user_id: text,
  name: text,
  attendance: text,
  player_id: text,
  course_name: shownText,
})
export type Attendee = Read<typeof attendee>

export const fetchAttendeesData = (training: Training) =>
  learningServerRequest('get_training_attendees', idsOf(training), resultOf(rowsWith('user_id', attendee)))

/**
 * The trainee goes as `attendee_id`, because `user_id` is already taken by the training's own ids.
 */
export const markAttendence = (training: Training, { user_id }: Attendee, attendance: string) =>
  learningChange('mark_training_attendance', { ...idsOf(training), attendee_id: user_id, attendance }, unread)

/**
 * Gives undefined where the reply has no result. `asked` is spread last, so its settings win over
 * those of `quiet`.
 */
const takeStep = (step: string, training: Training, asked?: Asked) =>
  learningServerRequest(step, idsOf(training), resultOf(optional(text)), { ...quiet, ...asked })

/** Gives the id under which the training is ended; none where it isn't running. */
export const openTrainingJournal = (training: Training) => takeStep('open_training_journal', training)

/** A step that can be taken only once; the trainer's list tells whether it has brought the training there. */
export const once = (training_status: number, { facetofacesession, facetofacesessiondates }: Training) =>
  addsTo(() => fetchTrainerDashboardData('present'), {
    facetofacesession,
    facetofacesessiondates,
    training_status,
  })

/**
 * True only for a result that isn't empty: a reply that succeeds but carries none means that the
 * training was not started.
 */
export const startTraining = async (training: Training) =>
  !!(await takeStep('start_training', training, once(trainingStatus.started, training)))

/** Each person once. False where none of them has a phone that can be notified. */
export async function notifyAttendees(attendees: Attendee[], message: string) {
  // Ids `a`, `a` and an empty one leave just `a`, so a phone that is listed twice is notified
  // once.
  const phones = [...new Set(attendees.map(({ player_id }) => player_id))].filter(Boolean)
  if (phones.length)
    await insist(() => sendPush(phones, message), 'Unable to notify the trainees, please try again.')
  return phones.length > 0
}

/**
 * The path also serves to delete the photo, by its last two parts:
 * `/suite/files/stored/1_training.jpg` is sent as `/stored/1_training.jpg`.
 */
const picture = record({ id: text, image_path: text })
export type Picture = Read<typeof picture>

export const getImages = (training: Training) =>
  learningServerRequest(
    'get_training_images',
    idsOf(training),
    resultOf(rowsWith('image_path', picture)),
    quiet,
  )

/** `image` is a JPEG in base64. */
export const uploadImage = (training: Training, image: string) =>
  learningChange('upload_training_image', { ...idsOf(training), image }, unread)

/** The server knows a picture by its folder and its name. */
export const callDeleteApi = ({ id, image_path }: Picture) =>
  learningChange(
    'delete_training_image',
    { id, path: `/${image_path.split('/').slice(-2).join('/')}` },
    unread,
  )

const calendarEvent = record({ name: shownText, timestart: unixTime, venue: shownText })
/**
 * `timestart` is a definite number here, so an event can be put on a day without a check.
 */
export type CalendarEvent = Read<typeof calendarEvent> & { timestart: number }

/**
 * Events count only with status 1 and the expected message, whose case and full stops are ignored:
 * `Events available.` passes. Any other pair gives an empty list and no error.
 */
const calendar = map(
  record({ status: number, message: text, events: rowsWith('timestart', calendarEvent) }),
  ({ status, message, events }) =>
    status === 1 && message.toLowerCase().replaceAll('.', '') === 'events available' ? events : [],
)

export const fetchEvents = () => learningServerRequest('get_trainer_calenderdetails', {}, calendar, quiet)

const pastTraining = record({
  name: shownText,
  course_name: shownText,
  timestart: unixTime,
  signed_up: number,
  attended: number,
})
export type PastTraining = Read<typeof pastTraining>

/**
 * Sent with each request for the history, so code that works out whether a page was full has to
 * use the same number.
 */
export const trainingsPageSize = 20

/** Pages count from 1. */
export const getHistoricalData = (page: number) =>
  learningServerRequest(
    'get_historical_data',
    { page, perpage: trainingsPageSize },
    resultOf(list(pastTraining)),
    quiet,
  )
