import { addDays, addMonths, type Day, writeDay } from '#base/days'
import { inOneLine } from '#base/lines'
import { html, nothing, t } from '#frame/view'
import { facts } from '#ui/facts'
import { section } from '#ui/section'
import type { Fetched } from '#ui/states'
import { storedFiles } from '../../bank/read/claimParts'
import { claimMoney } from '../../core/money'
import { reimbursementHistory } from '../foldedCard'
import type { Certification } from './courses.server'
import { courseTypeOf } from './courseTypes'
import type { CourseClaim, CourseRequest } from './stored.server'

const written = (day?: Day) => writeDay(day, 'DD/MM/YYYY')

export const honorariumHistory = (history: Fetched<Certification[] | undefined>) =>
  reimbursementHistory(history, [
    { label: t('Name of Certification'), cell: row => row.CourseName || '–' },
    { label: t('Institute/Location'), cell: row => row.Institute },
    { label: t('Completion Date'), cell: row => written(row.CompletionDate) },
    { label: t('Renewal of Course Date'), cell: row => written(row.CourseRenewalDate) },
    { label: t('Renewal of Membership Fee Date'), cell: row => written(row.MembershipRenewalDate) },
  ])

/** A request for a course, to read. */
export function courseRequestDetails(request: CourseRequest, type = courseTypeOf(request.Type)) {
  const values = {
    'Course Type': t(type.name),
    'Course Name': request.CourseName,
    [type.periodLabel]: request.Period || written(request.RenewalDate) || '–',
    'Approving Authority': request.APPROVING_AUTH || t('N/A'),
    'Conducted By': request.CONDUCTED_BY || t('N/A'),
    'NOTE:': request.Note,
    'Approver Remark': request.ApproverRemarks,
  }
  return section({ title: t('Claim Details') }, facts(values, { isInPairs: true }))
}

const hasBond = ({ BondAmount, BondFilePath }: CourseClaim) => !!BondAmount?.gt(0) || BondFilePath.length > 0

/** 24 months, from the first to the last day of a bond; '' for less than two. */
export function bondLength(from?: Day, until?: Day) {
  if (!from || !until) return ''
  const end = addDays(until, 1)
  const months = (day: Day) => Number(day.slice(0, 4)) * 12 + Number(day.slice(5, 7))
  const begun = months(end) - months(from)
  const count = addMonths(from, begun) > end ? begun - 1 : begun
  return count > 1 ? t('{count} months', { count }) : ''
}

function bondDetails(claim: CourseClaim) {
  if (!hasBond(claim)) return nothing
  const values = {
    'Bond Amount': claimMoney(claim.BondAmount),
    'Date of Bond': written(claim.DateOfBond),
    'Bond Expiry Date': inOneLine(
      written(claim.BondExpiryDate),
      bondLength(claim.DateOfBond, claim.BondExpiryDate),
    ),
    'NOTE:': claim.Note,
  }
  return section(
    { title: t('Bond') },
    html`<div class="stack gap-3">${facts(values, { isInPairs: true })} ${storedFiles(claim.BondFilePath)}</div>`,
  )
}

/** A claim for a course, to read, laid out by its type; a screen with labels of its own gives the type. */
export function courseClaimDetails(claim: CourseClaim, type = courseTypeOf(claim.Type)) {
  const inBlock = (block: (typeof type.blocks)[number], value: string) =>
    type.blocks.includes(block) && (value || '–')
  const values = {
    'Course Name': claim.CourseName,
    'Course Type': t(type.name),
    'Receipt No./Invoice No': claim.ReceiptNo,
    'Conducted By': claim.CONDUCTED_BY,
    'Maintenance Fee for year': inBlock('year', claim.YearId),
    [type.dateLabel]: inBlock('dates', written(claim.DateOfExam)),
    'Passing Date': inBlock('dates', written(claim.PassingDate)),
    'Date of Fees Paid': inBlock('dates', written(claim.DateOfFeesPaid)),
    'Approval Obtained From': claim.APPROVING_AUTH,
    'Honorarium Amount': inBlock('honorarium', claimMoney(claim.HonorariumAmount)),
    [type.feeLabel]: claimMoney(claim.CourseFee),
    'Expenses on Books': inBlock('books', claimMoney(claim.ExpensesOnBooks)),
    Total: claimMoney(claim.Total),
    'Actual Course Amount': claimMoney(claim.ActualCourseAmount),
    'GST Course Amount': claimMoney(claim.GSTAmount),
    'NOTE:': !hasBond(claim) && claim.Note,
    'Approver Remark': claim.ApproverRemarks,
  }
  return html`
    ${section({ title: t('Claim Details') }, html`<div class="stack gap-3">${facts(values, { isInPairs: true })} ${storedFiles(claim.FilePath)}</div>`)}
    ${bondDetails(claim)}`
}
