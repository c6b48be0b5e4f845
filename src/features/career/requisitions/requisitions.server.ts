/*
 * Describes the two answers that the requisition popups show and exports one call for each. A call
 * joins a name to a reader through microDetails; a popup gives it the approval record and passes
 * the result through required. The types are derived from the readers, so a field that is added or
 * changed there reaches the popups' types without a second edit.
 */
import { microDetails } from '#features/approvals/approvals.server'
import { requestDay } from '#features/approvals/record'
import { first, list, number, optional, type Read, type Reader, record, text } from '#server/read'
import { amount } from '#ui/money'

/** An empty salary keeps its row; only a missing one has none. */
const shownSalary: Reader<string> = value => (value === '' ? '-' : text(value))

/** A position to be filled, with the pay that it offers. */
const jobRequisition = record({
  positionProperties: optional(
    record({
      requisitionTitle: text,
      referenceCode: text,
      employmentType: text,
      positionType: text,
      interviewProcess: text,
      averageBudget: text,
      intendedDOJ: requestDay,
      createdDate: requestDay,
      requisitionNumber: text,
      videoResume: text,
    }),
  ),
  attibutesDetails: optional(list(record({ attributeTypeDescription: text, attributeValue: text }))),
  positionDescription: optional(
    record({
      functionalArea: text,
      gender: text,
      jobReferenceTitle: text,
      jobTitle: text,
      minExperience: number,
      maxExperience: number,
      minAge: number,
      maxAge: number,
      minRelativeExp: number,
      maxRelativeExp: number,
      qualifications: list(text),
    }),
  ),
  compensationAndBenefits: optional(
    record({
      /** "annually" or "monthly". */
      salaryType: text,
      minSalary: shownSalary,
      maxSalary: shownSalary,
    }),
  ),
})
/**
 * The four sections are each optional, so code that uses one has to test for it first, as the
 * salary popup does.
 */
export type JobRequisition = Read<typeof jobRequisition>

export const getJobRequisition = microDetails('getJobRequisition', first(jobRequisition))

/** A position that a department plans. */
const plannedPosition = record({
  position: text,
  department: text,
  location: text,
  positions: number,
  budget: amount,
  neededFrom: requestDay,
  reason: text,
  assets: list(record({ AssetName: text })),
})
/**
 * Assets arrive here unfiltered, whatever their names; the popup decides which of them it can
 * show.
 */
export type PlannedPosition = Read<typeof plannedPosition>

export const getPlannedPosition = microDetails('getPlannedPosition', first(plannedPosition))
