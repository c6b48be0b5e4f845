/*
 * Supplies a company's announcements and the documents that belong to them. announcementsOf builds
 * the rows, from the holidays to come and a few fixed notices dated back from today. The handler
 * then holds back rows whose start day hasn't come, sorts the rest and fills in missing fields.
 * Rows use two spellings of their keys, so start dates must be read through dayOf, which knows
 * both.
 */
import { addDays, writeDay } from '#base/days'
import type { getCompanyAnnounceMent } from '#features/home/announcements/announcements.server'
import type { Holiday } from '#features/time/holidays/holidays.server'
import { holidaysOf, todayOf } from '#suite/calendar'
import { pdf } from '#suite/pdf'
import { inPart, slashed } from '#suite/sent'
import { type Answers, kept } from '#suite/suite'
import type { SentFor } from '#suite/wanted'

/** Some rows come in the older spelling. */
type Row = Partial<
  SentFor<typeof getCompanyAnnounceMent>[number] &
    Record<'NotificationDetail' | 'NOTIFICATIONDESC' | 'StartDate', string>
>

/**
 * Lies under a row in the newer spelling, so that fields it lacks are sent as null; the row's own
 * values win because they are spread last.
 */
const untold = {
  notificationDetail: null,
  notificationDesc: null,
  startDate: null,
  relatedDocName: null,
  relatedDocName2: null,
  relatedDocName3: null,
}

/** Empty where it has none: such a row stands at the top. */
const dayOf = ({ startDate, StartDate }: Row) =>
  String(startDate ?? StartDate ?? '')
    .split('/')
    .reverse()
    .join('-')

/** A holiday is announced a week ahead. */
const announcedHoliday = ({ holidayDate, holidayName }: Holiday): Row => ({
  notificationDetail: `${holidayName}: all plants closed`,
  notificationDesc: `<p>All plants and offices are closed on <b>${writeDay(holidayDate, 'D MMM')}</b>.</p><p>The second shift of the day before ends at 8:00 pm, so that everybody is home in time. Buses leave at 8:15 pm from gate 2.</p>`,
  startDate: slashed(addDays(holidayDate, -7)),
  relatedDocName: 'Holiday calendar.pdf',
})

/** The company's announcements, the newest first, with those of the holidays to come. */
export const announcementsOf = kept((company): Row[] => {
  const today = todayOf(company)
  // Writes dates in the slashed form, day first, that dayOf turns round again: '05/03/2024'
  // becomes '2024-03-05'.
  const ago = (days: number) => slashed(addDays(today, -days))
  const year = Number(today.slice(0, 4))
  // Takes in next year as well, so that a holiday in early January can be announced in December.
  // Holidays months away are in the list too; the handler's date check keeps each back until its
  // start day, 7 days before. Optional holidays are left out.
  return [
    ...[year, year + 1]
      .flatMap(holidaysOf)
      .filter(({ holidayDate, isOptional }) => holidayDate > today && !isOptional)
      .map(announcedHoliday)
      .reverse(),
    {
      notificationDetail: 'Send your tax proofs in time',
      notificationDesc: `<p>Proofs that come after ${writeDay(addDays(today, 14), 'D MMM')} count only in your own tax return. You need:</p><ul><li>rent receipts for the whole year</li><li>premium receipts of insurances</li><li>the certificate of your home loan</li></ul>`,
      startDate: ago(1),
      relatedDocName: 'Tax proofs - checklist.pdf',
      relatedDocName2: 'Circular #12 - Form 12BB.pdf',
    },
    {
      NotificationDetail: 'Free health check on Saturday',
      NOTIFICATIONDESC:
        '<p>The plant 2 clinic checks blood pressure, sugar and eyesight from 10:00 am to 1:00 pm. Family members are welcome. Nobody needs an appointment.</p>',
      StartDate: ago(3),
    },
    {
      notificationDetail: 'Canteen: new menu from Monday',
      notificationDesc:
        '<p>There is a millet dish on every day of the week, and fresh fruit after lunch.</p>',
      startDate: ago(8),
      relatedDocName: null,
    },
  ]
})

/**
 * An empty day passes the date check, as '' sorts before any date, and the '9' in its place then
 * sorts above years that begin with 2, which puts the row on top. Since filter makes a new list,
 * sort doesn't disturb the order of announcementsOf. Rows in the older spelling skip the null
 * fields of untold.
 */
export const microService: Answers['microService'] = {
  getCompanyAnnouncements: ({ company }) =>
    announcementsOf(company)
      .filter(row => dayOf(row) <= todayOf(company))
      .sort((one, other) => (dayOf(other) || '9').localeCompare(dayOf(one) || '9'))
      .map(row => (row.NotificationDetail ? inPart(row) : { ...untold, ...row })),
}

/**
 * The keys must match the document names in the rows to the letter, spaces and # included, or an
 * announcement would name a document that isn't here.
 */
export const files: Answers['files'] = {
  'Holiday calendar.pdf': ({ company }) => pdf('Holiday calendar', [company.name]),
  'Tax proofs - checklist.pdf': ({ company }) => pdf('Tax proofs: checklist', [company.name]),
  'Circular #12 - Form 12BB.pdf': ({ company }) => pdf('Form 12BB', [company.name]),
}
