/** The parts of a claim that only some types have. */
type Block = 'year' | 'dates' | 'books' | 'honorarium'

interface CourseType {
  code: string
  name: string
  /** What a request names: a month or a year from a list, or a day. */
  period: 'month' | 'year' | 'day'
  periodLabel: string
  blocks: Block[]
  dateLabel: string
  /** Where the approver's differs. */
  approverDateLabel?: string
  feeLabel: string
}

const usual: Omit<CourseType, 'code' | 'name' | 'period' | 'periodLabel'> = {
  blocks: ['dates', 'books', 'honorarium'],
  dateLabel: 'Date of Exam',
  feeLabel: 'Course Fee',
}

export const courseTypes: CourseType[] = [
  { ...usual, code: '1', name: 'New', period: 'month', periodLabel: 'Proposed Exam Month' },
  {
    ...usual,
    code: '2',
    name: 'Course Fee Renewal',
    period: 'day',
    periodLabel: 'Course Fee Renewal Date',
    dateLabel: 'Date of Renewal',
  },
  {
    code: '3',
    name: 'Membership Fee Renewal',
    period: 'day',
    periodLabel: 'Membership Renewal Date',
    blocks: ['dates'],
    dateLabel: 'Date of Renewal',
    approverDateLabel: 'Date of Exam / Date of Renewal',
    feeLabel: 'Course Fee / Renewal Fees',
  },
  {
    ...usual,
    code: '5',
    name: 'Maintenance',
    period: 'year',
    periodLabel: 'Maintenance fees for year',
    blocks: ['year', 'honorarium'],
  },
]

/** Any other code counts as a new course. */
export const courseTypeOf = (code: string) => courseTypes.find(type => type.code === code) ?? courseTypes[0]!
