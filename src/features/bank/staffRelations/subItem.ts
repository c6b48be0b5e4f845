import type { TemplateResult } from '#frame/view'
import type { Typing } from '#ui/typing'
import type { SubTab } from '../subTabs'

/** What some users have and others lack: a team, HR's rights, a seat in one of the offices that handle appeals. */
export type Grant = 'team' | 'hr' | 'lho' | 'da' | 'cc' | 'closed' | 'admin'

/** What the controls above a list hold. */
export interface CaseQuestion {
  /** The search text or the employee's number, as typed. */
  text: string
  choice: string
  /** Counted from 1. */
  page: number
}

/** A row of a list. It calls `reload` once it has changed its case. */
export type CaseCard = (reload: () => unknown) => TemplateResult

export interface SubItem extends SubTab {
  /** One of these opens the sub-tab; it is everybody's where none is named. */
  needs?: Grant[]
  /** The first that the user may see is chosen at the start. */
  choices?: { value: string; label: string; needs?: Grant[] }[]
  search?: { label: string; typing?: Typing }
  /** In place of the search: the list waits until an employee's number of so many digits is fetched. */
  leastDigits?: (choice: string) => number | undefined
  hasStatusFilter?: boolean
  /** Stands above the list. */
  head?: (text: string, reload: () => unknown) => TemplateResult
  /** The sub-tab's main button. Gives whether the list has changed. */
  action?: { label: string; run: () => Promise<boolean | undefined> }
  empty?: string
  list: (question: CaseQuestion) => Promise<CaseCard[]>
}

/** A kind of case. */
export interface CaseItem {
  title: string
  detail: string
  icon: TemplateResult
  /** Runs when its page opens, and finds what the user may see there. */
  start: () => Promise<Grant[]>
  subItems: SubItem[]
}

export const granted = <T extends { needs?: Grant[] }>(rows: T[], grants: Grant[]) =>
  rows.filter(({ needs }) => !needs || needs.some(grant => grants.includes(grant)))

/** Most lists send a search text only from three characters on. */
export const searched = (text: string) => (text.trim().length >= 3 ? text : undefined)

/** A card's action that opens a popup; the list is fetched anew where that has changed the case. */
export const reloading = (reload: () => unknown, open: () => Promise<boolean | undefined>) => async () => {
  if (await open()) reload()
}
