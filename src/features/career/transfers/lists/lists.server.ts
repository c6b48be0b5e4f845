/*
 * Turns a list's question, with its search text, page and units, into a query and reads one page
 * of rows. The key names the service method and TransType the kind of list, so one loader serves
 * all lists.
 */
import type { ChosenUnits } from '#features/career/positions/units/chosenUnits'
import { list, type Read, record, reply, text } from '#server/read'
import { day } from '#server/readDates'
import { microService, orNone } from '#server/servers'
import { transactionFields } from '../transactions/transactions.server'

export const transfersPageSize = 5

/** A transaction; in the lists that start one, only somebody with their position. */
const row = record({
  ...transactionFields,
  name: text,
  employeeCode: text,
  employeephoto: text,
  positionCode: text,
  positionDescription: text,
  transType: text,
  effectiveDate: day('MM/DD/YYYY'),
})
export type TransferOrderRow = Read<typeof row>

export interface TransferOrderListQuestion {
  TransType: string
  text: string
  page: number
  filter: ChosenUnits
}

/**
 * An attribute whose unit was cleared can remain as a key without a value; it is left out here.
 */
export const unitsOf = (filter: ChosenUnits) =>
  Object.entries(filter).flatMap(([typeId, unit]) => (unit ? { typeId, ...unit } : []))

/**
 * The two filters are parallel lists: types 3 and 5 with the values 12 and 40 give "3,5" and
 * "12,40". Both come from the same array, which keeps the order equal. The four extra keys are
 * added just when there is a search text.
 */
export function queryOf({ TransType, text: SearchText, page: PageIndex, filter }: TransferOrderListQuestion) {
  const chosen = unitsOf(filter)
  return {
    SearchText,
    PageIndex,
    PageSize: transfersPageSize,
    TransType,
    ...(SearchText && { StartDate: '', EndDate: '', TransferType: '', Status: '' }),
    AttributeFilter: chosen.map(({ typeId }) => typeId).join(','),
    AttributeUnitFilter: chosen.map(({ value }) => value).join(','),
  }
}

export const loadTransferTransactionBasedData = (key: string, question: TransferOrderListQuestion) =>
  microService.get(key, queryOf(question), reply(list(row)), orNone)

export type RowsPage = Awaited<ReturnType<typeof loadTransferTransactionBasedData>>
