import type { AnnouncementRow } from '#features/home/announcements/announcements.server'
import { pdf } from '#suite/pdf'
import { dayFirst, type Sent } from '#suite/sent'
import { type Answers, kept } from '#suite/suite'

/** Some rows come in the older spelling. */
type Row = Sent<AnnouncementRow & { NotificationDetail: string; NOTIFICATIONDESC: string; StartDate: string }>

/** The company's announcements, the newest first. */
export const announcementsOf = kept((company): Row[] => {
  const day = (ago: number) => dayFirst(company.now() - ago * 86_400_000)
  return [
    {
      notificationDetail: 'New Year’s Day: all plants closed',
      notificationDesc:
        '<p>All plants and offices are closed on <b>1 January</b>.</p><p>The second shift of 31 December ends at 8:00 pm, so that everybody is home in time. Buses leave at 8:15 pm from gate 2.</p>',
      startDate: day(0),
      relatedDocName: 'Holiday calendar.pdf',
    },
    {
      notificationDetail: 'Send your tax proofs by 15 January',
      notificationDesc:
        '<p>Proofs that come later count only in your own tax return. You need:</p><ul><li>rent receipts for the whole year</li><li>premium receipts of insurances</li><li>the certificate of your home loan</li></ul>',
      startDate: day(1),
      relatedDocName: 'Tax proofs - checklist.pdf',
      relatedDocName2: 'Form 12BB.pdf',
    },
    {
      NotificationDetail: 'Free health check on Saturday',
      NOTIFICATIONDESC:
        '<p>The plant 2 clinic checks blood pressure, sugar and eyesight from 10:00 am to 1:00 pm. Family members are welcome. Nobody needs an appointment.</p>',
      StartDate: day(3),
    },
    {
      notificationDetail: 'Canteen: new menu from Monday',
      notificationDesc:
        '<p>There is a millet dish on every day of the week, and fresh fruit after lunch.</p>',
      startDate: day(8),
      relatedDocName: null,
    },
  ]
})

export const microService: Answers['microService'] = {
  getCompanyAnnouncements: ({ company }) => announcementsOf(company),
}

export const files: Answers['files'] = {
  'Holiday calendar.pdf': ({ company }) => pdf('Holiday calendar', [company.name]),
  'Tax proofs - checklist.pdf': ({ company }) => pdf('Tax proofs: checklist', [company.name]),
  'Form 12BB.pdf': ({ company }) => pdf('Form 12BB', [company.name]),
}
