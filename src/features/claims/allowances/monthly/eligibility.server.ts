/*
 * Asks what may still be claimed in a month, as rows of claim sub-types with their balance.
 * `aboutMonth` puts the month and its figures into the service's field names, writing 9 March 2026
 * as 03/09/2026, and `getEligibility` posts a question to the key its caller names, so it is not
 * tied to one kind of claim.
 */
import { writeDay } from '#base/days'
import { type Read, record, rowsWith, text, yes } from '#server/read'
import { needed } from '#server/reason'
import { microService } from '#server/servers'
import { amount } from '#ui/money'
import { isByLitres, type MonthFigures } from './month'
import type { BillMonth } from './setUp.server'

const entitlement = record({
  ClaimSubTypeID: text,
  ClaimSubCode: text,
  ClaimSubDesc: text,
  IsView: yes,
  /** In litres for a conveyance that goes by them. */
  BalanceEligibility: amount,
})
export type Entitlement = Read<typeof entitlement>

/** The month as the lookup and the save name it. */
export const aboutMonth = (claimTypeId: string, month: BillMonth, figures: MonthFigures) => ({
  claimTypeId: Number(claimTypeId),
  date: writeDay(month.Date, 'MM/DD/YYYY'),
  empgrp: month.EmployeeGroup,
  empsgrp: month.EmployeeSubGroup,
  leaveCount: figures.leaveCount,
  isVehicleTypeId: !isByLitres(figures),
  IsSuspensionTrue: !!figures.suspension,
})

export const getEligibility = (key: string, question: object) =>
  microService.post(key, question, rowsWith('ClaimSubTypeID', entitlement), needed)
