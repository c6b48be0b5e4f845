/*
 * Holds the fixed tables that the transfer screens and the approval step read: kinds of action
 * with their reasons and letters, assigned position types, checklist items and day limits.
 * `actionTypeOf` turns an id into a table entry or refuses it, and `lettersOf` builds the choice
 * of letters from such an entry. Other files compare entries by `name`, for example with
 * 'Promotion' or 'Fitment', so renaming an action here changes how it is handled there.
 */
import { refuse } from '#suite/suite'

interface ActionType {
  name: string
  reasons: [id: number, name: string][]
  letter: string
  /** The holder stays where they are. */
  hasNoTarget?: boolean
  hasChecklist?: boolean
}

/** The reason of a deputation that brings a designation and a payroll organisation. */
export const higherScale = 1024

const moves: ActionType['reasons'] = [
  [31, 'Business need'],
  [32, 'Own request'],
]

export const actionTypes: Record<number, ActionType> = {
  3: { name: 'Transfer', reasons: moves, letter: 'Transfer order', hasChecklist: true },
  4: {
    name: 'Promotion',
    reasons: [
      [41, 'Merit'],
      [42, 'Seniority'],
    ],
    letter: 'Promotion letter',
  },
  13: {
    name: 'Fitment',
    reasons: [
      [131, 'Market correction'],
      [132, 'After a promotion'],
    ],
    letter: 'Salary revision letter',
    hasNoTarget: true,
  },
  1004: {
    name: 'Deputation',
    reasons: [
      [1023, 'Project work'],
      [higherScale, 'Deputation on a higher scale'],
      [1025, 'Standing in for somebody'],
    ],
    letter: 'Deputation order',
    hasChecklist: true,
  },
  1011: { name: 'Inter Circle Transfer', reasons: moves, letter: 'Transfer order' },
  1012: { name: 'Intra Circle Transfer', reasons: moves, letter: 'Transfer order' },
  1013: { name: 'Intra Org Transfer', reasons: moves, letter: 'Transfer order' },
  1015: { name: 'Posting', reasons: moves, letter: 'Posting order' },
  1019: {
    name: 'Grade change',
    reasons: [[191, 'Yearly review']],
    letter: 'Grade change letter',
    hasNoTarget: true,
  },
}

/**
 * Takes 4 and '4' alike. A missing id becomes NaN, finds no entry and is refused, as is the 0 of
 * the form's 'Select' row.
 */
export const actionTypeOf = (id: unknown) =>
  actionTypes[Number(id)] ?? refuse('This action type does not exist.')

export const lettersOf = ({ letter }: ActionType) => [
  { letterId: 1, letterName: letter },
  { letterId: 2, letterName: 'Office memo' },
]

export const assignedTypes = [
  { id: 1, typeCode: 'REG', typeDesc: 'Regular' },
  { id: 2, typeCode: 'ADD', typeDesc: 'Additional Charge' },
  { id: 3, typeCode: 'INT', typeDesc: 'In Transit' },
]

/**
 * The names are also keys: an approval re-decides the items whose name ends in 'Relocation' and
 * carries the others over.
 */
export const checklistItems = [
  { id: 1, checklistName: 'LeaveRelocation', attributes: 'Leave Group,Calendar Group, ' },
  { id: 2, checklistName: 'ClaimRelocation', attributes: 'Claim Group,' },
  { id: 3, checklistName: 'Handover of assets', attributes: null },
]

export const daysBack = 30
export const daysAhead = 90

/**
 * The screen type is looked at first, so E1005 gets 1 on that screen and 5 elsewhere; employees
 * outside the table get 0.
 */
export const assignPosOf = (employee: string, screenType?: string) =>
  screenType === 'IntraOrgTransferInitiation' ? 1 : ({ E1005: 5, E1007: 10 }[employee] ?? 0)
