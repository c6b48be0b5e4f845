/*
 * Turns the numeric states of a request and of its payment into coloured, labelled badges, and its
 * type and duration into words. The named ids fill the table, so code that tests a state and the
 * badge that shows it share one number.
 */
import { html, nothing, t } from '#frame/view'
import { badge, type Tone } from '#ui/badge'
import type { RequestRow } from './requests.server'

interface Status {
  id: number
  label: string
  tone: Tone
}

export const underProcess = 1
export const rejected = 3
export const withdrawn = 4

export const transactionStatus: Status[] = [
  { id: 0, label: 'Draft', tone: 'secondary' },
  { id: underProcess, label: 'Under process', tone: 'warning' },
  { id: 2, label: 'Approved', tone: 'success' },
  { id: rejected, label: 'Rejected', tone: 'danger' },
  { id: withdrawn, label: 'Withdrawn', tone: 'dark' },
]

const scholarshipPaymentStatus: Status[] = [
  { id: 0, label: 'Payment pending', tone: 'warning' },
  { id: 1, label: 'Paid', tone: 'success' },
]

/**
 * The same id means different things in the two tables: 1 is "Under process" for an approval and
 * "Paid" for a payment. An id that the given table lacks, or undefined, draws nothing.
 */
function badgeOf(statuses: Status[], id: number | undefined) {
  const status = statuses.find(one => one.id === id)
  return status ? badge(status.tone, status.label) : nothing
}

export const statusBadges = (of: Pick<RequestRow, 'approvalStatusId' | 'paymentStatus'>) =>
  html`<div class="d-flex flex-wrap gap-2">
    ${badgeOf(transactionStatus, of.approvalStatusId)} ${badgeOf(scholarshipPaymentStatus, of.paymentStatus)}
  </div>`

export const requestTypeName = (requestType: number | undefined) => (requestType === 1 ? 'New' : 'Renewal')

export const durationName = (years: number) => `${years} ${t(years === 1 ? 'year' : 'years')}`
