/*
 * Reads the current and revised salary of a transfer, generates a new breakup, and stages or
 * clears a revision. The same reader, salaries, serves the first two calls, so both drop doubles
 * alike. Rows carry their original form along, because saving sends that back and not the parsed
 * fields.
 */
import { type Id, id, keeping, list, map, type Read, record, text, unread } from '#server/read'
import { microService } from '#server/servers'
import { amount } from '#ui/money'
import { firstOfEach } from '../doubles'

const salaryRow = keeping(
  record({ headCode: text, payHeadDescription: text, monthlyRate: amount, yearlyValue: amount }),
)
export type SalaryRow = Read<typeof salaryRow>

/**
 * Code and description together identify a pay head, so two rows with the same code but different
 * descriptions both stay.
 */
export const headOf = ({ headCode, payHeadDescription }: SalaryRow) => `${headCode}|${payHeadDescription}`

/** The revised CTC is the last row but one, as the rows come. */
export const salaries = map(
  record({ lstCurrentSalary: list(salaryRow), lstRevisedSalary: list(salaryRow) }),
  ({ lstCurrentSalary, lstRevisedSalary }) => {
    // Must be read from the raw list, since dropping doubles can shift which row is last but one.
    // With fewer than two rows, or a value of 0, the CTC ends up empty.
    const ctc = lstRevisedSalary.at(-2)?.yearlyValue
    return {
      current: firstOfEach(lstCurrentSalary, headOf),
      revised: firstOfEach(lstRevisedSalary, headOf),
      annualCTCAmount: ctc && !ctc.eq(0) ? ctc.toFixed(0) : '',
    }
  },
)
export type Salaries = Read<typeof salaries>

/** The transfer that a salary belongs to. */
export interface SalaryQuestion {
  PositionCode: string
  ActionTypeID: Id
}

export const getPositionCodeSalaryDetails = (question: SalaryQuestion) =>
  microService.get('getPositionCodeSalaryDetails', question, salaries)

/**
 * Gives just the revised rows; the caller already holds the CTC that it asked for.
 */
export const generateSalaryBreakup = (question: SalaryQuestion, AnnualCTC: string) =>
  microService.get(
    'generateSalaryBreakup',
    { ...question, AnnualCTC },
    map(salaries, ({ revised }) => revised),
  )

/** Stages the structure under an id, which the transfer then names. */
export const saveRevisedSal = (question: SalaryQuestion, AnnualCTC: string, lstRevisedSalary: SalaryRow[]) =>
  microService.post(
    'saveRevisedSal',
    { ...question, AnnualCTC, lstRevisedSalary: lstRevisedSalary.map(({ asCame }) => asCame) },
    map(record({ id, message: text }), staged => ({ ...staged, isSaved: !!staged.id })),
  )

export const posCodeClearRevisedSal = (PositionCode: string) =>
  microService.post('posCodeClearRevisedSal', { PositionCode }, unread, { anyCode: true })
