import { t } from '#base/translate'
import { amount, type Money } from '#ui/money'
import { claimMoney } from '../core/money'
import type { Voucher } from '../core/vouchers'
import { checkOf } from '../form/checks'

/** The most that can be claimed on a voucher; nothing where no limit is known. */
export type Limit = (voucher: Voucher) => Money | undefined

export const leastOf = (...limits: (Money | undefined)[]) =>
  limits.filter(limit => limit !== undefined).sort((one, other) => one.cmp(other))[0]

/** What a voucher has claimed already isn't judged anew: the servers may have taken it off the balance. */
export function limitOf(left: Money | undefined, stored?: Voucher) {
  const own = amount(stored?.ClaimAmount)
  return left && own?.gt(left) ? own : left
}

/** Said from the moment that a claim has come to its limit. */
export function limitReached({ ClaimAmount }: Voucher, limit?: Money, isOfDay?: boolean) {
  if (!limit || !amount(ClaimAmount)?.gte(limit)) return ''
  if (isOfDay)
    return t('You can claim at most {amount} for this day. Another day needs a voucher of its own.', {
      amount: claimMoney(limit),
    })
  if (limit.eq(0)) return t('Nothing is left for you to claim.')
  return t('You can claim at most {amount}.', { amount: claimMoney(limit) })
}

export const claimWithinLimit = (limit: Limit, isOfDay?: (voucher: Voucher) => boolean) =>
  checkOf('ClaimAmount', (_, { values }) => {
    const most = limit(values)
    const isBeyond = most?.eq(0) || (most && amount(values.ClaimAmount)?.gt(most))
    return isBeyond && limitReached(values, most, isOfDay?.(values))
  })
