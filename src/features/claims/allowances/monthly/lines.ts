import { type Day, writeDay } from '#base/days'
import { dataSet } from '#server/dataSet'
import { type Amount, type Money, sum, zero } from '#ui/money'
import { numeric } from '#ui/numeric'
import type { Entitlement } from './eligibility.server'
import { conveyanceId } from './month'

/** What the user has made of a month's sub-types. An amount that wasn't typed follows the eligibility. */
export interface MonthlyEntered {
  ticked: string[]
  typed: Record<string, string | undefined>
  litres?: string
  rate?: string
}

export const nothingEntered: MonthlyEntered = { ticked: [], typed: {} }

export interface Situation {
  /** The server's rate, where conveyance goes by litres; 0 where it has none. */
  fuelRate?: Money
  isWhollyOnLeave: boolean
  isAtHigherScale: boolean
  /** A conveyance counts whole litres. */
  countsWholeLitres: boolean
}

/** A sub-type as it stands on the screen. */
export interface MonthlyLine {
  id: string
  name: string
  isTicked: boolean
  /** It can't be claimed in this month. */
  isClosed: boolean
  /** The most that can be claimed: rupees, or with `fuel` litres. */
  cap: Money
  amount: string
  fuel?: {
    litres: string
    /** Those that are paid. */
    counted: Money
    rate: string
    hasRate: boolean
    areLitresLocked: boolean
  }
}

const ratechange = (litres: Money, rate: Amount) => litres.times(sum([rate])).round()

/** 1 to 999.99 */
export const ratePerLiterValidate = numeric({ min: 1, max: 999.99 })

function byLitres(
  entitled: Money,
  fuelRate: Money,
  entered: MonthlyEntered,
  { isAtHigherScale: areLitresLocked, countsWholeLitres }: Situation,
) {
  const litres = (areLitresLocked ? undefined : entered.litres) ?? entitled.toString()
  const rate = entered.rate ?? fuelRate.toString()
  const hasRate = fuelRate.gte(1)
  const counted = countsWholeLitres ? sum([litres]).round() : sum([litres])
  const total = hasRate ? ratechange(counted, rate) : zero
  return {
    cap: entitled,
    amount: total.toString(),
    fuel: { litres, counted, rate, hasRate, areLitresLocked },
  }
}

function lineOf(row: Entitlement, entered: MonthlyEntered, situation: Situation): MonthlyLine {
  const { ClaimSubTypeID: id, BalanceEligibility: eligible = zero } = row
  const isConveyance = id === conveyanceId
  const isClosed = isConveyance && situation.isWhollyOnLeave
  const line = {
    id,
    name: row.ClaimSubDesc || row.ClaimSubCode || id,
    isClosed,
    isTicked: !isClosed && entered.ticked.includes(id),
  }
  if (isConveyance && situation.fuelRate)
    return { ...line, ...byLitres(eligible, situation.fuelRate, entered, situation) }
  const cap = isConveyance ? eligible.round() : eligible
  return { ...line, cap, amount: entered.typed[id] ?? cap.toString() }
}

const isMobile = ({ ClaimSubCode }: Entitlement) => ClaimSubCode === 'Mobile3in1'

/** Whether a higher scale takes something away. */
export const hasMobile = (rows: Entitlement[]) => rows.some(row => row.IsView && isMobile(row))

/** The mobile expense isn't claimed at a higher scale. */
export const linesOf = (rows: Entitlement[], entered: MonthlyEntered, situation: Situation) =>
  rows
    .filter(row => row.IsView && !(situation.isAtHigherScale && isMobile(row)))
    .map(row => lineOf(row, entered, situation))

export const claimedOf = (lines: MonthlyLine[]) => lines.filter(({ isTicked }) => isTicked)

export const calculateTotal = (lines: MonthlyLine[]) => sum(claimedOf(lines).map(line => line.amount))

export const claimRows = (lines: MonthlyLine[], month: Day) =>
  dataSet(
    claimedOf(lines).map(line => ({
      ClaimSubTypeID: line.id,
      ClaimDate: writeDay(month, 'MM/DD/YYYY'),
      BillNo: '',
      BillAmount: line.amount,
      ClaimAmount: line.amount,
    })),
  )
