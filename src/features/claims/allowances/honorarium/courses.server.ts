import { getEmployeeCode } from '#base/identity'
import { list, map, named, optional, type Read, record, rowsWith, text, yes } from '#server/read'
import { day } from '#server/readDates'
import { needed } from '#server/reason'
import { microService, orNone } from '#server/servers'
import { amount } from '#ui/money'
import { courseTypes } from './courseTypes'

const asked = { ...orNone, timeout: 30_000 }
const wanted = { ...needed, timeout: 30_000 }
const date = day('DD/MM/YYYY')

const course = record({
  CourseId: text,
  CourseName: text,
  Type: text,
  HonorariumAmount: amount,
  /** The most that is paid of its fee. */
  MaxAmount: amount,
  GSTAmount: amount,
  /** 0 where it needs no bond; missing where that isn't known. */
  BondAmount: amount,
  REMARKS: text,
  CONDUCTED_BY: text,
  APPROVING_AUTH: text,
  IsApplicable: optional(yes),
  AlertMsg: text,
  Passing_date: day('YYYY-MM-DD'),
  YearId: text,
})
export type HonorariumCourse = Read<typeof course>

const courses = rowsWith('CourseId', course)

export const getCoursesToRequest = (Type: string) =>
  microService.get('bindCourseMaster', { Type, IsRequest: true }, courses, wanted)

/** The courses of every type that the employee has been granted. */
export const getCoursesToClaim = async () =>
  (
    await Promise.all(
      courseTypes.map(({ code: Type }) => microService.get('bindCourseMaster', { Type }, courses, asked)),
    )
  ).flat()

/** A month or a year that a course can be requested for, in the server's own words. */
interface Period {
  value: string
  label: string
  STARTDATE: string
  ENDDATE: string
  dateofrenewal?: string
}

const month = record({
  value: named('MonthID', text),
  label: named('Month', text),
  STARTDATE: text,
  ENDDATE: text,
  dateofrenewal: text,
})

export const getbindMonthYearHonorarium = (ClaimTypeID: string, Type: string, CourseId: string) =>
  microService.get(
    'bindMonthYearHonorarium',
    { ClaimTypeID, Type, CourseId },
    rowsWith('value', month),
    wanted,
  )

const year = map(record({ Year: text }), ({ Year }) => ({
  value: Year,
  label: Year,
  STARTDATE: Year,
  ENDDATE: Year,
}))

export const bindYearHonorarium = (CourseId: string): Promise<Period[]> =>
  microService.get('bindYearHonorarium', { CourseId }, rowsWith('value', year), wanted)

const certification = record({
  CourseName: text,
  Institute: text,
  CompletionDate: date,
  CourseRenewalDate: date,
  MembershipRenewalDate: date,
})
export type Certification = Read<typeof certification>

/** An approver names the claimant. */
export const getHonorariumHistory = (employeeCode = getEmployeeCode()) =>
  microService.get('getHonorariumHistory', { employeeCode }, list(certification), asked)
