/*
 * Holds the goals and sheets that a first-generation company starts with, as short tuples and
 * records. The store turns each record into a full sheet, looking up the people and the policy and
 * giving every goal an id and a status that follows from the sheet's stage.
 */
import type { StoredPolicy } from './policies'
import type { Stage } from './store'

/** Perspective, name, weightage, unit, target; a date is a day of the policy's last quarter. */
export type SampleGoal = [number, string, number, number, (string | number)?]

const output: SampleGoal = [1, 'Raise plant output', 30, 2, 8]

/**
 * Together with the shared output goal of 30, each list adds up to 100: for E1002 that is 30 + 35
 * + 25 + 10.
 */
const own: Record<string, SampleGoal[]> = {
  E1002: [
    [2, 'Cut shift changeover time', 35, 1, 12],
    [2, 'Train two line leads', 25, 0, '02-28'],
    [3, 'Run a 5S drive', 10, 3, 'One drive in each bay'],
  ],
  E1003: [
    [2, 'Lower customer returns', 35, 1, 40],
    [2, 'Pass the ISO audit', 25, 0, '03-15'],
    [3, 'Write the inspection handbook', 10, 3, 'Published and in use'],
  ],
  E1004: [
    [2, 'Keep looms running', 60, 2, 97],
    [3, 'Mentor an apprentice', 10, 3, 'Apprentice certified'],
  ],
  E1005: [
    [2, 'Hold monthly safety drills', 60, 1, 12],
    [3, 'Renew the first-aid posts', 10, 0, '01-31'],
  ],
  E1006: [
    [2, 'Reduce yarn waste', 50, 2, 15],
    [3, 'Learn the dyeing line', 20, 3, 'Signed off by the supervisor'],
  ],
  E1007: [
    [2, 'Count the stock every month', 50, 1],
    [3, 'Label all racks', 20, 0, '03-01'],
  ],
  M1001: [
    [2, 'Commission the new weaving line', 40, 0, '03-20'],
    [2, 'Lower energy cost per metre', 20, 2, 6],
    [3, 'Prepare a successor', 10, 3, 'Named and in training'],
  ],
}

const lastYear: SampleGoal[] = [
  output,
  [2, 'Meet the delivery plan', 60, 2, 95],
  [3, 'Suggest improvements', 10, 1, 4],
]

interface SampleSheet {
  owner: string
  when: StoredPolicy['when']
  stage: Stage
  goals: SampleGoal[]
  frequency?: number
  moderationRating?: string
}

/**
 * An owner without a list, such as E1001, starts with the output goal alone.
 */
const thisYear = (owner: string, stage: Stage): SampleSheet => ({
  owner,
  when: 'this',
  stage,
  goals: [output, ...(own[owner] ?? [])],
})

/** They are appraised by ranges and bands. */
export const shopFloor = ['E1006', 'E1007']

/**
 * The order matters: sheet ids count up from 101 by position, and a request without a frequency
 * gets the first match, which for E1005 is the whole-year sheet.
 */
export const sampleSheets: SampleSheet[] = [
  thisYear('E1001', 'setting'),
  thisYear('E1002', 'approval'),
  thisYear('E1003', 'manager'),
  thisYear('E1004', 'reviewer'),
  { ...thisYear('E1005', 'self'), moderationRating: 'B+' },
  { ...thisYear('E1005', 'setting'), moderationRating: 'B+', frequency: 2 },
  thisYear('E1006', 'manager'),
  thisYear('E1007', 'setting'),
  thisYear('M1001', 'self'),
  { owner: 'E1001', when: 'last', stage: 'setting', goals: lastYear },
  { owner: 'E1001', when: 'next', stage: 'setting', goals: [output] },
  ...Object.keys(own).map((owner): SampleSheet => ({ owner, when: 'last', stage: 'done', goals: lastYear })),
]
