/*
 * Gives the data from which the store builds its first goal sheets. Goals are listed by the
 * owner's code, and each owner's weightages add up to 100; a code without a list gets an empty
 * sheet. A date such as '02-28' takes the year of the cycle's last day, so a cycle ending in March
 * 2025 turns it into 2025-02-28. Running and closed cycles each draw on their own list of sheets.
 */
import type { Stage } from './store'

/** Perspective, name, weightage, unit, target; a date is a day of the cycle's last quarter. */
export type SampleGoal = [number, string, number, number, (string | number)?]

/** Each set fits every cycle's perspectives. */
export const sampleGoals: Record<string, SampleGoal[]> = {
  E1001: [
    [11, 'Raise line yield', 50, 2, 96],
    [12, 'Answer complaints sooner', 30, 1, 2],
    [13, 'Learn process control', 20, 3, 'Course passed'],
  ],
  E1002: [
    [11, 'Shorten changeovers', 50, 1, 12],
    [12, 'Ship orders on time', 30, 2, 95],
    [13, 'Train two line leads', 20, 0, '02-28'],
  ],
  E1003: [
    [11, 'Sample more batches', 30, 1, 40],
    [11, 'Pass the food safety audit', 20, 0, '03-15'],
    [12, 'Keep buyers satisfied', 30, 2, 90],
    [13, 'Write the inspection handbook', 20, 3, 'Published and in use'],
  ],
  E1004: [
    [11, 'Keep the ovens running', 50, 2, 97],
    [12, 'Close repair calls', 30, 1, 200],
    [13, 'Mentor an apprentice', 20, 3, 'Apprentice certified'],
  ],
  E1005: [
    [11, 'Hold safety drills', 50, 1, 12],
    [12, 'Host the buyers’ audit', 30, 0, '01-31'],
    [13, 'Train first-aiders', 20, 2, 80],
  ],
  E1006: [
    [11, 'Reduce packing waste', 50, 2, 15],
    [12, 'Label every pallet', 30, 2, 100],
    [13, 'Learn the filling line', 20, 3, 'Signed off by the supervisor'],
  ],
  M1001: [
    [11, 'Commission the new line', 50, 0, '03-20'],
    [12, 'Win two new buyers', 30, 1, 2],
    [13, 'Prepare a successor', 20, 3, 'Named and in training'],
  ],
}

export interface SampleSheet {
  owner: string
  /**
   * The goals' status, the submitted evaluations and the first comment all follow from this stage.
   */
  stage: Stage
  /**
   * Makes the line manager the writer, so that the owner is the one who approves.
   */
  isByManager?: boolean
  /**
   * Counts from 1, which is also the default. A cycle with fewer frequencies leaves the sheet out.
   */
  frequency?: number
  /** Only so many of the owner's goals stand on it yet. */
  goalCount?: number
}

/**
 * The order matters for E1002, who has two sheets: a lookup without a frequency takes the first
 * match, so that of frequency 1 must stay ahead.
 */
export const runningSheets: SampleSheet[] = [
  { owner: 'E1001', stage: 'setting', goalCount: 1 },
  { owner: 'E1002', stage: 'approval' },
  { owner: 'E1003', stage: 'self' },
  { owner: 'E1004', stage: 'manager' },
  { owner: 'E1005', stage: 'done' },
  { owner: 'E1006', stage: 'approval', isByManager: true },
  { owner: 'M1001', stage: 'self' },
  { owner: 'E1002', stage: 'setting', goalCount: 1, frequency: 2 },
  // The others have yet to begin.
  ...['E1007', 'E1008', 'E1009', 'E1010', 'E1011', 'E1012'].map(
    (owner): SampleSheet => ({ owner, stage: 'setting' }),
  ),
]

/**
 * Some stop short of done on purpose of the data: a closed cycle refuses changes, so they stay at
 * their stage.
 */
export const closedSheets: SampleSheet[] = [
  { owner: 'E1001', stage: 'setting' },
  { owner: 'E1002', stage: 'approval' },
  ...['E1003', 'E1004', 'E1005', 'M1001'].map((owner): SampleSheet => ({ owner, stage: 'done' })),
]
