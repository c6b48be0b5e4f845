import { isDay, writeDay } from '#base/days'
import { user } from '#base/user'
import { type KeptUnsent, unsentEntries } from '#frame/unsent'
import { type FirstTry, isAsSent, type Look } from './again'
import type { Heard } from './asker'
import { type Call, communication } from './communication'
import { isRecord } from './read'
import { withToken } from './servers'

/** A change that may have arrived, as it is written down for the app's next start. */
export type OpenChange = readonly [
  name: string,
  before?: unknown[],
  later?: Pick<FirstTry, 'looks' | 'entered'>,
]

/** Stands for the login's token, which the next login has anew. */
const ownToken = '$token'

const exchanged = (call: Partial<Call>, one: unknown, other: unknown): Partial<Call> =>
  JSON.parse(JSON.stringify(call, (_, value) => (value && value === one ? other : value)))

const writings = (text: string) =>
  isDay(text) ? [text, ...['DD/MM/YYYY', 'DD-MM-YYYY'].map(order => writeDay(text, order))] : [text]

/** Whether a server's own value says this. */
const says = (given: unknown, text: string) =>
  (typeof given === 'string' || typeof given === 'number') &&
  (isAsSent(given, text) ||
    (given !== '' && Number(given) === Number(text)) ||
    (isDay(text) && writings(text).some(day => String(given).startsWith(day))))

/** The rows of a reply, however deep they stand, that say all of this. */
function countOf(reply: unknown, texts: string[]): number {
  if (typeof reply === 'string' && /^\s*[[{]/.test(reply)) {
    try {
      return countOf(JSON.parse(reply), texts)
    } catch {
      return 0
    }
  }
  if (!isRecord(reply) && !Array.isArray(reply)) return 0
  const values = Object.values(reply)
  if (isRecord(reply) && texts.every(text => values.some(value => says(value, text)))) return 1
  return values.reduce<number>((count, value) => count + countOf(value, texts), 0)
}

/** What the app's next start needs to look for a change, after the list was read that shows it. */
export function looksFor(heard: Heard[], listed: object): Look[] {
  const texts = Object.values(listed).map(String)
  if (!texts.length || texts.some(text => !text || text === 'undefined')) return []
  return heard.map(({ call, reply }) => {
    const { base, key, address, method, query, body, header } = call
    const asked = { base, key, address, method, query, body, header }
    return { call: exchanged(asked, user?.authToken, ownToken), texts, had: countOf(reply, texts) }
  })
}

async function isThere({ call, texts, had }: Look) {
  const asked = { ...exchanged(call, ownToken, user?.authToken), zeroIsNone: true, isPassive: true } as Call
  const ask = () => communication(asked)
  const reply = await (call.base === '_mService' ? withToken(ask, true) : ask())
  return countOf(reply, texts) > had
}

/** The servers that have to be asked for it. */
export const serversOf = ([, , { looks = [] } = {}]: OpenChange) =>
  new Set(looks.map(({ call }) => call.base))

/** Whether a change stands in its list by now, as far as that can be told. */
export const hasArrived = async ([, , { looks = [] } = {}]: OpenChange) =>
  (await Promise.all(looks.map(look => isThere(look).catch(() => false)))).some(Boolean)

type Entered = Pick<KeptUnsent, 'place' | 'held'>

const asText = ({ place, held }: Entered) => `${place} ${JSON.stringify(held)}`

/** What stands in the forms while a change goes out. */
export const enteredNow = () => unsentEntries().map(asText)

/** Whether all that was entered there is as it was then, and its texts went out with the change. */
export function isSentWith([name, , { entered = [] } = {}]: OpenChange, there: Entered[]) {
  const texts = there
    .flatMap(({ held }) => Object.values(held ?? {}).flat())
    .flatMap(value => (typeof value === 'string' && value.trim() ? [value.trim()] : []))
  const isIn = (text: string) =>
    writings(text).some(written => name.includes(JSON.stringify(written).slice(1, -1)))
  return texts.length > 0 && texts.every(isIn) && there.every(one => entered.includes(asText(one)))
}
