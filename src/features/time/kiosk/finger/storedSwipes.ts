import { now } from '#base/clock'
import { getDateTime } from '#base/dates'
import { getCompanyCode, getEmployeeCode } from '#base/identity'
import { readStored, writeStored } from '#base/store'
import { RequestError } from '#server/errors'
import { asIs, isRecord, list, map } from '#server/read'
import { punchByFinger, type Swipe, syncSwipes } from './finger.server'

/** A swipe that the server may not have yet. */
interface StoredSwipe extends Swipe {
  company: string
}

/** Each operator's swipes lie under a key of their own. */
const suffix = '_localPunchInOutData'

const ownKey = () => getEmployeeCode().toUpperCase() + suffix

const swipesIn = map(list(asIs), rows => rows.filter((row): row is StoredSwipe => isRecord(row)))

const read = (key: string) => readStored(key, swipesIn) ?? []

const write = (key: string, swipes: StoredSwipe[]) =>
  swipes.length ? writeStored(key, swipes) : localStorage.setItem(key, '')

const keys = () => Object.keys(localStorage).filter(key => key.endsWith(suffix))

function remove(ids: string[]) {
  for (const key of keys()) {
    const swipes = read(key)
    const left = swipes.filter(({ id }) => !ids.includes(id))
    if (left.length < swipes.length) write(key, left)
  }
}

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

async function sync() {
  completeOwn()
  const company = getCompanyCode()
  const waiting = keys()
    .flatMap(read)
    .filter(swipe => swipe.company === company && !underWay.has(swipe.id))
  for (let index = 0; index < waiting.length; index += 200) {
    const swipes = waiting.slice(index, index + 200).map(({ company, ...swipe }) => swipe)
    remove(await syncSwipes(swipes))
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
export async function punchInOut(employeeCode: string): Promise<FingerOutcome> {
  const swipe: Swipe = {
    id: crypto.randomUUID(),
    employeeCode,
    punchInTime: getDateTime(now(), { sqlTime: true }).sqlTime,
  }
  write(ownKey(), [...read(ownKey()), { ...swipe, company: getCompanyCode() }])
  if (!navigator.onLine) return 'offline'
  underWay.add(swipe.id)
  try {
    await punchByFinger(swipe)
  } catch (error) {
    if (!(error instanceof RequestError)) throw error
    if (error.status !== 200) return 'unreachable'
    remove([swipe.id])
    throw error
  } finally {
    underWay.delete(swipe.id)
  }
  remove([swipe.id])
  return 'sent'
}
