/*
 * Reads the claim categories and a day's punches, and unwraps each reply down to the part that
 * callers use: a list, or one row of times.
 */
import type { Day } from '#base/days'
import { loginFields } from '#base/identity'
import { settings } from '#base/settings'
import { coreReply, first, list, map, record } from '#server/read'
import { timeOfDay } from '#server/readDates'
import { needed } from '#server/reason'
import { coreService } from '#server/servers'
import { CDConsolidateClaimHomePage, claimCategory } from '../core/types.server'

/** The employee's claim categories. */
export async function getClaimSummery() {
  // The setting chooses between two requests with different reply shapes; the older one gets the
  // login fields and names its list Table1.
  if (!settings.isSelvaneCustomer) return (await CDConsolidateClaimHomePage()).category
  const summary = record({ Table1: list(claimCategory) })
  return (await coreService.post('CDConsolidateClaimHomePage_OLD', loginFields(), summary, needed)).Table1
}

/**
 * A row counts if the code is 1 and the message is Success; any other pair gives undefined, even
 * with a row in the reply.
 */
const punchDetails = map(
  coreReply({ Table1: first(record({ InTime: timeOfDay, OutTime: timeOfDay })) }),
  ({ Code, Message, Table1 }) => (Code === 1 && Message === 'Success' ? Table1 : undefined),
)

/** When the employee came and went; nothing for a day without a punch. */
export const getPunchDetailsForDate = (DateForInOut: Day) =>
  coreService.post('getPunchDetailsForDate', { ...loginFields(), DateForInOut }, punchDetails, {
    quiet: true,
    anyCode: true,
  })
