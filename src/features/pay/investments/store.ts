import { today } from '#base/days'
import { Shared } from '#base/shared'
import { sessionVars } from '#base/vars'
import type { Asked } from '#server/servers'
import { applied, type Draft } from './declaration/draft'
import { getCheckPeriod, getInvestmentDeclarationData, type Period } from './investments.server'
import { type Declaration, declaration } from './records'

declare global {
  interface SessionVars {
    investments: Shared<Investments>
  }
}

interface Investments {
  /** As the service last gave it. */
  stored?: Declaration
  period?: Period
  draft: Draft
  /** The section of the details page. */
  sectionId?: number
  /** The user goes through all sections to declare, and didn't just open one to read it. */
  isWalking?: boolean
}

/** The year's declaration, for as long as the login lasts. */
export const investments = () => (sessionVars.investments ??= new Shared<Investments>({ draft: {} }))

export const storedDeclaration = () => investments().value.stored ?? declaration({})

/** With the changes that aren't sent yet. */
export const currentDeclaration = () => applied(storedDeclaration(), investments().value.draft)

/** Whether the declaration can be changed today. Where the window's days don't tell, the service decides. */
export function isOpen() {
  const { FromDate, ToDate } = investments().value.period ?? {}
  if ((FromDate && today() < FromDate) || (ToDate && ToDate < today())) return false
  return FromDate && ToDate ? true : undefined
}

export const isClosed = () => isOpen() === false

export function changeDraft(change: (draft: Draft) => Draft) {
  const { draft } = investments().value
  investments().set({ draft: { ...draft, ...change(draft) } })
}

/** The draft has reached the service. */
export const settleDraft = () => investments().set({ stored: currentDeclaration(), draft: {} })

let latest = 0

export async function refreshDeclaration(asked?: Asked) {
  const mine = ++latest
  const stored = await getInvestmentDeclarationData(asked)
  if (mine === latest) investments().set({ stored })
  return stored
}

export async function refreshPeriod() {
  const period = await getCheckPeriod()
  investments().set({ period })
}
