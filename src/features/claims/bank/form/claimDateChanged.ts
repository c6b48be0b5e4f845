import { type Day, isDay } from '#base/days'
import { t } from '#base/translate'
import { tell } from '#frame/popups'
import { dayName } from '#ui/dayName'
import { wholeForm } from './claimCodes'
import type { CodeClaim } from './codeClaim'
import type { CodeDraft } from './codeDraft'
import { frequencyFault, isWithin } from './dates'
import type { Refusal } from './refusals'

/** What the form itself has against a date. */
function refusalOf(date: Day, { rules, setUp, period }: CodeClaim): Refusal | undefined {
  const { winterStartDate: first, winterEndDate: last } = period.value ?? {}
  if (rules.isWinter && first && last && !isWithin(date, first, last)) {
    const message = t('The winter allowance is paid for bills from {first} to {last}.', {
      first: dayName(first),
      last: dayName(last),
    })
    return { message, hides: wholeForm, isOfDate: true }
  }
  const earlier = setUp.earlierClaims.map(({ claimDate }) => claimDate)
  const message = frequencyFault(date, earlier, setUp.subModuleData, rules)
  return message ? { title: 'Alert', message, hides: ['entry'], isOfDate: true } : undefined
}

/** A bill month after the bill's date goes, whichever of the two was picked last. */
export async function checkBillMonth(voucher: CodeDraft) {
  const { values } = voucher.draft
  const { ClaimDate = '' } = values
  if (!isDay(ClaimDate) || ClaimDate >= (voucher.monthOf(values) ?? ClaimDate)) return
  await tell('The bill date cannot be before the bill month.')
  voucher.clear(['BillMonth'])
  voucher.clearCostFields()
}

/** All that follows from a picked claim date, one message after the other. */
export async function claimDateChanged(voucher: CodeDraft, date: Day) {
  const { codeClaim, stored } = voucher.entering
  const { refusals, eligibility, rules } = codeClaim
  refusals.lift()
  const { startdate, enddate } = codeClaim.boundsFor(stored)
  // Its own check names it.
  if (!isWithin(date, startdate, enddate)) return
  await checkBillMonth(voucher)
  const refusal = refusalOf(date, codeClaim)
  if (refusal) await refusals.refuse(refusal)
  const outcome = await refusals.check(date, () => voucher.clear(['ClaimDate']))
  const { ClaimDate, ServiceName } = voucher.draft.values
  if (outcome === 'sabbatical') voucher.clearCostFields()
  // The user may have gone on to another date.
  if (outcome === 'sabbatical' || (rules.isPriced && !outcome && !refusal && ClaimDate === date))
    await eligibility.readForPurchase(date, ServiceName)
}
