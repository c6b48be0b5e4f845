import { microService } from '#server/servers'
import { onceALogin } from '#session/once'

/** Servers spell some fields in one of two ways. */
interface Row {
  notificationDetail?: string
  NotificationDetail?: string
  notificationDesc?: string
  NOTIFICATIONDESC?: string
  startDate?: string
  StartDate?: string
  relatedDocName?: string
  relatedDocName2?: string
  relatedDocName3?: string
}

export type AnnouncementRow = Row

export interface Announcement {
  title: string
  /** Formatted text. */
  description: string
  date: string
  /** Names or addresses. */
  documents: string[]
}

export const getCompanyAnnounceMent = onceALogin(async () => {
  const { data } = await microService.get<Row[] | null>('getCompanyAnnouncements', undefined, { quiet: true })
  return (data ?? []).map(
    (row): Announcement => ({
      title: row.notificationDetail ?? row.NotificationDetail ?? '',
      description: row.notificationDesc ?? row.NOTIFICATIONDESC ?? '',
      date: row.startDate ?? row.StartDate ?? '',
      documents: [row.relatedDocName, row.relatedDocName2, row.relatedDocName3].filter(
        name => !!name,
      ) as string[],
    }),
  )
})
