import {
  first,
  type Id,
  list,
  map,
  number,
  optional,
  type Read,
  record,
  rowsWith,
  text,
  yes,
} from '#server/read'
import { microService, orNone } from '#server/servers'
import { amount, zero } from '#ui/money'
import { vehicle } from '../../bank/vehicle.server'

const leaveTravel = record({
  ClaimAmount: amount,
  ExemptAmount: amount,
  TaxableAmount: amount,
  LTASource: text,
  Persons: list(record({ name: text })),
})

const head = record({
  Month: text,
  vehicleDetail: first(vehicle),
  LeaveCount: number,
  WFHCount: number,
  /** The post claimed for at a higher scale. */
  HigherScalePost: text,
  WorkingAs: text,
  IsPermanentlyOfficiating: yes,
  LetterNo: text,
  PfIndexNo: text,
  ReportingDesignation: text,
  /** At the higher scale, or officiating. */
  NoOfDays: number,
  LeaveTravel: optional(leaveTravel),
  FilePath: list(record({ blobPath: text })),
  /** An id is a disclaimer's place in the type's list. */
  ObjDisclaimerList: rowsWith('id', record({ id: text, isCheck: yes })),
})

const storedRow = record({
  claimSubTypeId: text,
  ClaimSubDesc: text,
  ClaimAmount: amount,
  ApprovedAmount: amount,
  /** Only a conveyance by litres has these two. */
  Litre: amount,
  RatePerLitre: amount,
  /** The row without the higher scale; in litres where it has them. */
  OtherAmount: amount,
})

/** Where whole litres were counted, these are the ones that make up the amount. */
const row = map(storedRow, stored => {
  const { Litre, RatePerLitre = zero, ClaimAmount = zero } = stored
  const counted = Litre?.round()
  return counted?.times(RatePerLitre).round().eq(ClaimAmount) ? { ...stored, Litre: counted } : stored
})

const monthClaim = map(
  record({ table1: first(head), table2: rowsWith('claimSubTypeId', row) }),
  ({ table1, table2 }) => table1 && { ...table1, rows: table2 },
)
export type MonthClaim = NonNullable<Read<typeof monthClaim>>

/** A claim of either monthly form, for its owner or an approver. */
export const getMonthlyClaimDetails = (claimID: Id) =>
  microService.get('getMonthlyClaimDetails', { claimID }, monthClaim, orNone)
