import { Happening } from '#base/happening'
import { getEmployeeName } from '#base/identity'
import { t } from '#base/translate'
import { badge, type Tone } from '#ui/badge'
import { dayText } from '#ui/dayName'
import { type Certificate, certificate, LCStatus } from './lifeCertificate.server'

/** A certificate was handed in. */
export const onHandedIn = new Happening()

const statuses: Record<number, [Tone, string]> = {
  [LCStatus.notStarted]: ['secondary', 'Not started'],
  [LCStatus.pending]: ['warning', 'Pending'],
  [LCStatus.rejected]: ['danger', 'Rejected'],
  [LCStatus.approved]: ['success', 'Approved'],
}

export const statusName = ({ status = -1 }: Certificate) => statuses[status]?.[1] ?? 'Unknown'

export const certificateBadge = (certificate: Certificate) =>
  badge(statuses[certificate.status ?? -1]?.[0] ?? 'secondary', statusName(certificate))

export const canSubmit = (certificate?: Pick<Certificate, 'status'>) =>
  certificate?.status === LCStatus.notStarted || certificate?.status === LCStatus.rejected

/** The pensioner's own, as against a family pensioner's. */
export const isOwn = ({ beneficiary }: Pick<Certificate, 'beneficiary'>) =>
  beneficiary.toLowerCase() === 'self'

const notStarted = certificate({ beneficiary: 'self', status: LCStatus.notStarted })

/** How each beneficiary's certificate stands after this year's requests. Who has sent none yet may have no record. */
export function latestOf(requests: Certificate[]) {
  const latest = new Map<string, Certificate>()
  for (const one of requests) {
    const name = one.beneficiary.toLowerCase()
    if ((latest.get(name)?.registrationId ?? 0) <= (one.registrationId ?? 0)) latest.set(name, one)
  }
  const all = [...latest.values()]
  const isOwnKnown = all.some(
    one => isOwn(one) || one.status === LCStatus.notStarted || one.beneficiary === getEmployeeName(),
  )
  return isOwnKnown ? all : [notStarted, ...all]
}

/** Who lives, by this certificate: for a family pension not the pensioner on record. */
export const provenName = (certificate: Certificate & { employeeName: string }) =>
  isOwn(certificate) ? certificate.employeeName : certificate.beneficiary

export const pensionType = (certificate: Certificate) =>
  t(isOwn(certificate) ? 'Pensioner' : 'Family Pensioner')

export const submissionDate = ({ registrationDate }: Certificate) =>
  registrationDate === undefined ? '-' : dayText(registrationDate)
