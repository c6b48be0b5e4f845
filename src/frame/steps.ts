import { getCompanyCode, getEmployeeCode } from '#base/identity'
import { user } from '#base/user'
import type { Address } from './pages'

const owner = () => user && `${getCompanyCode()}_${getEmployeeCode()}`

/** Writes all at once into a step of the history, which takes a browser long: its number, its user and its place. */
const markStep = (step: number, rest?: object) =>
  history.replaceState({ ...rest, step, owner: owner(), place: Math.random() }, '')

/** Reloads the window. Its user goes on at the address of now, once signed in again. */
export function startAnew() {
  if (user) {
    markStep(history.state.step, { goOn: location.hash.slice(1) })
    history.replaceState(history.state, '', '#user_login')
  }
  // The user has agreed.
  window.onbeforeunload = null
  location.reload()
  // Nothing that waits for this may still change the address.
  return new Promise<never>(() => {})
}

/** Notes in the login page's step where its user wants to go. It is another's address where that user has been there. */
export function goOnAfterLogin(address: string, owner?: string) {
  history.replaceState({ ...history.state, owner, goOn: address }, '')
}

/** Where this user was when the app started anew, or wanted to go before the login. Told once. */
export function addressToGoOn(): Address | undefined {
  const { step, owner: whose, goOn } = history.state ?? {}
  if (goOn) markStep(step)
  return !whose || whose === owner() ? goOn : undefined
}

let lastStep = 0

/** Each step of the history carries its number, which tells how far the user has gone from the page on show. */
export function numberStep(): number {
  const given = history.state?.step
  if (given === undefined) markStep(lastStep + 1, history.state)
  lastStep = given ?? lastStep + 1
  return lastStep
}

/** What takes this step's place takes its number. */
export function freeStep() {
  lastStep--
}

/** Marks this step of the history as the user's. False where it was somebody else's: its address may name their records. */
export function claimStep() {
  const { state } = history
  if (state.owner === owner()) return true
  // A new step keeps what its opener has put into it.
  markStep(state.step, state.owner ? undefined : state)
  return !state.owner
}
