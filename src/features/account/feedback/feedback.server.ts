import { formWith } from '#server/formWith'
import { first, list, map, named, number, type Read, record, reply, text } from '#server/read'
import { moment } from '#server/readDates'
import { addsTo, harmless, microService, orNone } from '#server/servers'

/** An earlier entry; the server leaves out what it does not know. */
const feedbackLog = record({
  /** "Feedback" or "Issue" */
  flag: text,
  /** As it came, for what is no date. */
  issueDate: text,
  time: named('issueDate', moment('DD/MM/YYYY')),
  userRating: number,
  modulename: text,
  applicationVersion: text,
  osVersion: text,
  mobileModel: text,
  emailId: text,
  phoneNumber: text,
  comment: text,
})
export type FeedbackLog = Read<typeof feedbackLog>

export interface FeedbackRequest {
  flag: 'Feedback' | 'Issue'
  userRating: string
  emailId: string
  phoneNumber?: string
  /** DD/MM/YYYY */
  issueDate?: string
  /** HH:MM */
  issueTime?: string
  modulename?: string
  comment: string
  /** The names under which the files were uploaded. */
  attachments?: string[]
  applicationVersion?: string
  osVersion: string
  mobileModel: string
}

/** Gives the entry as it was kept. */
export const saveAppFeedback = (request: FeedbackRequest) =>
  microService.post(
    'saveAppFeedback',
    request,
    map(reply(first(feedbackLog)), ({ code, data }) => ({ isSaved: !!code, data })),
    {
      anyCode: true,
      timeout: 100_000,
      ...addsTo(getAppFeedbackLogs, { flag: request.flag, comment: request.comment }, data => ({
        isSaved: true,
        data,
      })),
    },
  )

export const getAppFeedbackLogs = () =>
  microService.get('getAppFeedbackLogs', undefined, list(feedbackLog), {
    ...orNone,
    timeout: 100_000,
  })

/** Gives the name under which the file is kept. */
export const uploadFeedbackFile = (file: File) =>
  microService.post('uploadFeedbackFile', formWith({ file }), text, { timeout: 100_000, ...harmless })
