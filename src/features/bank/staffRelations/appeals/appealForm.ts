/*
 * Holds the blank values of an appeal, the length limits of its texts and the checks for each
 * step. The editor passes in the step on show, its values and whether a file is attached, and gets
 * back a fault or a falsy value for each field. Only the step asked about is checked.
 */
import { type Day, isDay } from '#base/days'
import { type TextRule, textFault } from '#ui/countedText'
import type { Faults } from '#ui/form'
import { type Keyed, rowFaults, withKey } from '../boundRows'
import { pastDayFault } from '../dayFault'
import type { AppealStep } from './appealFacts'
import type { Tenure } from './appeals.server'

// What an appellant fills in, and what each step asks of it.

export type TenureBlock = Tenure & Keyed

/**
 * The id 0 marks a tenure that the server hasn't stored yet.
 */
export const emptyTenure = (): TenureBlock =>
  withKey({ tenureId: 0, scale: '', branch: '', fromDate: '', toDate: '' })

/**
 * A function, so that each form starts with its own row and key.
 */
export const emptyAppeal = () => ({
  tenures: [emptyTenure()],
  kind: '',
  caseId: '',
  isSuspended: '',
  suspensionDate: '',
  revocationDate: '',
  grounds: '',
  hasDocument: '',
})

export type AppealValues = ReturnType<typeof emptyAppeal>

export const scaleRule: TextRule = { name: 'scale', maxLength: 50 }
export const branchRule: TextRule = { name: 'branch', maxLength: 100 }
export const groundsRule: TextRule = { name: 'grounds', maxLength: 2000 }

/**
 * The end's own fault comes first. The order is compared only once the start is a valid day: from
 * 2023-03-31 to 2020-04-01 is a fault, while an end on the start day passes.
 */
const endFault = (start: Day, end: Day) =>
  pastDayFault(end) || (isDay(start) && end < start && 'The end cannot be before the start.')

const tenureFaults = ({ scale, branch, fromDate, toDate }: Tenure) => ({
  scale: textFault(scale, scaleRule),
  branch: textFault(branch, branchRule),
  fromDate: pastDayFault(fromDate),
  toDate: endFault(fromDate, toDate),
})

export function stepFaults(step: AppealStep, values: AppealValues, hasFile: boolean): Faults<AppealValues> {
  const { tenures, kind, caseId, isSuspended, suspensionDate, revocationDate, grounds, hasDocument } = values
  if (step === 'Appellant')
    return { tenures: !tenures.length && 'Please add a tenure.', ...rowFaults(tenures, tenureFaults) }
  // The kind is asked for only after a case is chosen, as its choice isn't on screen before.
  if (step === 'Case')
    return {
      caseId: !caseId && 'Please select a case.',
      kind: !!caseId && !kind && 'Please choose an appeal or a review.',
      isSuspended: !isSuspended && 'Please choose Yes or No.',
      suspensionDate: isSuspended === 'Yes' && pastDayFault(suspensionDate),
      // A suspension may still last.
      revocationDate: isSuspended === 'Yes' && !!revocationDate && endFault(suspensionDate, revocationDate),
    }
  return {
    grounds: textFault(grounds, groundsRule),
    file: hasDocument === 'Yes' && !hasFile && 'Please attach the document.',
  }
}
