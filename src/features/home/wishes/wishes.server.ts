import { microService } from '#server/servers'
import { onceALogin } from '#session/once'
import { settings } from '#session/settings'

export interface Wish {
  EmpCode: string
  EmpName: string
  Email: string
  EmployeePhoto: string
  /** What is celebrated. */
  WishType: 'Birthday' | 'Work Anniversary' | 'Anniversary'
  /** YYYY-MM-DD */
  EventDate: string
  /** How many years an anniversary counts. */
  Years: number
}

export interface NewJoinee {
  empCode: string
  empName: string
  email: string
  employeePhoto: string
  designation: string
  department: string
}

export const greetingsPageSize = 10

/** A page, counted from 1, of those who celebrate on a day, or in its month. The day is written 2024-3-5. */
export const getWishesData = onceALogin(
  async (Date: string, PageIndex: number, FullMonthRecords: boolean) =>
    (
      await microService.get<Wish[] | null>(
        settings.isAmbraApp ? 'getWishesDataForAmbra' : 'getWishesData',
        { Date, PageIndex, PageSize: greetingsPageSize, FullMonthRecords },
        { quiet: true },
      )
    ).data ?? [],
)

/** Those who have just joined, and the user's own address, from which greetings go out. */
export const getNewJoinees = onceALogin(
  async (Date: string) =>
    (
      await microService.get<{ newJoinees?: NewJoinee[]; email?: string } | null>(
        'getNewJoinees',
        { Date },
        { quiet: true },
      )
    ).data ?? {},
)

/** Whether the user has wished somebody already, and what the company lets a greeting hold. */
export interface Wished {
  isWished?: { isWished: boolean }
  emailBody?: { emailApplicable: boolean; editable: boolean }[]
}

export const isAlreadyWised = (employeeCode: string, wishType: string) =>
  microService.get<Wished>(
    'isAlreadyWised',
    { employeeCode, wishType },
    { quiet: true, anyCode: true, timeout: 10_000 },
  )

export interface WishEmail {
  receiverEmployeeCode: string
  toEmail: string
  senderEmail: string
  wishType: string
  subject: string
  emailBody: string
  emailHTMLBody: string
}

/** Code 0: not sent. */
export const sendWishEmail = (wish: WishEmail) => microService.post('sendWishEmail', wish, { anyCode: true })
