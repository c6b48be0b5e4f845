/*
 * Asks the micro-service for the homes of the signed-in employee in a given financial year;
 * callers choose the year, never the employee.
 */
import { getEmployeeCode } from '#base/identity'
import { list, type Read, record, text } from '#server/read'
import { day } from '#server/readDates'
import { microService, orNone } from '#server/servers'
import { amount } from '#ui/money'

/**
 * Residence is derived from this reader, so a change here changes the type too.
 */
const residence = record({
  accommodationType: text,
  address: text,
  fromDate: day('YYYY-MM-DD'),
  toDate: day('YYYY-MM-DD'),
  monthlyRent: amount,
})
export type Residence = Read<typeof residence>

/** Where the employee has lived in a financial year. */
export const getResidentialDetails = (financialYear: string) =>
  microService.get(
    'getResidentialDetails',
    { employeeCode: getEmployeeCode(), financialYear },
    list(residence),
    orNone,
  )
