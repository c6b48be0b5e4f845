/*
 * Answers which claim categories a person has and when they punched in and out on a day, the
 * latter under two names with one handler.
 */
import { day } from '#server/readDates'
import { type Answers, type Asking, refuse } from '#suite/suite'
import { attendanceOn } from '#suite/time/attendance'
import { categoriesOf } from './catalogue'

/** A day without a punch has no row, and one that is still running no `OutTime`. */
function punchDetails({ company, person, body }: Asking) {
  const date = day('YYYY-MM-DD')(body.DateForInOut) ?? refuse('This is no date.')
  const { inTime, outTime } = attendanceOn(company, person, date).record
  // Cuts hours and minutes out of a timestamp: "2024-05-06T09:12:00" gives "09:12". A missing time
  // stays null, which is how a running day shows.
  const clock = (time: string | null) => time?.slice(11, 16) ?? null
  return { Message: 'Success', Table1: inTime ? [{ InTime: clock(inTime), OutTime: clock(outTime) }] : [] }
}

export const core: Answers['core'] = {
  CDConsolidateClaimHomePage_OLD: ({ person }) => ({
    Table1: categoriesOf(person).map(CategoryId => ({ CategoryId, CategoryDesc: null })),
  }),
  getPunchDetailsForDate: punchDetails,
  CDViewPunchDetailsForDate: punchDetails,
}
