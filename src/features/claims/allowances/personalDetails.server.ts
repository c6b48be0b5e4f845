/*
 * Reads an employee's attributes for the personal details card. Without an argument the signed-in
 * user's own code is used, looked up afresh at each call because it is a default parameter.
 */
import { getEmployeeCode } from '#base/identity'
import { first, type Read, record, text } from '#server/read'
import { microService, orNone } from '#server/servers'

const employee = record({
  PFIndexNo: text,
  EmployeeName: text,
  Designation: text,
  Company: text,
  Circle: text,
  PayrollArea: text,
  Cadre: text,
  Area: text,
  Job: text,
})
export type AllowanceEmployee = Read<typeof employee>

/** An approver names the claimant. */
export const getEmployeeAttributeAndSubAttribute = (employeeCode = getEmployeeCode()) =>
  microService.get('getEmployeeAttributeAndSubAttribute', { employeeCode }, first(employee), orNone)
