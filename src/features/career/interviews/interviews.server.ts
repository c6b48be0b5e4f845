/*
 * Describes the server's calls for interviews and turns their raw tables into typed values. The
 * page reads the list and the days of a month, the form reads and saves the feedback. A single
 * reader for the outcome serves both the list rows and the summary, so the two can't drift apart.
 */
import { type Day, writeDay } from '#base/days'
import {
  count,
  first,
  type Id,
  id,
  list,
  map,
  named,
  newsOf,
  oneOf,
  type Read,
  record,
  rowsWith,
  text,
} from '#server/read'
import { day } from '#server/readDates'
import { coreService, own, quiet } from '#server/servers'
import { toldTime } from '#ui/dayName'

/** Missing while the interview is open. */
const outcome = named('Status', oneOf('Selected', 'Rejected', 'DNTU'))
/**
 * Without the missing case, the type names just the three decisions.
 */
export type InterviewOutcome = NonNullable<Read<typeof outcome>>

const interview = record({
  InterviewId: id,
  CandidateName: text,
  CandidatePhoto: text,
  Position: text,
  Round: text,
  InterviewDate: day('DD/MM/YYYY'),
  InterviewTime: map(text, toldTime),
  outcome,
  guestURL: text,
  hostURL: text,
})
export type Interview = Read<typeof interview>

/** The interviews of a day, or those of any day that a text fits. */
export interface Schedule {
  selectedDate?: Day
  searchText?: string
}

/**
 * Used for the request and for the page's own paging, which have to agree.
 */
export const interviewsPageSize = 10

/**
 * Drops rows that have neither a name nor an id.
 */
const schedule = map(record({ Table1: list(interview) }), ({ Table1 }) =>
  Table1.filter(({ CandidateName, InterviewId }) => CandidateName || InterviewId),
)

/**
 * The day goes out month first, although the rows bring theirs day first: 10 January 2027 is sent
 * as 01/10/2027 and read from 10/01/2027. Without a search the text is empty.
 */
export const getScheduleList = ({ selectedDate, searchText = '' }: Schedule, PageIndex: number) =>
  coreService.post(
    'getInterviewScheduleList',
    {
      SelectedDate: writeDay(selectedDate, 'MM/DD/YYYY'),
      SearchText: searchText,
      PageIndex,
      PageSize: interviewsPageSize,
    },
    schedule,
    quiet,
  )

/** The days of a month, YYYY-MM, that have interviews. The key's name is the server's. */
export const getInterviewDays = (month: string) =>
  coreService.post(
    'getAttendeance',
    { FromDate: `${month}-01` },
    map(record({ Table1: rowsWith('CalDate', record({ CalDate: day('DD/MM/YYYY') })) }), ({ Table1 }) =>
      Table1.map(({ CalDate }) => CalDate),
    ),
    quiet,
  )

/**
 * Gives the numbered tables names by what they hold. The summary shares the outcome reader, so it
 * too lacks an outcome while the interview is open.
 */
const feedback = record({
  /** A rating of 0 is none. */
  questions: named(
    'Table1',
    rowsWith('QuestionId', record({ QuestionId: id, Question: text, Rating: count })),
  ),
  recordings: named('Table2', rowsWith('InterviewLink', record({ Title: text, InterviewLink: text }))),
  summary: named('Table3', first(record({ outcome, Remark: text }))),
})
export type CandidateFeedback = Read<typeof feedback>

export const getInterviewFeedback = (InterviewId: Id) =>
  coreService.post('getInterviewFeedback', { InterviewId }, feedback, quiet)

export interface GivenFeedback {
  InterviewId: Id
  /** "Saved" leaves the interview open. */
  Status: InterviewOutcome | 'Saved'
  /**
   * Holds the rated questions; the form leaves out those without stars.
   */
  Ratings: { QuestionId: Id; Rating: number }[]
  Remark: string
}

/** Gives the server's message. */
export const saveInterviewFeedback = (given: GivenFeedback) =>
  coreService.post('saveInterviewFeedback', given, newsOf, own)
