import type { Id } from '#server/read'
import { shiftLabel } from '../parts'
import { shiftsToGive } from '../store'
import {
  applyRosterPattern,
  applyRosterShift,
  applyRosterWoPattern,
  type Pattern,
  type RosterTarget,
  type SavedRow,
  type WeeklyOffPattern,
} from './actions.server'
import { patternResult, type RosterResult, shiftResult } from './results'
import type { RosterStep } from './send'

export const noPatterns = 'There is no pattern available, please create pattern'
export const patternsRefused = 'Something went wrong in fetching patterns, please try again'

/** A shift to give, or one with which a pattern can start. */
interface Block {
  /** The shifts may come anew while the form is open: their places in the list tell nothing. */
  id: string
  label: unknown
}

/** What an action form offers, and how it sends what was chosen. */
export interface RosterPlan {
  /** The patterns' codes; a plain shift has none to choose from. */
  patterns?: string[]
  /** What stands over the blocks. */
  heading: string
  /** What stands under them. */
  hint?: string
  blocksOf: (pattern: string) => Block[]
  /** A pattern without a chosen `block` starts with its first one. */
  step: (target: RosterTarget, pattern: string, block: string) => RosterStep<RosterResult>
}

export const shiftStep = (target: RosterTarget, shiftId: Id): RosterStep<RosterResult> => ({
  request: () => applyRosterShift(target, shiftId).then(shiftResult),
  refused: 'Something went wrong in assigning shift, please try again',
  failed: 'Unable to apply shift, please try again.',
})

const patternStep = (send: () => Promise<SavedRow | undefined>): RosterStep<RosterResult> => ({
  request: () => send().then(row => row && patternResult(row)),
  refused: patternsRefused,
  failed: 'Unable to Apply Pattern, please try again.',
})

export function shiftPlan(): RosterPlan {
  const shifts = shiftsToGive()
  return {
    heading: 'Shift',
    blocksOf: () => shifts.map(shift => ({ id: shift.ShiftId, label: shiftLabel(shift) })),
    step: (target, _, block) => shiftStep(target, shifts.find(({ ShiftId }) => ShiftId === block)!.sentId),
  }
}

export function patternPlan(patterns: Pattern[] = []): RosterPlan {
  const shiftsOf = (code: string) => patterns.find(({ RosterCode }) => RosterCode === code)?.ShiftsList ?? []
  return {
    patterns: patterns.map(({ RosterCode }) => RosterCode),
    heading: 'Start with',
    hint: 'It starts with the first unless you choose another.',
    blocksOf: code =>
      shiftsOf(code).map(({ ShiftName }, index) => ({
        id: String(index),
        label: `${index + 1}. ${ShiftName}`,
      })),
    step: (target, code, block) =>
      patternStep(() => applyRosterPattern(target, code, shiftsOf(code)[Number(block)])),
  }
}

export const weeklyOffPlan = (patterns: WeeklyOffPattern[]): RosterPlan => ({
  patterns: patterns.map(({ RosterCode }) => RosterCode),
  heading: 'Days off',
  blocksOf: code => [
    { id: code, label: patterns.find(({ RosterCode }) => RosterCode === code)?.Combination || code },
  ],
  step: (target, code) => patternStep(() => applyRosterWoPattern(target, code)),
})
