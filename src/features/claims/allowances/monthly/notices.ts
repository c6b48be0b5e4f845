import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { alert, confirm, tell } from '#frame/popups'
import { dayLimitOf, type MonthFigures } from './month'

const { ohSnapTitle, errorTitle } = textMessages.messageTitle

export const tellNoFuelRate = () => tell(textMessages.messageSubject.fuelRateNotConfigured)

export const mayChangeMonth = async () =>
  !!(await confirm({
    title: t('Change the month?'),
    message: t('What you have entered for this month will be cleared.'),
    btnText: t('Change'),
  }))

/** What the user does about a vehicle whose papers have run out. */
export async function askAboutPapers() {
  const answer = await alert({
    title: t(ohSnapTitle),
    message: t(
      "Your vehicle's papers had run out in this month. Without a vehicle, less is paid for conveyance: please have your vehicle details brought up to date first.",
    ),
    btnText: t('Continue without a vehicle'),
    secondBtnTxt: t('Choose another month'),
  })
  return answer ? ({ main: 'withoutVehicle', second: 'anotherMonth' } as const)[answer] : 'dismissed'
}

/** Says why, where the month hasn't so many days beside the leave. */
export function areDaysAllowed(days: string, figures: MonthFigures) {
  if (Number(days) <= dayLimitOf(figures)) return true
  tell(
    'The total number of days, clubbing leaves and claiming at higher scale days are exceeding no. of days in month ' +
      'and hence system will auto update the claiming at higher scale days to the previous selected allowed days.',
    errorTitle,
  )
  return false
}
