import Big from 'big.js'
import { type Amount, type Money, sum } from '#ui/money'
import { conveyanceId } from '../../allowances/monthly/month'
import type { MonthClaim } from '../../allowances/monthly/stored.server'

export type DecidedRow = MonthClaim['rows'][number]

/** What the approver has made of a month. Until something is changed there is none, and the claimed amounts stand. */
export interface Changes {
  /** False once the claim's higher scale is switched off. */
  keepsScale: boolean
  /** What stands in the box of the fuel amount. */
  fuel: string
}

const whole = (value: Amount) => sum([value]).round(0, Big.roundDown)

const atMost = (ceiling: Amount, value: Money) => (value.gt(sum([ceiling])) ? sum([ceiling]) : value)

export const isFuel = ({ claimSubTypeId }: DecidedRow) => claimSubTypeId === conveyanceId

/** Nothing where the fuel doesn't go by litres. */
export const litresOf = ({ Litre, OtherAmount }: DecidedRow, keepsScale: boolean) =>
  Litre && (keepsScale ? Litre : sum([OtherAmount]))

/** What a row comes to without the higher scale; never more than was claimed. */
function atLowerScale(row: DecidedRow) {
  const litres = litresOf(row, false)
  const figure = litres
    ? whole(litres)
        .times(row.RatePerLitre ?? 0)
        .round()
    : sum([row.OtherAmount])
  const payable = atMost(row.ClaimAmount, figure)
  return isFuel(row) ? whole(payable) : payable
}

/** A switch of the higher scale writes the fuel amount anew; back at that scale it is the claimed one. */
export function higherScale(rows: DecidedRow[], keepsScale: boolean): Changes {
  const fuel = rows.find(isFuel)
  return {
    keepsScale,
    fuel: fuel ? (keepsScale ? sum([fuel.ClaimAmount]) : atLowerScale(fuel)).toString() : '',
  }
}

/** The box of the fuel amount holds whole rupees. The other amounts keep their paise. */
export function payableInMonth(row: DecidedRow, changes?: Changes) {
  if (!changes) return sum([row.ClaimAmount])
  if (isFuel(row)) return whole(atMost(row.ClaimAmount, sum([changes.fuel])))
  return changes.keepsScale ? sum([row.ClaimAmount]) : atLowerScale(row)
}

export const totalPayable = (rows: DecidedRow[], changes?: Changes) =>
  sum(rows.map(row => payableInMonth(row, changes)))

/** The claim's rows in their own order, each under the name that the type has for it. */
export const namedRows = (rows: DecidedRow[], subTypes: { claimSubTypeId: string; claimSubDesc: string }[]) =>
  rows.map(row => ({
    ...row,
    ClaimSubDesc:
      subTypes.find(({ claimSubTypeId }) => claimSubTypeId === row.claimSubTypeId)?.claimSubDesc ||
      row.ClaimSubDesc,
  }))
