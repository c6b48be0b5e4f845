/*
 * Answers the feedback requests from one list of logs for each employee code of a company. Saving
 * and reading share logsOf, so what saveAppFeedback stores is in the next getAppFeedbackLogs
 * reply, and whoever has no entry gets an empty list. An uploaded file is answered with its name
 * and leaves no trace in the logs.
 */
import type { FeedbackRequest, getAppFeedbackLogs } from '#features/account/feedback/feedback.server'
import { type Answers, kept } from '#suite/suite'
import type { SentFor } from '#suite/wanted'

type Log = SentFor<typeof getAppFeedbackLogs>[number]

const daysAgo = (now: number, days: number) => new Date(now - days * 86_400_000).toISOString()

/** What each employee has sent, the newest first. */
const logsOf = kept(
  company =>
    new Map<string, Log[]>([
      [
        'E1001',
        [
          {
            flag: 'Issue',
            issueDate: daysAgo(company.now(), 12),
            userRating: null,
            modulename: 'Payroll',
            applicationVersion: '1.0.0',
            osVersion: '14',
            mobileModel: 'Redmi Note 13',
            emailId: 'priya.nair@demo.example',
            phoneNumber: '9800001001',
            comment: 'The November payslip opens only at the second tap.',
          },
          {
            flag: 'Feedback',
            issueDate: daysAgo(company.now(), 64),
            userRating: 4,
            modulename: null,
            phoneNumber: null,
            applicationVersion: '1.0.0',
            osVersion: '14',
            mobileModel: 'Redmi Note 13',
            emailId: 'priya.nair@demo.example',
            comment: 'Punching in at the gate takes seconds now.',
          },
        ],
      ],
    ]),
)

export const microService: Answers['microService'] = {
  getAppFeedbackLogs: ({ company, person }) => logsOf(company).get(person.code) ?? [],
  saveAppFeedback({ company, person, body }) {
    // Attachments and issueTime are taken out so that the spread below does not carry them into
    // the log.
    const { attachments, issueTime, ...request } = body as FeedbackRequest
    // The order matters: the nulls stand in for what the request left out, and issueDate comes
    // last so that the company's clock decides it.
    const log: Log = {
      modulename: null,
      phoneNumber: null,
      applicationVersion: null,
      ...request,
      issueDate: new Date(company.now()).toISOString(),
    }
    const logs = logsOf(company)
    logs.set(person.code, [log, ...(logs.get(person.code) ?? [])])
    return [log]
  },
  uploadFeedbackFile: ({ body }) => (body.file as File).name,
}
