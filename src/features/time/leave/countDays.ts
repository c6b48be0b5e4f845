import { settings } from '#base/settings'
import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { alert, confirm } from '#frame/popups'
import { somethingWrong } from '#server/errors'
import {
  type ChosenLeave,
  dayPartChange,
  leaveDateChange,
  leaveDateChange2,
  leaveDateChangeApi,
  type Stretch,
} from './leave.server'

interface Counted {
  noOfDays: number
  /** Why the leave can't be taken so; the form shows it. */
  refusal?: string
  /** The dates and day parts as the server wants them. */
  corrected?: Stretch
}

/** Nothing where the user has been told that the dates are refused, or has not confirmed them. */
type Count = (leave: ChosenLeave, signal: AbortSignal) => Promise<Counted | undefined>

/**
 * Asks the server how many days a leave takes. In the second generation only dates that have passed their check,
 * and the user's confirmation, are counted anew for other day parts; refused ones are to be chosen again.
 */
export function dayCounter(onRefused: () => void): Count {
  if (!settings.isSelvaneCustomer) return countByRules
  let passed: string | undefined
  return async (leave, signal) => {
    const dates = [leave.colleague, leave.type, leave.fromDate, leave.toDate].join()
    if (dates !== passed) passed = undefined
    const counted = await (passed ? countParts : countDates)(leave, signal)
    signal.throwIfAborted()
    passed = counted && dates
    if (!counted) onRefused()
    return counted
  }
}

const countByRules: Count = async (leave, signal) => {
  const { code, data, message } = await leaveDateChangeApi(leave, signal)
  if (code !== 1) return { noOfDays: 0, refusal: t(message || somethingWrong) }
  if (message && message !== 'Success') await alert({ title: t(message) }, { signal })
  const corrected = {
    fromDate: data.fromDate ?? leave.fromDate,
    toDate: data.toDate ?? leave.toDate,
    fromPart: data.fromPart ?? leave.fromPart,
    toPart: data.toPart ?? leave.toPart,
  }
  return { noOfDays: data.noOfDays, corrected }
}

/** The server may ask the user to confirm the dates, and then checks them by all its rules. */
const countDates: Count = async (leave, signal) => {
  const { Code, Message, noOfDays } = await leaveDateChange(leave, signal)
  if (Code === 1) {
    if (Message && Message !== 'Success') await alert({ title: t(Message) }, { signal })
    return { noOfDays }
  }
  if (Code === 2) {
    const title = t(Message || somethingWrong)
    return (await confirm({ title, btnText: t('Continue') }, { signal }))
      ? countConfirmed(leave, signal)
      : undefined
  }
  await alert({ title: t(Message || somethingWrong) }, { signal })
}

const countConfirmed: Count = async (leave, signal) => {
  const { Code, Message, noOfDays } = await leaveDateChange2(leave, signal)
  if (Code === 1) return { noOfDays }
  const message = t(Message || 'Rule violation case, can not apply leave fo selected dates.')
  await alert({ title: t(textMessages.messageTitle.errorTitle), message }, { signal })
}

const countParts: Count = async (leave, signal) => {
  const { Code, Message, noOfDays } = await dayPartChange(leave, signal)
  if (Code === 1) return { noOfDays }
  await alert({ title: t(Message || somethingWrong) }, { signal })
}
