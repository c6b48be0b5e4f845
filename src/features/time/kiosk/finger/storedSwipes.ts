import { now } from '#base/clock'
import { getDateTime } from '#base/dates'
import { getCompanyCode, getEmployeeCode } from '#base/identity'
import { readStored, writeStored } from '#base/store'
import { sessionVars } from '#base/vars'
import { isRefusal, RequestError } from '#server/errors'
import { asIs, isRecord, list, map } from '#server/read'
import { punchByFinger, type Swipe, syncSwipes } from './finger.server'

/** A swipe that the server may not have yet. */
interface StoredSwipe extends Swipe {
  company: string
  /** The server has seen it and not taken it. */
  isRefused?: boolean
}

/** Each operator's swipes lie under a key of their own. */
const suffix = '_localPunchInOutData'

const ownKey = () => getEmployeeCode().toUpperCase() + suffix

const swipesIn = map(list(asIs), rows => rows.filter((row): row is StoredSwipe => isRecord(row)))

const read = (key: string) => readStored(key, swipesIn) ?? []

const write = (key: string, swipes: StoredSwipe[]) =>
  swipes.length ? writeStored(key, swipes) : localStorage.setItem(key, '')

const keys = () => Object.keys(localStorage).filter(key => key.endsWith(suffix))

/** Those that `change` gives nothing for go. */
function update(ids: string[], change: (swipe: StoredSwipe) => StoredSwipe[]) {
  for (const key of keys()) {
    const swipes = read(key)
    if (swipes.some(({ id }) => ids.includes(id)))
      write(
        key,
        swipes.flatMap(swipe => (ids.includes(swipe.id) ? change(swipe) : swipe)),
      )
  }
}

export const remove = (ids: string[]) => update(ids, () => [])

const ofCompany = () => {
  const company = getCompanyCode()
  return keys()
    .flatMap(read)
    .filter(swipe => swipe.company === company)
}

/** What the server doesn't take, though it gets it again and again. */
export const refusedSwipes = () => ofCompany().filter(({ isRefused }) => isRefused)

/** Earlier versions named neither an id nor the company: such a swipe belongs to its operator's company. */
function completeOwn() {
  const swipes = read(ownKey())
  if (swipes.every(({ id }) => id)) return
  const company = getCompanyCode()
  write(
    ownKey(),
    swipes.map(swipe => ({
      ...swipe,
      id: swipe.id ?? crypto.randomUUID(),
      company: swipe.company ?? company,
    })),
  )
}

/** Swipes whose answer somebody waits for at the reader. */
const underWay = new Set<string>()

/** The last swipe waited for an answer in vain: the next people needn't. */
let isSilent = false

/** In ms; a server that can't answer says so sooner. */
const longWait = 3000

async function sync() {
  completeOwn()
  const waiting = ofCompany().filter(({ id }) => !underWay.has(id))
  for (let index = 0; index < waiting.length; index += 200) {
    const swipes = waiting.slice(index, index + 200).map(({ company, isRefused, ...swipe }) => swipe)
    const taken = await syncSwipes(swipes).catch((error): string[] => {
      if (isRefusal(error)) return []
      throw error
    })
    isSilent = false
    remove(taken)
    const refused = swipes.map(({ id }) => id).filter(id => !taken.includes(id))
    update(refused, swipe => [{ ...swipe, isRefused: true }])
  }
}

let running: Promise<void> | undefined

/** Sends what any operator of this company left on the phone; what the server doesn't take stays. */
export function punchInOutOnlineSync() {
  running ??= sync()
    .catch(() => {})
    .finally(() => {
      running = undefined
    })
  return running
}

/** "offline" and "unreachable": the swipe is kept and sent later. */
export type FingerOutcome = 'sent' | 'offline' | 'unreachable'

/** Keeps a swipe on the phone before it goes out, so that nothing can lose it. A refusal is thrown. */
async function send(employeeCode: string): Promise<FingerOutcome> {
  const swipe: Swipe = {
    id: crypto.randomUUID(),
    employeeCode,
    punchInTime: getDateTime(now(), { sqlTime: true }).sqlTime,
  }
  try {
    write(ownKey(), [...read(ownKey()), { ...swipe, company: getCompanyCode() }])
  } catch {
    // The phone has no room left: only the server can take it.
    await punchByFinger(swipe)
    return 'sent'
  }
  if (!navigator.onLine) return 'offline'
  if (isSilent) {
    punchInOutOnlineSync()
    return 'unreachable'
  }
  underWay.add(swipe.id)
  const sentAt = Date.now()
  try {
    await punchByFinger(swipe)
  } catch (error) {
    if (!(error instanceof RequestError)) throw error
    if (!isRefusal(error)) {
      isSilent = Date.now() - sentAt > longWait
      return 'unreachable'
    }
    remove([swipe.id])
    throw error
  } finally {
    underWay.delete(swipe.id)
  }
  remove([swipe.id])
  return 'sent'
}

declare global {
  interface SessionVars {
    /** Who has swiped last, with what came of it, by the employee's code. */
    lastSwipes: Map<string, { time: number; outcome: FingerOutcome }>
  }
}

/** Who isn't sure swipes once more at once, and would leave with that: within a minute it is the same swipe. */
export async function punchInOut(employeeCode: string) {
  sessionVars.lastSwipes ??= new Map()
  const last = sessionVars.lastSwipes.get(employeeCode)
  const time = now()
  if (last && time - last.time < 60_000) return last.outcome
  const outcome = await send(employeeCode)
  sessionVars.lastSwipes.set(employeeCode, { time, outcome })
  return outcome
}
