/*
 * Gives interviewers their schedule and takes their feedback on the candidates. The interviews are
 * made once per company and then changed in place, so saved feedback shows in later answers. Each
 * request first narrows them to the asker's own, by ownInterviews for lists and by asked for a
 * single one. An interview stays open while feedback is just saved; an outcome closes it for good.
 */
import { addDays, addMonths, type Day, writeDay } from '#base/days'
import type { GivenFeedback, InterviewOutcome } from '#features/career/interviews/interviews.server'
import { todayOf } from '#suite/calendar'
import type { Company } from '#suite/company'
import { pageAt } from '#suite/sent'
import { type Answers, type Asking, kept, refuse } from '#suite/suite'
import { webPage } from '#suite/webPage'

interface Interview {
  id: number
  interviewer: string
  candidate: string
  position: string | null
  day: Day
  time: string
  /**
   * Missing until the interview is decided; the answers then say 'Scheduled'.
   */
  outcome?: InterviewOutcome
  /** By the questions' ids. */
  ratings: Record<string, number>
  /**
   * Null until feedback is saved for the first time.
   */
  remark: string | null
}

const questions = ['Knowledge of the job', 'Communication', 'Solving problems', 'Fit with the team']
const positions = ['Process Engineer', 'Quality Analyst', 'Shift Supervisor']

/**
 * The names are split at commas with any space after them, line breaks included.
 */
const ofToday =
  `Aarav Mehta, Bhavna Rao, Chetan Pawar, Diya Sen, Eshan Kohli, Fatima Syed, Gaurav Jain, Hema Prasad,
  Ishaan Roy, Jaya Nambiar, Kunal More, Leela Thomas`.split(/,\s+/)

/**
 * Has neither a position nor links to a call.
 */
const metInPerson = 'Chetan Pawar'
const recorded = 'Bhavna Rao'

function scheduleOf(company: Company) {
  const today = todayOf(company)
  // The tenth exists in every month, so a month back or ahead never runs into a shorter one.
  const tenth = `${today.slice(0, 7)}-10`
  // Half-hours from nine: index 0 is 09:00, index 3 is 10:30, and the twelfth candidate comes at
  // 14:30.
  const halfHours = (index: number) =>
    `${String(9 + Math.floor(index / 2)).padStart(2, '0')}:${index % 2 ? '30' : '00'}`
  return [
    { candidate: 'Mohit Arora', day: addMonths(tenth, -1), time: '11:00', outcome: 'Rejected' as const },
    ...ofToday.map((candidate, index) => ({ candidate, day: today, time: halfHours(index) })),
    { candidate: 'Nisha Dutta', day: addDays(today, 2), time: '10:00' },
    { candidate: 'Pranav Salvi', day: addMonths(tenth, 1), time: '15:00' },
  ]
}

/**
 * Both interviewers get the same plan as separate records, with ids from 100 for the first and
 * from 200 for the second. That keeps ids apart as long as a plan has no more than a hundred
 * entries. Today is the day on which the list was first made.
 */
const interviewsOf = kept((company): Interview[] =>
  ['M1001', 'H1001'].flatMap((interviewer, own) =>
    scheduleOf(company).map((planned, index) => ({
      ...planned,
      id: 100 * (own + 1) + index,
      interviewer,
      position: planned.candidate === metInPerson ? null : positions[index % positions.length]!,
      ratings: {},
      remark: null,
    })),
  ),
)

const ownInterviews = ({ company, person }: Asking) =>
  interviewsOf(company).filter(({ interviewer }) => interviewer === person.code)

/**
 * An id that belongs to another interviewer is refused like one that does not exist.
 */
const asked = (asking: Asking) =>
  ownInterviews(asking).find(({ id }) => id === Number(asking.body.InterviewId)) ??
  refuse('This interview is not yours.')

function rowOf({ id, interviewer, candidate, position, day, time, outcome }: Interview) {
  const call = (side: string) =>
    candidate === metInPerson ? null : `/suite/portal/interviewCall/${side}?room=${id}`
  return {
    InterviewId: id,
    CandidateName: candidate,
    CandidatePhoto: null,
    Position: position,
    Round: interviewer === 'H1001' ? 'HR' : 'Technical',
    InterviewDate: writeDay(day, 'DD/MM/YYYY'),
    InterviewTime: time,
    Status: outcome ?? 'Scheduled',
    GuestURL: call('guest'),
    HostURL: call('host'),
  }
}

const told = {
  Saved: 'Your feedback has been saved.',
  Selected: 'The candidate has been selected.',
  Rejected: 'The candidate has been rejected.',
  DNTU: 'The candidate is marked as not turned up.',
}

export const core: Answers['core'] = {
  getInterviewScheduleList(asking) {
    const { SelectedDate, SearchText, PageIndex, PageSize } = asking.body
    // The day is filtered with the month first, while the rows show the day first: 26 December
    // 2026 is asked for as 12/26/2026 and comes back as 26/12/2026. Without a day, all are
    // searched.
    const found = ownInterviews(asking)
      .filter(({ day }) => !SelectedDate || writeDay(day, 'MM/DD/YYYY') === SelectedDate)
      .filter(({ candidate }) => candidate.toLowerCase().includes(SearchText.trim().toLowerCase()))
    const page = pageAt(found, PageIndex, PageSize)
    return page.length ? { Table1: page.map(rowOf) } : refuse('No data found')
  },

  // FromDate must be the first of a month, as 2026-12-01; any other day matches nothing. Each
  // interview gives its own entry, even when several fall on one day.
  getAttendeance: asking => ({
    Table1: ownInterviews(asking)
      .filter(({ day }) => `${day.slice(0, 7)}-01` === asking.body.FromDate)
      .map(({ day, time }) => ({ CalDate: `${writeDay(day, 'DD/MM/YYYY')} ${time}:00` })),
  }),

  getInterviewFeedback(asking) {
    const { id, candidate, ratings, outcome, remark } = asked(asking)
    const recording = (Title: string, index: number) => ({
      Title,
      InterviewLink: `/suite/portal/interviewRecording?room=${id}&part=${index + 1}`,
    })
    // Question ids count from 1, and a question not yet rated gets null.
    return {
      Table1: questions.map((Question, index) => ({
        QuestionId: index + 1,
        Question,
        Rating: ratings[index + 1] ?? null,
      })),
      Table2: candidate === recorded ? ['Introduction', 'First round'].map(recording) : null,
      Table3: [{ Status: outcome ?? 'Scheduled', Remark: remark }],
    }
  },

  saveInterviewFeedback(asking) {
    // All checks come before the first change, so refused feedback leaves the interview as it was.
    const interview = asked(asking)
    const { Status, Ratings, Remark }: GivenFeedback = asking.body
    if (interview.outcome) refuse('This interview has been decided already.')
    // Ratings go from 1 to 5 and must belong to a known question.
    if (
      Ratings.some(({ QuestionId, Rating }) => !questions[Number(QuestionId) - 1] || Rating < 1 || Rating > 5)
    )
      refuse('A rating is not valid.')
    if (Status === 'Selected' && Ratings.length < questions.length) refuse('Every question needs a rating.')
    // Replaces the earlier ratings as a whole: a question left out this time loses its rating.
    interview.ratings = Object.fromEntries(Ratings.map(({ QuestionId, Rating }) => [QuestionId, Rating]))
    interview.remark = Remark
    // 'Saved' is no outcome, so the feedback can be changed until another status arrives.
    if (Status !== 'Saved') interview.outcome = Status
    return { Message: told[Status] }
  },
}

/** Plain pages in the place of the video service. */
export const portal: Answers['portal'] = {
  'interviewCall/*': () => webPage('Video interview', '<p>The call with the candidate would run here.</p>'),
  interviewRecording: () => webPage('Interview recording', '<p>The recording would play here.</p>'),
}

/**
 * These repeat the keys of the portal above, so a renamed page has to be renamed here too.
 */
export const open: Answers['open'] = ['interviewCall/*', 'interviewRecording']
