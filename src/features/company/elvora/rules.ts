import { type Id, isSameId } from '#server/read'
import type { Search, Ticket } from './elvora.server'
import type { Category, Choice, Coupling, Status, SubCategory } from './masters.server'

/** Those who work on tickets; all others only raise them. */
export const isDesk = (usertype: string) => ['hrDesk', 'Maker', 'Checker'].includes(usertype)

/** What a ticket has in a master: by its id, or by its name where the ticket doesn't tell the id. */
const rowOf = <T extends Choice>(all: T[] = [], id: Id, name: string) =>
  all.find(({ value }) => isSameId(value, id)) ?? all.find(({ label }) => label === name)

type Standing = Pick<Ticket, 'statusid' | 'statusname' | 'priorityId' | 'priorityDesc' | 'rcaName'>

/** The master says what closes a ticket for good. */
export const ticketStatusOf = ({ statusid, statusname }: Standing, all?: Status[]) =>
  rowOf(all, statusid, statusname)

export const priorityOf = ({ priorityId, priorityDesc }: Standing, all?: Choice[]) =>
  rowOf(all, priorityId, priorityDesc)

export const causeOf = ({ rcaName }: Standing, all?: Choice[]) => rowOf(all, '', rcaName)

/** The ticket's category: the one that its sub-category belongs to. */
export const categoryOf = (
  { subCategoryID, categoryName }: Pick<Ticket, 'subCategoryID' | 'categoryName'>,
  all: Category[],
) =>
  all.find(({ subCategories }) => subCategories.some(({ value }) => isSameId(value, subCategoryID))) ??
  all.find(({ label }) => label === categoryName)

/** What an update asks for beside priority and status. */
export const closingRules = (isfinalclose: boolean, usertype: string) => ({
  asksCause: isfinalclose,
  asksConsent: isfinalclose && usertype === 'Checker',
  keepsCause: isfinalclose && ['Maker', 'Checker'].includes(usertype),
})

/** The rows whose id, name or code holds the text, in their own order. */
export const lookUp = <T extends { value: Id; label: string; code?: string }>(rows: T[], text: string) =>
  rows.filter(({ value, label, code = '' }) =>
    [value, label, code].some(known => String(known).toLowerCase().includes(text.toLowerCase())),
  )

/** Only the second attribute can follow another one, the first. */
export const followsFirst = (attributes: Choice[], couplings: Coupling[], position: number) =>
  position === 1 &&
  couplings.some(({ attributeTypeChildID }) => isSameId(attributeTypeChildID, attributes[1]?.value))

export const noFilter = {
  categories: [] as Category[],
  subCategories: [] as SubCategory[],
  priority: '',
  status: '',
  from: '',
  to: '',
}
export type Filter = typeof noFilter

export const isFiltered = ({ categories, priority, status, from }: Filter) =>
  !!(categories.length || priority || status || from)

export const searchOf = ({ categories, subCategories, priority, status, from, to }: Filter): Search => ({
  CategoryId: categories.map(({ value }) => value).join(),
  SubCategoryId: subCategories.map(({ value }) => value).join(),
  Priority: priority,
  Status: status,
  FromDate: from,
  ToDate: to,
})

/** Those of the choices that are chosen, in the order of the choices. */
export const chosenAmong = <T extends { value: Id }>(choices: T[], chosen: T[]) =>
  choices.filter(choice => chosen.some(({ value }) => isSameId(value, choice.value)))
