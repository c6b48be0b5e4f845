import { microService } from '#server/servers'

/** An earlier entry; the server leaves out what it does not know. */
export interface FeedbackLog {
  /** "Feedback" or "Issue" */
  flag?: string
  issueDate?: string
  userRating?: number | string
  modulename?: string
  applicationVersion?: string
  osVersion?: string
  mobileModel?: string
  emailId?: string
  phoneNumber?: string
  comment?: string
}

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
  microService.post<FeedbackLog[] | null>('saveAppFeedback', request, { anyCode: true, timeout: 100_000 })

export const getAppFeedbackLogs = () =>
  microService.get<FeedbackLog[]>('getAppFeedbackLogs', undefined, { quiet: true, timeout: 100_000 })

/** Gives the name under which the file is kept. */
export async function uploadFeedbackFile(file: File) {
  const form = new FormData()
  form.append('file', file)
  return (await microService.post<string>('uploadFeedbackFile', form, { timeout: 100_000 })).data
}
