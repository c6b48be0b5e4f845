/*
 * Reads what the scholarship pages need from the bank's service: the employee, the dependants, the
 * leave to apply and the calendar years. Each call pairs an endpoint with a reader that shapes its
 * reply, and the exported types are derived from those readers, so a change to a reader reaches
 * its users through the type checker.
 */
import { recordId } from '#features/bank/schemeReplies'
import { serviceOf } from '#features/bank/schemeService'
import { count, first, id, list, type Read, type Reader, record, reply, rowsWith, text } from '#server/read'
import { day } from '#server/readDates'
import { needed } from '#server/reason'
import type { Asked } from '#server/servers'
import { orNone, quiet } from '#server/servers'
import { amount } from '#ui/money'

export const scholarshipService = serviceOf('Failed')

const employee = record({
  employeeId: text,
  salary: amount,
  attributes: list(record({ attributeCode: text, attributeUnitDescription: text })),
  spouseDetail: record({ name: text }),
})
export type ScholarshipEmployee = Read<typeof employee>

export const getEmployeeInformation = () =>
  scholarshipService.get('employeeInformation', undefined, first(employee), orNone)

/**
 * `transactionId` is read as a number because the rules take one above 0 as a request and match a
 * child by comparing it with `Number(...)`.
 */
const dependants = rowsWith(
  'familyId',
  record({
    familyId: recordId,
    familyRelationId: text,
    name: text,
    relation: text,
    customField: list(record({ fieldKey: text, fieldValue: text })),
    transactions: record({ transactionId: count }),
  }),
)
export type ScholarshipDependant = Read<typeof dependants>[number]

export const getDependantData = (asked: Asked = quiet) =>
  scholarshipService.get('getDependentData', undefined, dependants, { ...asked, zeroIsNone: true })

/** Any data mean yes. */
export const anyData: Reader<boolean> = data => !!data && !/^(false|0)$/i.test(text(data))

/**
 * The reply's data pass through `anyData`: "false" and "0" mean no in any letter case, while a
 * word such as "Yes" means yes. The caller also takes the message from the reply, to explain a
 * refusal.
 */
export const canApplyForScholarship = () =>
  scholarshipService.get('canApplyForScholarship', undefined, reply(anyData), { ...quiet, anyCode: true })

const calendars = list(
  record({ id, description: text, fromDate: day('YYYY-MM-DD'), toDate: day('YYYY-MM-DD') }),
)
export type CalendarYear = Read<typeof calendars>[number]

export const getCalendarList = () => scholarshipService.get('calenderList', undefined, calendars, needed)
