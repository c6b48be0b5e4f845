/*
 * Holds the values of a journey claim and the rules they must meet. `limitOf` adds up what the
 * ticked blocks allow, and `ltaFaults` checks the values against that limit, giving for each field
 * a message or something falsy. A caller has to work out the limit from the same blocks that are
 * in the values.
 */
import { type Day, isDay } from '#base/days'
import { t } from '#base/translate'
import { amount, type Money, sum } from '#ui/money'
import { claimMoney } from '../core/money'

export interface LtaValues {
  /** The ids of the ticked blocks. */
  blocks: string[]
  fromDate: Day
  toDate: Day
  fromPlace: string
  toPlace: string
  claimed: string
  isTaxable: boolean
  /** Only a returned claim has one of its own. */
  exempt?: string
  payment: string
  remarks: string
  persons: { RELATIONSHIP: string; RELATIONTYPE: string; NAME: string }[]
}

export const emptyLta: LtaValues = {
  blocks: [],
  fromDate: '',
  toDate: '',
  fromPlace: '',
  toPlace: '',
  claimed: '',
  isTaxable: false,
  payment: '',
  remarks: '',
  persons: [],
}

export const limitOf = (ticked: string[], blocks: { ID: string; EligibilityAmt?: Money }[]) =>
  sum(blocks.filter(({ ID }) => ticked.includes(ID)).map(({ EligibilityAmt }) => EligibilityAmt))

/**
 * A taxable claim exempts nothing. Otherwise only a missing exempt amount falls back to the
 * claimed one; an emptied field stays '' and is faulted below.
 */
export const exemptAmountOf = ({ isTaxable, exempt, claimed }: LtaValues) =>
  isTaxable ? '0' : (exempt ?? claimed)

/**
 * Days compare as text, which suits year-month-day: '2026-04-30' comes before '2026-05-01'. The
 * limit is held back until a block is ticked, so an empty choice isn't faulted twice.
 */
export function ltaFaults(values: LtaValues, limit: Money) {
  const { blocks, fromDate, toDate, persons } = values
  const claimed = amount(values.claimed)
  const exempt = amount(exemptAmountOf(values))
  return {
    blocks: !blocks.length && 'Please select at least one block.',
    fromDate: !isDay(fromDate) && 'Please enter the start of the journey.',
    toDate: isDay(toDate)
      ? toDate < fromDate && 'The journey cannot end before it starts.'
      : 'Please enter the end of the journey.',
    claimed: claimed?.gt(0)
      ? blocks.length &&
        claimed.gt(limit) &&
        `${t('The selected blocks allow at most')} ${claimMoney(limit)}.`
      : 'Please enter the claim amount.',
    exempt:
      claimed &&
      (exempt
        ? exempt.gt(claimed) && 'The exempt amount cannot be greater than the claim amount.'
        : 'Please enter the exempt amount.'),
    persons: !persons.length && 'Please add at least one person.',
  }
}
