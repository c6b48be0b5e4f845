/*
 * Asks for the signed-in employee's furniture and reads the answer into typed records.
 */
import { getEmployeeCode } from '#base/identity'
import { list, type Read, record, rowsWith, text } from '#server/read'
import { day } from '#server/readDates'
import { microService, orNone } from '#server/servers'
import { amount } from '#ui/money'

/**
 * Purchase dates come with the day first: '05/03/2024' is 5 March. Documents are read as rows
 * keyed on docUrl.
 */
const furnitureRecord = record({
  itemName: text,
  assetNumber: text,
  purchaseDate: day('DD/MM/YYYY'),
  cost: amount,
  vendorName: text,
  documents: rowsWith('docUrl', record({ docName: text, docUrl: text })),
})
export type FurnitureRecord = Read<typeof furnitureRecord>

export const getFunitureDetails = () =>
  microService.get('getFurnitureDetails', { employeeCode: getEmployeeCode() }, list(furnitureRecord), orNone)
