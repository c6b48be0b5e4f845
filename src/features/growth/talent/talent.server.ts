/*
 * Fetches what the talent card shows: its configuration, the contacts to search, ratings,
 * salaries, events, courses, performance cycles and competencies. Each request pairs a reader with
 * the options for its failures, and the exported types come from the readers. Most requests about
 * one person pass the code through `whose`, which leaves it out for the user's own card, so
 * callers can hand over any code without checking whose it is.
 */
import { isOwnCode } from '#base/identity'
import { onceALogin } from '#base/once'
import {
  count,
  first,
  inside,
  list,
  map,
  number,
  optional,
  type Read,
  record,
  rowsWith,
  text,
} from '#server/read'
import { day } from '#server/readDates'
import { microService, orNone } from '#server/servers'
import { amount } from '#ui/money'

/** The user's own card names nobody. */
const whose = (employeeCode: string) => (isOwnCode(employeeCode) ? {} : { employeeCode })

/**
 * The same for every card, so it is fetched once a login and not once a card.
 */
export const getTalentCardConfiguration = onceALogin(() =>
  microService.get('getTalentCardConfiguration', undefined, record({ selfRatingVisible: text }), orNone),
)

/**
 * Sent as `pageSize` and exported, so that code which pages through the contacts can count with
 * the same number.
 */
export const contactPageSize = 10

const contact = record({
  employeeCode: text,
  firstName: text,
  lastName: text,
  designation: text,
  employeePhoto: text,
})
export type TalentContact = Read<typeof contact>

/** Those whose cards the user may open. Pages count from 1. */
export const getTalentContacts = (searchTerm: string, pageIndex: number) =>
  microService.get(
    'getTalentContacts',
    { pageSize: contactPageSize, pageIndex, searchTerm },
    list(contact),
    orNone,
  )

const rating = record({ year: text, rating: number })
export type YearRating = Read<typeof rating>

/**
 * For the user's own code the query is empty; for a reportee "E1001" it is `{ employeeCode:
 * 'E1001' }`.
 */
export const getOverallAnalyticsHistory = (code: string) =>
  microService.get('getOverAllRatingHistory', whose(code), rowsWith('year', rating), {
    ...orNone,
    timeout: 20_000,
  })

const salary = record({ year: text, annualSalary: amount })
export type YearSalary = Read<typeof salary>

export const getAnnualSalaryData = (code: string) =>
  microService.get('getAnnualSalaryData', whose(code), rowsWith('year', salary), orNone)

/**
 * The date must come as YYYY-MM-DD to be read.
 */
const event = record({ eventName: text, effectiveDate: day('YYYY-MM-DD'), description: text })
export type EmployeeEvent = Read<typeof event>

export const getEmployeeEventHistory = (code: string) =>
  microService.get('getEmployeeEventHistory', whose(code), rowsWith('eventName', event), orNone)

const course = record({ coursefullname: text, totalmodule: count, completedmodule: count })
export type TalentCourse = Read<typeof course>

/**
 * In-progress and completed courses come as two lists and are read with the same fields.
 */
const courses = record({ inprogress: list(course), completed: list(course) })

/**
 * Here the code is sent for the user's own card too, without `whose`.
 */
export const getUserLearningDetails = (employeeCode: string) =>
  microService.get('getTalentLearningDetails', { employeeCode }, inside('courses', courses), {
    ...orNone,
    timeout: 30_000,
  })

/**
 * The template's id may be missing. A cycle may also have no frequencies, so code that picks the
 * first one must expect none.
 */
const cycle = record({
  assessmentYearId: text,
  assessmentYearName: text,
  apTemplateId: optional(text),
  frequencies: rowsWith('frequencyCodeId', record({ frequencyCodeId: text, frequencyCode: text })),
})
export type RatedCycle = Read<typeof cycle>

/** The cycles in which a person sets goals, or those in which they are evaluated. */
export const getEmployeeAssessmentYear = (code: string, IsEvaluation: boolean) =>
  microService.get(
    'getEmployeeAssessmentYear',
    { IsEvaluation, ...whose(code) },
    rowsWith('assessmentYearId', cycle),
    orNone,
  )

const competency = record({
  competencyName: text,
  competencyDescription: text,
  rating: number,
  ratingName: text,
  ratingCount: number,
})
export type TalentCompetency = Read<typeof competency>

/**
 * Names one set of competencies: a person, a cycle, and a frequency within that cycle.
 */
export interface CompetenciesOf {
  employeeCode: string
  assessmentYearId: string
  frequencyId: string
}

/**
 * Only the first record of the reply counts. If there is none the result is an empty list, so a
 * caller can tell "nothing found" from a failure, which rejects with the fallback text.
 */
export const getCompetencyList = ({ employeeCode, assessmentYearId, frequencyId }: CompetenciesOf) =>
  microService.get(
    'getEmployeeCompetency',
    { AssessmentYearId: assessmentYearId, FrequencyId: frequencyId, ...whose(employeeCode) },
    map(first(record({ competencies: list(competency) })), found => found?.competencies ?? []),
    { quiet: true, fallback: 'Oops something went wrong, please try again' },
  )
