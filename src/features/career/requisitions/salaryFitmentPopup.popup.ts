/*
 * Shows an approver a requisition together with the pay it offers. The record leads through read
 * to the requisition, and body turns its four optional sections into folds, one after the other. A
 * section that is missing is left out without touching the rest. The salary type inside the pay
 * section also decides which unit stands in the labels of the lowest and highest salary.
 */
import type { ApprovalRecord } from '#features/approvals/record'
import { RequestPopup, required } from '#features/approvals/requestPopup'
import { html, nothing, t } from '#frame/view'
import { dayText } from '#ui/dayName'
import { facts } from '#ui/facts'
import { fold } from '#ui/fold'
import { getJobRequisition, type JobRequisition } from './requisitions.server'

/**
 * The keys have to match the salary type letter for letter, and each value begins with a space
 * because it is joined straight to a label.
 */
const units: Record<string, string> = { annually: ' (in Lacs)', monthly: " (in 000's)" }

/** A position to be filled, with the pay that it offers. */
export default class SalaryFitmentPopup extends RequestPopup<JobRequisition> {
  protected readonly heading = 'Requisition'
  protected override readonly screen = ['salaryFitment', 'salaryFitmentPopup'] as const

  protected async read(record: ApprovalRecord) {
    return required(await getJobRequisition(record))
  }

  protected body(requisition: JobRequisition) {
    const { positionProperties: position, attibutesDetails, positionDescription: job } = requisition
    const pay = requisition.compensationAndBenefits
    // Both fallbacks end in an empty unit: no pay section gives the key '', and an unlisted type
    // finds nothing. So "annually" makes the label "Min Salary (in Lacs)", while "weekly" leaves
    // it at "Min Salary".
    const unit = units[pay?.salaryType ?? ''] ?? ''
    // The average budget is text and is compared as a number, so "0", "0.00" and an empty text all
    // count as zero and give facts a false in place of the value. Text that is no number, such as
    // "12 Lacs", becomes NaN, differs from zero and is kept. The attributes become an object keyed
    // by their type: of two with the same type the later value stands, and one without a type
    // passes its empty type on as the value.
    return html`
      ${
        position
          ? html`${position.requisitionTitle ? html`<h2 class="mt-2">${position.requisitionTitle}</h2>` : nothing}
              ${fold(
                t('Positions Properties'),
                facts({
                  'Reference Code': position.referenceCode,
                  'Employment Type': position.employmentType,
                  'Position Type': position.positionType,
                  'Interview Process': position.interviewProcess,
                  'Average CTC Budget': Number(position.averageBudget) !== 0 && position.averageBudget,
                  'Intended DOJ': dayText(position.intendedDOJ),
                  'Created Date': dayText(position.createdDate),
                  Indent: position.requisitionNumber,
                  'Video Resume': position.videoResume,
                }),
              )}`
          : nothing
      }
      ${
        attibutesDetails
          ? fold(
              t('Attributes for Planning'),
              html`<p>
                  <b class="d-inline">${t('Note:')}</b>
                  ${t('Those attributes on which template configuration is done will be mandatory for creating the job description or requisition.')}
                </p>
                ${facts(
                  Object.fromEntries(
                    attibutesDetails.map(({ attributeTypeDescription, attributeValue }) => [
                      attributeTypeDescription,
                      attributeTypeDescription && attributeValue,
                    ]),
                  ),
                )}`,
              false,
            )
          : nothing
      }
      ${
        job
          ? fold(
              t('Position Description'),
              facts({
                'Functional Area': job.functionalArea,
                Gender: job.gender,
                'Job Reference Title': job.jobReferenceTitle,
                'Job Title': job.jobTitle,
                'Min Experience (in yrs)': job.minExperience,
                'Max Experience (in yrs)': job.maxExperience,
                'Min Age (in yrs)': job.minAge,
                'Max Age (in yrs)': job.maxAge,
                'Min Relative Exp (in yrs)': job.minRelativeExp,
                'Max Relative Exp (in yrs)': job.maxRelativeExp,
                Qualifications: job.qualifications.join(', '),
              }),
              false,
            )
          : nothing
      }
      ${
        pay
          ? fold(
              t('Compensation and Benefits'),
              facts({
                'Salary Type': pay.salaryType,
                [`Min Salary${unit}`]: pay.minSalary,
                [`Max Salary${unit}`]: pay.maxSalary,
              }),
              false,
            )
          : nothing
      }`
  }
}
