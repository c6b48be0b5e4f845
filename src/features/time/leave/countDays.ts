import { alert, confirm } from '#frame/popups'
import { textMessages } from '#frame/texts'
import { t } from '#frame/translate'
import type { CoreReply } from '#server/servers'
import { settings } from '#session/settings'
import {
  type ChosenLeave,
  type ComputationTables,
  type DayPart,
  dayPartChange,
  leaveDateChange,
  leaveDateChange2,
  leaveDateChangeApi,
} from './leave.server'

export interface Counted {
  noOfDays: number
  /** Why the leave can't be taken so; the form shows it. */
  refusal?: string
  /** What the server changed in the choice. */
  corrected?: Partial<ChosenLeave>
}

/** Nothing where the user has been told that the dates are refused: they are to be chosen anew. */
type Answer = Promise<Counted | undefined>

/** Asks the server how many days a leave takes. `changed` says what the user did last. */
export function countDays(leave: ChosenLeave, changed: 'dates' | 'parts', signal: AbortSignal): Answer {
  if (!settings.isSelvaneCustomer) return countByRules(leave, signal)
  return changed === 'dates' ? countDates(leave, signal) : countParts(leave, signal)
}

async function countByRules(leave: ChosenLeave, signal: AbortSignal): Answer {
  const { code, data, message } = await leaveDateChangeApi(leave, signal)
  if (code !== 1) return { noOfDays: 0, refusal: t(message) }
  if (message && message !== 'Success') await alert({ title: t(message) })
  const { noOfDays = 0, fromDate, toDate, fromDayShift, toDayShift } = data ?? {}
  const corrected = {
    fromDate: fromDate?.slice(0, 10) || leave.fromDate,
    toDate: toDate?.slice(0, 10) || leave.toDate,
    fromPart: (fromDayShift || leave.fromPart) as DayPart,
    toPart: (toDayShift || leave.toPart) as DayPart,
  }
  return { noOfDays, corrected }
}

/** The second generation's server may ask the user to confirm the dates, and then checks them by all its rules. */
async function countDates(leave: ChosenLeave, signal: AbortSignal): Answer {
  const { Code, Message, Table2 } = await leaveDateChange(leave, signal)
  const title = t(Message)
  if (Code === 1) {
    if (Message && Message !== 'Success') await alert({ title })
    return { noOfDays: Table2?.NoOfDays ?? 0 }
  }
  if (Code === 2)
    return (await confirm({ title, btnText: t('Continue') })) ? countConfirmed(leave, signal) : undefined
  await alert({ title })
}

const daysIn = ({ Table1, Table2 }: CoreReply<ComputationTables>) => {
  const computation = Table1 === 'No Rule Violation' ? Table2 : Table1
  return (typeof computation === 'object' && computation?.NoOfDays) || 0
}

async function countConfirmed(leave: ChosenLeave, signal: AbortSignal): Answer {
  const reply = await leaveDateChange2(leave, signal)
  if (reply.Code === 1) return { noOfDays: daysIn(reply) }
  await alert({
    title: t(textMessages.messageTitle.errorTitle),
    message: t(reply.Message || 'Rule violation case, can not apply leave fo selected dates.'),
  })
}

async function countParts(leave: ChosenLeave, signal: AbortSignal): Answer {
  const { Code, Message, Table2 } = await dayPartChange(leave, signal)
  if (Code === 1) return { noOfDays: Table2?.NoOfDays ?? 0 }
  await alert({ title: t(Message) })
}
