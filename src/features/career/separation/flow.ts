import { getEmployeeCode as getOwnCode } from '#base/identity'
import { sessionVars } from '#base/vars'
import type { ApprovalRecord } from '#features/approvals/record'
import { type Address, navigate, reloadPage } from '#frame/pages'
import { randomName } from '#frame/randomName'

/** Whose separation the pages show, and what the user does with it. */
export type Flow =
  | { kind: 'own' }
  | { kind: 'initiate'; code: string }
  | { kind: 'review'; card: ApprovalRecord }
  | { kind: 'hrRevoke'; code: string }

declare global {
  interface SessionVars {
    /** The flows of this login, by the key that their entries in the browser's history carry. */
    eSeparation: Record<string, Flow>
  }
}

export const ownFlow: Flow = { kind: 'own' }

/** The flow belongs to the history's entry: "back" returns to the same person, and a bare address means oneself. */
export function openSeparation(flow: Flow, address: Address, { replace = false } = {}) {
  const isOnShow = location.hash === `#${address}`
  const key = randomName()
  sessionVars.eSeparation = { ...sessionVars.eSeparation, [key]: flow }
  navigate(address, { replace })
  history.replaceState({ ...history.state, eSeparation: key }, '')
  if (isOnShow) reloadPage()
}

export const currentFlow = (): Flow => sessionVars.eSeparation?.[history.state?.eSeparation] ?? ownFlow

export function separatedEmployeeCode(flow: Flow) {
  if (flow.kind === 'own') return getOwnCode()
  return flow.kind === 'review' ? flow.card.employeeCode : flow.code
}

export const checkIsInitiateFlow = ({ kind }: Flow) => kind === 'initiate'

export const cardOf = (flow: Flow) => (flow.kind === 'review' ? flow.card : undefined)

/** The request under review; 0 stands for whatever runs now. */
export const requestIdOf = (flow: Flow) => Number.parseInt(String(cardOf(flow)?.requestId), 10) || 0
