/*
 * Reads the company's tweets from the server, a page at a time. The moment goes along with each
 * request, its time unpadded, so five past nine is sent as 9:5:0.
 */
import { getDateTime } from '#base/dates'
import { user } from '#base/user'
import { list, type Read, record, text } from '#server/read'
import { day } from '#server/readDates'
import { coreService, quiet } from '#server/servers'

const tweet = record({
  AuthorName: text,
  /** Without the "@". */
  AuthorHandle: text,
  AuthorImage: text,
  TweetText: text,
  CreatedDate: day('DD/MM/YYYY'),
  ImageUrl: text,
  videoLink: text,
})
export type Tweet = Read<typeof tweet>

/**
 * The page's list uses this size too, so both agree on what a full page is.
 */
export const tweetPageSize = 10

/** A page, counted from 1, of the company's tweets as they stood at a moment. */
export const tweets = (PageIndex: number, moment: Date) =>
  coreService.post(
    'tweets',
    {
      PageIndex,
      PageSize: String(tweetPageSize),
      Date: `${getDateTime(moment, { date: true }).date} ${moment.getHours()}:${moment.getMinutes()}:${moment.getSeconds()}`,
      CompanyCode: user?.company_name ?? '',
    },
    record({ Table1: list(tweet) }),
    quiet,
  )
