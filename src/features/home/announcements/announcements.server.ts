/*
 * Fetches the company's announcements and turns each row into a title, a formatted description, a
 * date and a list of documents.
 */
import { list, map, type Read, record, text } from '#server/read'
import { day } from '#server/readDates'
import { microService, orNone } from '#server/servers'

/**
 * The date is read day first, so 05/03/2024 is 5 March.
 */
const row = record({
  notificationDetail: text,
  notificationDesc: text,
  startDate: day('DD/MM/YYYY'),
  relatedDocName: text,
  relatedDocName2: text,
  relatedDocName3: text,
})

/**
 * Three separate fields become one list without the empty ones: a first and a third name give two
 * documents.
 */
const announcement = map(row, read => ({
  title: read.notificationDetail,
  /** Formatted text. */
  description: read.notificationDesc,
  date: read.startDate,
  /** Names or addresses. */
  documents: [read.relatedDocName, read.relatedDocName2, read.relatedDocName3].filter(Boolean),
}))
export type Announcement = Read<typeof announcement>

export const getCompanyAnnounceMent = () =>
  microService.get('getCompanyAnnouncements', undefined, list(announcement), orNone)
