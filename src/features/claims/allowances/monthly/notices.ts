/*
 * Puts the questions and refusals of a monthly claim to the user in popups. No state is kept here:
 * the answer goes back to the caller, which alone changes the month, the vehicle or the days.
 */
import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { alert, confirm, tell } from '#frame/popups'
import type { Money } from '#ui/money'
import { claimMoney } from '../../core/money'
import { dayLimitOf, type MonthFigures } from './month'

const { errorTitle } = textMessages.messageTitle

export const tellNoFuelRate = () => tell(textMessages.messageSubject.fuelRateNotConfigured)

export const mayChangeMonth = async () =>
  !!(await confirm({
    title: t('Change the month?'),
    message: t('What you have entered for this month will be cleared.'),
    btnText: t('Change'),
  }))

/** What the user does about a vehicle whose papers have run out. Its conveyance is told where it is known to pay more. */
export async function askAboutPapers(month: string, full?: Money, reduced?: Money) {
  // Both amounts are named only if both came and the full one is greater. If either is undefined,
  // or they are equal, the general sentence stands in.
  const loss =
    reduced && full?.gt(reduced)
      ? t('Without a vehicle, at most {reduced} is paid for conveyance instead of {full}.', {
          reduced: claimMoney(reduced),
          full: claimMoney(full),
        })
      : t('Without a vehicle, less is paid for conveyance.')
  const answer = await alert({
    title: t("Your vehicle's papers had run out in {month}", { month }),
    message: `${loss}\n\n${t('Ask your HR team to update your vehicle details before you claim that month.')}`,
    btnText: t('Choose another month'),
    secondBtnTxt: t('Continue without a vehicle'),
  })
  // No answer becomes 'dismissed', a truthy value, so MonthlyClaim clears the month as it does for
  // 'anotherMonth', but without loading the months again.
  return answer ? ({ main: 'anotherMonth', second: 'withoutVehicle' } as const)[answer] : 'dismissed'
}

/** Says why, where the month hasn't so many days beside the leave. */
export function areDaysAllowed(days: string, figures: MonthFigures) {
  // A cleared choice is '' and counts as 0, so it passes unless the limit is negative.
  if (Number(days) <= dayLimitOf(figures)) return true
  tell(
    'The total number of days, clubbing leaves and claiming at higher scale days are exceeding no. of days in month ' +
      'and hence system will auto update the claiming at higher scale days to the previous selected allowed days.',
    errorTitle,
  )
  return false
}
