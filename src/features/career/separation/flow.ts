import { getEmployeeCode as getOwnCode } from '#base/identity'
import { sessionVars } from '#base/vars'
import type { ApprovalRecord } from '#features/approvals/record'
import { type Address, navigate } from '#frame/pages'

const kinds = ['initiate', 'review', 'hrRevoke'] as const

/** Whose separation the pages show, and what the user does with it. */
export interface Flow {
  kind: 'own' | (typeof kinds)[number]
  /** The employee's code; in a review the request's id. */
  id: string
}

declare global {
  interface SessionVars {
    /** The requests that were opened for review, by their ids. */
    eSeparation: Record<string, ApprovalRecord>
  }
}

export const ownFlow: Flow = { kind: 'own', id: '' }

/** The flow stands in the address: whatever leads back there leads to the same person, and a bare address means oneself. */
export function openSeparation({ kind, id }: Flow, address: Address, { replace = false } = {}) {
  const whose = kind === 'own' ? '' : `/${kind}/${encodeURIComponent(id)}`
  navigate(`${address}${whose}` as Address, { replace })
}

export function reviewSeparation(card: ApprovalRecord, address: Address) {
  const id = String(card.id)
  sessionVars.eSeparation = { ...sessionVars.eSeparation, [id]: card }
  openSeparation({ kind: 'review', id }, address)
}

export function currentFlow(): Flow {
  const [, given, id = ''] = location.hash.split('/')
  const kind = kinds.find(one => one === given)
  return kind ? { kind, id: decodeURIComponent(id) } : ownFlow
}

/** Nothing after a new start of the app: then the request has to be opened again. */
export const cardOf = ({ kind, id }: Flow) => (kind === 'review' ? sessionVars.eSeparation?.[id] : undefined)

export function separatedEmployeeCode(flow: Flow) {
  if (flow.kind === 'own') return getOwnCode()
  return flow.kind === 'review' ? (cardOf(flow)?.employeeCode ?? '') : flow.id
}

export const checkIsInitiateFlow = ({ kind }: Flow) => kind === 'initiate'

/** The request under review; 0 stands for whatever runs now. */
export const requestIdOf = (flow: Flow) => Number.parseInt(String(cardOf(flow)?.requestId), 10) || 0
