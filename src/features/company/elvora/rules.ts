import { holding } from '#base/plainText'
import { type Id, isSameId } from '#server/read'
import type { ElvoraSearch, ElvoraTicket } from './elvora.server'
import type {
  ElvoraCategory,
  ElvoraChoice,
  ElvoraCoupling,
  ElvoraStatus,
  SubCategory,
} from './masters.server'

/** Those who work on tickets; all others only raise them. */
export const isDesk = (usertype: string) => ['hrDesk', 'Maker', 'Checker'].includes(usertype)

/** What a ticket has in a master: by its id, or by its name where the ticket doesn't tell the id. */
const rowOf = <T extends ElvoraChoice>(all: T[] = [], id: Id, name: string) =>
  all.find(({ value }) => isSameId(value, id)) ?? all.find(({ label }) => label === name)

type Standing = Pick<ElvoraTicket, 'statusid' | 'statusname' | 'priorityId' | 'priorityDesc' | 'rcaName'>

/** The master says what closes a ticket for good. */
export const ticketStatusOf = ({ statusid, statusname }: Standing, all?: ElvoraStatus[]) =>
  rowOf(all, statusid, statusname)

export const ticketPriority = ({ priorityId, priorityDesc }: Standing, all?: ElvoraChoice[]) =>
  rowOf(all, priorityId, priorityDesc)

export const causeOf = ({ rcaName }: Standing, all?: ElvoraChoice[]) => rowOf(all, '', rcaName)

/** The ticket's category: the one that its sub-category belongs to. */
export const categoryOf = (
  { subCategoryID, categoryName }: Pick<ElvoraTicket, 'subCategoryID' | 'categoryName'>,
  all: ElvoraCategory[],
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
export function lookUp<T extends { value: Id; label: string; code?: string }>(rows: T[], text: string) {
  const isFound = holding(text)
  return rows.filter(({ value, label, code = '' }) => isFound(`${value} ${label} ${code}`))
}

/** Only the second attribute can follow another one, the first. */
export const followsFirst = (attributes: ElvoraChoice[], couplings: ElvoraCoupling[], position: number) =>
  position === 1 &&
  couplings.some(({ attributeTypeChildID }) => isSameId(attributeTypeChildID, attributes[1]?.value))

export const noTicketFilter = {
  categories: [] as ElvoraCategory[],
  subCategories: [] as SubCategory[],
  priority: '',
  status: '',
  from: '',
  to: '',
}
export type ElvoraFilter = typeof noTicketFilter

export const isFiltered = ({ categories, priority, status, from }: ElvoraFilter) =>
  !!(categories.length || priority || status || from)

export const searchOf = ({
  categories,
  subCategories,
  priority,
  status,
  from,
  to,
}: ElvoraFilter): ElvoraSearch => ({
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
