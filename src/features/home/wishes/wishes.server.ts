import { type Day, writeDay } from '#base/days'
import { onceALogin } from '#base/once'
import { settings } from '#base/settings'
import {
  count,
  first,
  list,
  map,
  named,
  number,
  optional,
  type Read,
  record,
  text,
  whole,
  yes,
} from '#server/read'
import { day } from '#server/readDates'
import { microService, orNone } from '#server/servers'

const wish = record({
  EmpCode: named(['EmployeeCode', 'EmpCode'], text),
  EmpName: text,
  Email: text,
  EmployeePhoto: text,
  /** What is celebrated: "Birthday", "Work Anniversary", or an anniversary in the company's own words. */
  WishType: named(['Type', 'WishType'], text),
  EventDate: day('DD/MM/YYYY'),
  /** How many years an anniversary counts. */
  Years: count,
})
export type Wish = Read<typeof wish>

export const greetingsPageSize = 10

/** A page, counted from 1, of those who celebrate on a day, or in its month. The day is written 2024-3-5. */
export const getWishesData = onceALogin((day: Day, PageIndex: number, FullMonthRecords: boolean) =>
  microService.get(
    settings.isAmbraApp ? 'getWishesDataForAmbra' : 'getWishesData',
    { Date: writeDay(day, 'YYYY-M-D'), PageIndex, PageSize: greetingsPageSize, FullMonthRecords },
    list(wish),
    orNone,
  ),
)

const newJoinee = record({
  empCode: named(['employeeCode', 'empCode'], text),
  empName: text,
  email: text,
  employeePhoto: text,
  designation: text,
  department: text,
})

/** Those who have just joined, and the user's own address, from which greetings go out. */
export const getNewJoinees = onceALogin((day: Day) =>
  microService.get(
    'getNewJoinees',
    { Date: writeDay(day, 'YYYY-M-D') },
    record({ newJoinees: list(newJoinee), email: text }),
    orNone,
  ),
)

/** Whether the user has wished somebody already, and what the company lets a greeting hold. */
const wished = record({
  isWished: record({ isWished: yes }),
  emailBody: first(record({ emailApplicable: yes, editable: optional(yes) })),
})
export type Wished = Read<typeof wished>

export const isAlreadyWised = (employeeCode: string, wishType: string) =>
  microService.get('isAlreadyWised', { employeeCode, wishType }, wished, { quiet: true, timeout: 10_000 })

export interface WishEmail {
  receiverEmployeeCode: string
  toEmail: string
  senderEmail: string
  wishType: string
  subject: string
  emailBody: string
  emailHTMLBody: string
}

/** Any code but 0, or none, counts as sent. */
const sent = whole(
  map(record({ code: number, message: text }), ({ code, message }) => ({ isSaved: code !== 0, message })),
)

export const sendWishEmail = (email: WishEmail) =>
  microService.post('sendWishEmail', email, sent, { anyCode: true })
