import { getDateTime } from '#frame/dates'
import { coreService } from '#server/servers'
import { user } from '#session/user'

export interface Tweet {
  TweetId: string
  AuthorName: string
  /** Without the "@". */
  AuthorHandle: string
  AuthorImage?: string
  TweetText: string
  CreatedDate: string
  ImageUrl?: string
  videoLink?: string
}

export const tweetPageSize = 10

/** A page, counted from 1, of the company's tweets as they stood at a moment. */
export const tweets = (PageIndex: number, moment: Date) =>
  coreService.post<{ Table1?: Tweet[] }>(
    'tweets',
    {
      PageIndex,
      PageSize: String(tweetPageSize),
      Date: `${getDateTime(moment, { date: true }).date} ${moment.getHours()}:${moment.getMinutes()}:${moment.getSeconds()}`,
      CompanyCode: user?.company_name ?? '',
    },
    { quiet: true },
  )
