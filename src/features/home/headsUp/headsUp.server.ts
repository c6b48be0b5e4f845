/*
 * Holds the server calls for heads-ups, the short notices among colleagues, and the shapes their
 * answers are read into. The popup for sending takes its reasons and colleagues from here and
 * hands both back to applyHeadsUp. The widget and the list read the day's count and the notices
 * sent or received. The exported types are derived from the readers, so a changed reader changes
 * the type with it.
 */
import { today } from '#base/days'
import { keptIfAny } from '#server/keptIfAny'
import { count, list, map, type Read, record, text, whole } from '#server/read'
import { moment } from '#server/readDates'
import { addsTo, microService, orNone } from '#server/servers'

export const getMyHeadsUpCount = () =>
  microService.get('getMyHeadsUpCount', { HeadsupDate: today() }, record({ headsupCount: count }), orNone)

const headsUp = record({
  /** Who sent it, or to whom it went. */
  employeeName: text,
  employeePhoto: text,
  reason: text,
  createdDate: moment('YYYY-MM-DD'),
})
export type HeadsUp = Read<typeof headsUp>

export const getMySentReceivedHeadsup = (type: 'sent' | 'received') =>
  microService.get('getMySentReceivedHeadsup', { type }, list(headsUp), orNone)

const reason = record({ code: text, description: text })
export type HeadsUpReason = Read<typeof reason>

export const getHeadsUpReason = () => microService.get('getHeadsUpReason', undefined, list(reason), orNone)

const teamMember = record({ employeeName: text, employeeCode: text })
export type TeamMember = Read<typeof teamMember>

/**
 * Who lacks a name or a code is left out: the name is what the user sees, and the code is what is
 * sent.
 */
const team = map(record({ team: list(teamMember) }), ({ team }) =>
  team.filter(one => one.employeeName && one.employeeCode),
)

/** The colleagues who can be told. */
export const getMyTeam = keptIfAny(() =>
  microService.get('getMyTeam', undefined, team, {
    quiet: true,
    zeroIsNone: false,
    fallback: 'Something went wrong with team list, please try again',
  }),
)

/**
 * The reason goes out both as code and as text, the colleagues by their codes alone.
 */
export interface NewHeadsUp {
  reasonCode: string
  reason: string
  employeeCodes: string[]
}

/**
 * Code 1 means saved. Any other number that is read gives isSaved false, which the popup tells as
 * a failure.
 */
const sent = whole(map(record({ code: count }), ({ code }) => ({ isSaved: code === 1 })))

export function applyHeadsUp(
  { code: reasonCode, description: reason }: HeadsUpReason,
  people: { code: string; name: string }[],
) {
  const headsUp: NewHeadsUp = { reasonCode, reason, employeeCodes: people.map(({ code }) => code) }
  return microService.post('applyHeadsUp', headsUp, sent, {
    anyCode: true,
    timeout: 20_000,
    // All are told at once: the last one stands for them.
    ...addsTo(() => getMySentReceivedHeadsup('sent'), { reason, employeeName: people.at(-1)?.name }),
  })
}
