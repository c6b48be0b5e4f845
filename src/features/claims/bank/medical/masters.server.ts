import { type Day, writeDay } from '#base/days'
import { named, type Read, record, rowsWith, text } from '#server/read'
import { day } from '#server/readDates'
import { needed } from '#server/reason'
import { microService } from '#server/servers'
import { amount } from '#ui/money'
import type { TypeAndSubType } from '../../core/request'

const asNumbers = ({ ClaimSubTypeID, ClaimTypeID }: TypeAndSubType) => ({
  ClaimSubTypeID: Number(ClaimSubTypeID),
  ClaimTypeID: Number(ClaimTypeID),
})

const illness = record({ Id: text, Name: text })

const circle = record({
  AwardStaffId: text,
  Name: text,
  /** What can still be claimed. */
  MaxAmount: amount,
  MinDate: day('MM/DD/YYYY'),
})
export type Circle = Read<typeof circle>

/** With the days of a treatment, the circles' amounts and earliest dates are those of that time. */
export const getNatureOfIllnessMaster = (question: TypeAndSubType, treated?: { from: Day; to: Day }) =>
  microService.post(
    'getBindNatureOfIllnessMaster',
    {
      ...asNumbers(question),
      ...(treated && {
        startDate: writeDay(treated.from, 'DD/MM/YYYY'),
        endDate: writeDay(treated.to, 'DD/MM/YYYY'),
      }),
    },
    record({
      illnesses: named('table1', rowsWith('Id', illness)),
      circles: named('table2', rowsWith('AwardStaffId', circle)),
    }),
    needed,
  )

const expense = record({
  expensesId: text,
  expenses: text,
  medCode: text,
  /** What can still be claimed. */
  maxAmountA: amount,
})
export type Expense = Read<typeof expense>

/** What a bill of the sub-type may be for. */
export const getMedicalExpenses = (question: TypeAndSubType) =>
  microService.get('getMedicalExpenses', asNumbers(question), rowsWith('expensesId', expense), needed)

const patient = record({ familyId: text, name: text, relationship: text, age: text })
export type Patient = Read<typeof patient>

/** The employee and the dependants, whose treatment may be claimed. */
export const getFamilyDetails = () =>
  microService.get('getMedicalFamilyDetails', undefined, rowsWith('familyId', patient), needed)
