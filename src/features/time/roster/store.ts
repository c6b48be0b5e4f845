import { addDays, type Day, today } from '#base/days'
import { sessionSignal } from '#base/scope'
import { Shared } from '#base/shared'
import { sessionVars } from '#base/vars'
import { decided } from '#features/approvals/decide'
import { whoAsks } from '#server/asker'
import { isAborted, isRefusal, RequestError } from '#server/errors'
import { ask } from '#server/servers'
import { getSasURL } from '#server/storedFiles'
import {
  type Days,
  fetchShiftWiseResourceCount,
  fetchWholeRoster,
  nobody,
  type Rights,
  type RosterAttributeType,
  type RosterEmployee,
  type RosterShift,
  type RosterTeam,
} from './roster.server'
import { covers, everyShift, narrowingOf, noShift, oneDay, type Units, widened } from './rules'

declare global {
  interface SessionVars {
    rosterObj: Shared<Roster>
  }
}

interface Asked {
  question: string
  days: Days
}

interface Roster {
  /** For the list on hand, and for the one on its way. */
  loaded?: Asked
  loading?: Asked
  cycleStart?: Day
  rosterEmployeeList: RosterEmployee[]
  rosterRecordsCounts: string
  shiftList: RosterShift[]
  /** The last request for them failed. */
  hasNoShifts?: boolean
  rights: Rights
  /** The photos' folder, the right to read from it, and when that was given by the phone's clock. */
  imagesObj?: { folder: string; right: string; time: number }
  /** How many changes the user has made: what was read before the last one is outdated. */
  changes: number

  currentRosterDate?: Day
  selectedShiftId: string
  /** The codes chosen in the search, and those of them that have been searched for. */
  searchedEmployees: string[]
  appliedCodes: string[]
  attributeRosterListData?: RosterAttributeType[]
  /** The units chosen in the filters, and those that have been applied. */
  rosterSelectedAttributes: Units
  finalSelectedUnits: Units
  selectedTeam: RosterTeam[]
  selectedEmployeeCode?: string
}

/** All that the roster's pages and popups share; it ends with the login. */
export function roster() {
  sessionVars.rosterObj ??= new Shared<Roster>({
    rosterEmployeeList: [],
    rosterRecordsCounts: '',
    shiftList: [],
    rights: {},
    changes: 0,
    selectedShiftId: everyShift,
    searchedEmployees: [],
    appliedCodes: [],
    rosterSelectedAttributes: {},
    finalSelectedUnits: {},
    selectedTeam: [],
  })
  return sessionVars.rosterObj
}

/** The day on show until the user goes to another one. */
export const usualDay = () => roster().value.cycleStart ?? today()

export const dayShown = () => roster().value.currentRosterDate ?? usualDay()

/** The last day that date pickers offer, and that can be planned. */
export const lastDay = () => addDays(today(), 365)

export const shiftsToGive = () => roster().value.shiftList.filter(({ ShiftId }) => ShiftId !== noShift)

export const employeeOf = (code?: string) =>
  roster().value.rosterEmployeeList.find(({ EmployeeCode }) => EmployeeCode === code)

export const isLoaded = (days: Days) => covers(roster().value.loaded?.days, days)

const narrowingInForce = () => narrowingOf(roster().value.finalSelectedUnits, roster().value.appliedCodes)

/** What a list is asked for, but for its days. The answer to another question is outdated. */
const question = () => JSON.stringify([today(), roster().value.changes, narrowingInForce()])

const isCurrent = (asked?: Asked) => asked?.question === question() && covers(asked.days, oneDay(dayShown()))

export const isUpToDate = () => isCurrent(roster().value.loaded)

/** Who comes back wants to see what others have changed meanwhile. */
export const isToCatchUp = () =>
  !isCurrent(roster().value.loading) && (!isUpToDate() || !!whoAsks()?.isUnseen)

interface Manner {
  /** A message that the user reads first. */
  behind?: Promise<unknown>
  /** What is there can be used meanwhile. */
  isBeside?: boolean
}

/** Tells of a failure in the roster's own words, and offers Retry. */
async function read<T>(request: () => Promise<T>, failed: string, { behind, isBeside = !!behind }: Manner) {
  if (!navigator.onLine) await behind
  const reword = async (error: unknown) => {
    await behind
    if (!(error instanceof RequestError)) throw error
    const refused = 'Error in fetching roster data, please try again.'
    throw new RequestError(isRefusal(error) ? refused : failed, error.status)
  }
  return ask(() => request().catch(reword), undefined, { loader: !isBeside })
}

async function load(days: Days, manner: Manner) {
  const login = sessionSignal()
  const isUnseen = whoAsks()?.isUnseen
  const store = roster()
  const narrowing = narrowingInForce()
  const asked = { question: question(), days }
  store.set({ loading: asked })
  const isLatest = () => store.value.loading === asked
  // "Nobody" may answer a new question. To one that had people for other days it is a failure.
  const { rosterEmployeeList, loaded } = store.value
  const mayBeNobody = !rosterEmployeeList.length || loaded?.question !== asked.question
  const people = read(
    () => {
      const found = fetchWholeRoster(days, narrowing)
      return mayBeNobody ? found.catch(nobody) : found
    },
    'Error in fetching roster details, please try again.',
    manner,
  )
  const shifts = read(
    () => fetchShiftWiseResourceCount(days),
    'Error in fetching roster shift details, please try again.',
    manner,
  )
  // Either of them is of use without the other. What a reply leaves out stays as it was.
  const results = await Promise.allSettled([
    people.then(({ cycleStart, employees, countMessage }) => {
      if (!isLatest()) return
      const before = store.value
      store.set({
        loaded: (!employees && before.loaded) || asked,
        cycleStart: cycleStart ?? before.cycleStart,
        rosterEmployeeList: employees ?? before.rosterEmployeeList,
        // Where nobody was found it says why, if anything.
        rosterRecordsCounts: countMessage || (employees?.length === 0 ? '' : before.rosterRecordsCounts),
      })
      renewPhotos()
    }),
    shifts.then(
      ({ shiftList, rights }) => {
        if (!isLatest()) return
        const before = store.value
        store.set({
          shiftList: shiftList.length ? shiftList : before.shiftList,
          hasNoShifts: false,
          rights: { ...before.rights, ...rights },
        })
      },
      error => {
        if (isLatest() && !isUnseen) store.set({ hasNoShifts: true })
        if (!isAborted(error)) throw error
      },
    ),
  ])
  if (isLatest()) store.set({ loading: undefined })
  // Whoever waits for this would go on with the next login's roster.
  login.throwIfAborted()
  for (const result of results) if (result.status === 'rejected') throw result.reason
}

const aroundToday = (): Days => ({ from: addDays(today(), -30), to: addDays(today(), 30) })

/** Who comes from the menu wants to see what others have changed. */
export const outdateRoster = () => roster().set({ changes: roster().value.changes + 1 })

// An approved request may move a shift or a day off.
decided.listen(outdateRoster)

/** Gets the roster anew with the search and the filters in force, and for `more` days than before. */
export function refreshRoster({ more = oneDay(dayShown()), ...manner }: { more?: Days } & Manner = {}) {
  return load(widened(roster().value.loaded?.days ?? aroundToday(), more), manner)
}

/** Asks only where some of the days aren't loaded yet. */
export async function reach(days: Days, manner?: Manner) {
  if (!isLoaded(days)) await refreshRoster({ more: days, ...manner })
}

const linkLife = 60_000

/** One photo's link opens the whole folder. The roster does without photos too. */
export async function renewPhotos() {
  const store = roster()
  const { imagesObj, rosterEmployeeList } = store.value
  const photo = rosterEmployeeList.find(({ EmployeePhoto }) => EmployeePhoto)?.EmployeePhoto
  if (!photo || (imagesObj && Date.now() - imagesObj.time < linkLife)) return
  const [address = '', right = ''] = (await getSasURL(photo, 'roster').catch(() => '')).split('?')
  const folder = address.slice(0, address.lastIndexOf('/') + 1)
  if (folder) store.set({ imagesObj: { folder, right, time: Date.now() } })
}

export function rosterPhoto({ EmployeePhoto }: RosterEmployee) {
  const { imagesObj } = roster().value
  return imagesObj && EmployeePhoto && `${imagesObj.folder}${EmployeePhoto}?${imagesObj.right}`
}
