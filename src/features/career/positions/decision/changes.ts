import { t } from '#frame/view'
import { money } from '#ui/money'
import type { TransferNotification } from './decision.server'

/** What becomes different for the employee: "Branch", "From Camp to Dadar". */
export const changedAttributes = ({ attributeChanges }: TransferNotification) =>
  attributeChanges.map(({ attributeTypeDescription: name, oldValue, newValue }) => {
    const isChange = oldValue && newValue
    return [name, isChange ? t('From {old} to {new}', { old: oldValue, new: newValue }) : newValue || '-']
  })

/** What the employee costs a year from then on, under the company's name for it. */
export function newPay({ salary }: TransferNotification) {
  const cost = salary.revised.at(-2)
  return cost
    ? [[cost.payHeadDescription || cost.headCode, t('{amount} a year', { amount: money(cost.yearlyValue) })]]
    : []
}
