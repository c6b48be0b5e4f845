/*
 * Looks up the bank customer behind a CIF number, sending the employee's code along, and turns the
 * first row of the answer into labelled facts to show.
 */
import { getEmployeeCode } from '#base/identity'
import { first, type Read, record, text } from '#server/read'
import { microService } from '#server/servers'
import { facts } from '#ui/facts'

/** The bank's customer behind a number. */
const customer = record({ customerName: text, branch: text, accountStatus: text })
export type Customer = Read<typeof customer>

export const verifyCIFNumber = (cifNumber: string) =>
  microService.post('verifyCIFNumber', { employeeCode: getEmployeeCode(), cifNumber }, first(customer))

export const customerFacts = ({ customerName, branch, accountStatus }: Customer) =>
  facts({ Customer: customerName, Branch: branch, Account: accountStatus })
