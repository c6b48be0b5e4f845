import type { Holiday } from '#features/time/holidays/holidays.server'
import type { Answers, Suite } from '#suite/suite'

const days = `
01-01 New Year
01-26 Republic Day
03-04 Holi
03-19 Gudi Padwa|optional
05-01 Maharashtra Day
08-15 Independence Day
09-14 Ganesh Chaturthi
10-02 Gandhi Jayanti
11-08 Diwali
11-09 Diwali, second day|optional
12-25 Christmas`

/** The company's holidays of a year; attendance reads them too. */
export const holidaysOf = (year: number | string): Holiday[] =>
  days
    .trim()
    .split('\n')
    .map(line => {
      const [name, optional] = line.slice(6).split('|')
      return { holidayDate: `${year}-${line.slice(0, 5)}`, holidayName: name!, isOptional: !!optional }
    })

const yearOf = (suite: Suite) => new Date(suite.now()).getUTCFullYear()

export const microService: Answers['microService'] = {
  get_leave_years: ({ suite }) => [-1, 0, 1].map(more => ({ displayYear: yearOf(suite) + more })),
  getHolidayList: ({ suite, query }) =>
    holidaysOf(query.year ?? yearOf(suite)).filter(day => query.attribute !== 'office' || !day.isOptional),
  getHolidayAttributes: () => [
    { value: 'plant', html: 'Plants', isOwn: true },
    { value: 'office', html: 'Head office', isOwn: false },
  ],
}
