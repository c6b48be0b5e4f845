/*
 * Fetches the salary fitment behind an approval and reads its amounts, remarks and document.
 */
import { microDetails } from '#features/approvals/approvals.server'
import { first, list, number, type Read, record, text } from '#server/read'
import { amount } from '#ui/money'

/** What a candidate is offered. */
const salaryFitment = record({
  /** A year's amounts. */
  salaryInfo: record({
    CandidateName: text,
    CurrentCTC: amount,
    PercentageHike: number,
    CTC: amount,
    GrossSalary: amount,
    VariableAmount: amount,
    SalaryDeviationRemarks: text,
    Remarks: text,
  }),
  salaryBreakup: list(record({ component: text, monthly: amount, yearly: amount })),
  /** The document as a data address. */
  document: text,
})
/**
 * Derived from the reader, so a field added or removed above changes the type for the popup too.
 */
export type SalaryFitment = Read<typeof salaryFitment>

/**
 * Only the first fitment of the reply is used.
 */
export const getSalaryFitmentDetails = microDetails('getSalaryFitmentDetails', first(salaryFitment))
