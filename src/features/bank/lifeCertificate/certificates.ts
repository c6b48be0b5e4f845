import { badge, type Tone } from '#ui/badge'
import { dayText } from '#ui/dayName'
import type { Certificate } from './lifeCertificate.server'

export const LCStatus = { notStarted: 0, pending: 1, rejected: 2, approved: 3 } as const

const statuses: Record<number, [Tone, string]> = {
  [LCStatus.notStarted]: ['secondary', 'Not started'],
  [LCStatus.pending]: ['warning', 'Pending'],
  [LCStatus.rejected]: ['danger', 'Rejected'],
  [LCStatus.approved]: ['success', 'Approved'],
}

export const statusName = ({ status = -1 }: Certificate) => statuses[status]?.[1] ?? 'Unknown'

export const statusBadge = (certificate: Certificate) =>
  badge(statuses[certificate.status ?? -1]?.[0] ?? 'secondary', statusName(certificate))

export const canSubmit = (certificate?: Pick<Certificate, 'status'>) =>
  certificate?.status === LCStatus.notStarted || certificate?.status === LCStatus.rejected

/** The pensioner's own, as against a family pensioner's. */
export const isOwn = ({ beneficiary }: Pick<Certificate, 'beneficiary'>) =>
  beneficiary.toLowerCase() === 'self'

export const pensionType = (certificate: Certificate) =>
  isOwn(certificate) ? 'Pensioner' : 'Family Pensioner'

export const submissionDate = ({ registrationDate }: Certificate) =>
  registrationDate === undefined ? '-' : dayText(registrationDate)
