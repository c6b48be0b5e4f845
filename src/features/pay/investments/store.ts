import { financialYear, today } from '#base/days'
import { Shared } from '#base/shared'
import { sessionVars } from '#base/vars'
import { stays } from '#frame/unsent'
import type { AnyView } from '#frame/view'
import { type Asked, quiet } from '#server/servers'
import { Fetched } from '#ui/states'
import { applied, type DeclarationDraft, hasChanges } from './declaration/draft'
import { getCheckPeriod, getInvestmentDeclarationData, type InvestmentPeriod } from './investments.server'
import { declaration, type InvestmentDeclaration } from './records'

declare global {
  interface SessionVars {
    investments: Shared<Investments>
  }
}

interface Investments {
  /** As the service last gave it. */
  stored?: InvestmentDeclaration
  period?: InvestmentPeriod
  draft: DeclarationDraft
  /** The financial year that the draft is for. */
  draftYear?: string
  /** The section of the details page. */
  sectionId?: number
  /** What the user declares: this section alone, or all of them, one after the other. Else they only read. */
  declaring?: 'one' | 'all'
}

/** The year's declaration, for as long as the login lasts. */
export const investments = () => (sessionVars.investments ??= new Shared<Investments>({ draft: {} }))

export const storedDeclaration = () => investments().value.stored ?? declaration({})

const shownYear = () => storedDeclaration().EmployeeDetails.FinYear || financialYear().name

/** The changes that can still be sent: a closed window ends them, and so does another year. */
export function openDraft(): DeclarationDraft {
  const { draft, draftYear } = investments().value
  return isClosed() || draftYear !== shownYear() ? {} : draft
}

/** What was declared and not sent waits for the user's return, whatever they look at meanwhile. */
export const keepDraft = (host: AnyView) =>
  stays<Pick<Investments, 'draft' | 'draftYear'>>(host, 'draft', {
    as: () => 'investments',
    isEntered: true,
    isKept: () => true,
    get() {
      const { draft, draftYear } = investments().value
      return hasChanges(draft) ? { draft, draftYear } : undefined
    },
    set: held => investments().set(held),
  })

/** Changes were made that were not sent in time. */
export const isTooLate = () => hasChanges(investments().value.draft) && !hasChanges(openDraft())

/** With the changes that aren't sent yet. */
export const currentDeclaration = () => applied(storedDeclaration(), openDraft())

/** Whether the declaration can be changed today. Where the window's days don't tell, the service decides. */
export function isDeclarationOpen() {
  const { FromDate, ToDate } = investments().value.period ?? {}
  if ((FromDate && today() < FromDate) || (ToDate && ToDate < today())) return false
  return FromDate && ToDate ? true : undefined
}

export const isClosed = () => isDeclarationOpen() === false

export function changeDraft(change: (draft: DeclarationDraft) => DeclarationDraft) {
  const draft = openDraft()
  investments().set({ draft: { ...draft, ...change(draft) }, draftYear: shownYear() })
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

/** For the pages that show what the dashboard has fetched: where they stay open, it is asked for anew. */
export const keepDeclarationOfNow = (host: AnyView) =>
  new Fetched(host, async () => {
    if (host.hasUpdated) await Promise.all([refreshDeclaration(quiet), refreshPeriod()])
  })
