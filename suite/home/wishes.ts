/*
 * Finds what colleagues celebrate on a day or in a month, lists who joined lately, and keeps the
 * greetings sent. No celebration is stored: wishes has eventsOf work them out for the year asked
 * for, then filters, sorts and cuts the page. sendWishEmail adds to the list in greetingsOf, which
 * isAlreadyWised searches.
 */
import type { getWishesData, WishEmail } from '#features/home/wishes/wishes.server'
import { firstDayOf, todayOf } from '#suite/calendar'
import { type Company, digitsOf, type Person } from '#suite/company'
import { sharedBy } from '#suite/profile/privacy'
import { type Answers, type Asking, kept } from '#suite/suite'
import type { SentFor } from '#suite/wanted'

/** Every greeting sent, with the code of who sent it, and when. */
export const greetingsOf = kept(() => [] as (WishEmail & { from: string; year: string })[])

/**
 * Holds from the day of joining until 15 days have passed. Somebody who joins later has a negative
 * number and is left out.
 */
const isNew = ({ joined }: Person, now: number) => {
  const days = (now - Date.parse(joined)) / 86_400_000
  return days >= 0 && days < 15
}

type Celebration = SentFor<typeof getWishesData>[number] & {
  EmployeeCode: string
  Type: string
  EventDate: string
}

/**
 * Kept as text, since greetings store and compare the year that way.
 */
const yearOf = (company: Company) => todayOf(company).slice(0, 4)

/**
 * None is later than 28, so the day exists in every month, February too. A person with the digits
 * 1003 gets 1003 % 7 = 2, the 21st.
 */
const weddingDays = [19, 20, 21, 22, 23, 24, 28]

/** Everybody but the trainee was married in the month in which the company was first looked at, so that it is a full one. */
const weddingOf = (company: Company, person: Person) =>
  person.code !== 'E1010' &&
  `${firstDayOf(company).slice(5, 7)}-${weddingDays[Number(digitsOf(person)) % weddingDays.length]}`

/** What a colleague celebrates in a year. */
function eventsOf(company: Company, person: Person, year: number, isBirthdayShown: boolean): Celebration[] {
  const about = {
    EmployeeCode: person.code,
    EmpName: `${person.firstName} ${person.lastName}`,
    Email: person.email || null,
    EmployeePhoto: person.photo || 'NA.jpg',
  }
  // Only the calendar years count: joined in 2020 and asked for 2023 gives 3. In the year of
  // joining it is 0, and no work anniversary is made.
  const years = year - Number(person.joined.slice(0, 4))
  const wedding = weddingOf(company, person)
  // Each kind adds a list of one or none, so a colleague has three events at most. The trainee's
  // wedding is false and adds nothing.
  return [
    ...(wedding ? [{ ...about, Type: 'Anniversary', EventDate: `${year}-${wedding}`, Years: null }] : []),
    ...(isBirthdayShown
      ? [{ ...about, Type: 'Birthday', EventDate: `${year}-${person.birthday}`, Years: null }]
      : []),
    ...(years > 0
      ? [
          {
            ...about,
            Type: 'Work Anniversary',
            EventDate: `${year}${person.joined.slice(4)}`,
            Years: years,
          },
        ]
      : []),
  ]
}

function wishes({ company, person, query }: Asking): Celebration[] {
  const [year, month, day] = query.Date!.split('-')
  // Dates are compared as text, so 2025-3-7 must become 2025-03-07 first.
  const wanted = `${year}-${month!.padStart(2, '0')}-${day!.padStart(2, '0')}`
  // Seven characters compare the year and month, ten the whole day.
  const length = query.FullMonthRecords === 'true' ? 7 : 10
  const size = Number(query.PageSize)
  // The cut comes after filtering and sorting, so the pages, counted from 1, run through the
  // matching events by date.
  const start = (Number(query.PageIndex) - 1) * size
  return company.people
    .filter(({ code }) => code !== person.code)
    .flatMap(colleague =>
      eventsOf(company, colleague, Number(year), sharedBy(company, colleague, person).birthday),
    )
    .filter(({ EventDate }) => EventDate.slice(0, length) === wanted.slice(0, length))
    .sort((one, other) => one.EventDate.localeCompare(other.EventDate))
    .slice(start, start + size)
}

export const microService: Answers['microService'] = {
  getWishesData: wishes,
  getWishesDataForAmbra: wishes,
  getNewJoinees: ({ suite, company, person }) => ({
    email: person.email,
    newJoinees: company.people
      .filter(colleague => colleague !== person && isNew(colleague, suite.now()))
      .map(({ code, firstName, lastName, email, photo, designation, department }) => ({
        employeeCode: code,
        empName: `${firstName} ${lastName}`,
        email,
        employeePhoto: photo || 'NA.jpg',
        designation,
        department,
      })),
  }),
  // The year is part of the match: a birthday greeted last year can be greeted again, and a
  // greeting of another type doesn't count.
  isAlreadyWised: ({ company, person, query }) => ({
    isWished: {
      isWished: greetingsOf(company).some(
        ({ from, year, receiverEmployeeCode, wishType }) =>
          from === person.code &&
          year === yearOf(company) &&
          receiverEmployeeCode === query.employeeCode &&
          wishType === query.wishType,
      ),
    },
    emailBody: [{ emailApplicable: true, editable: true }],
  }),
  sendWishEmail({ company, person, body }) {
    // The year is noted on sending, because isAlreadyWised has only this to tell one year's
    // greeting from the next.
    greetingsOf(company).push({ from: person.code, year: yearOf(company), ...body })
    return null
  },
}
