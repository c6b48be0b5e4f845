import type { getDocumentsDetails } from '#features/profile/documents/documents.server'
import { personInCare } from '#suite/company'
import { addressOf, samples } from '#suite/files'
import { type Answers, refuse } from '#suite/suite'
import type { SentFor } from '#suite/wanted'

const linkTo = (name: string) => `${addressOf(name)}?sig=listed`

const appointment: SentFor<typeof getDocumentsDetails>[number] = {
  type: 'Letter',
  uploadedOn: '03 Jun 2019',
  name: 'Appointment letter',
  description: 'Signed on joining',
  fileName: 'Letter of appointment.pdf',
  downloadFileName: linkTo('Letter of appointment.pdf'),
  isActionable: 'True',
}

const others: SentFor<typeof getDocumentsDetails> = [
  {
    type: 'Certificate',
    uploadedOn: '10 Jun 2019',
    name: 'Degree',
    description: 'B.E. Textile Technology, with the marks of the last year',
    fileName: 'Degree scroll.pdf,Degree_certificate_and_marks_Priya_Nair_2012.pdf',
    downloadFileName: linkTo('Degree scroll.pdf'),
    isActionable: 'true',
  },
  {
    type: 'Medical',
    uploadedOn: '14 Sep 2026',
    name: 'Health check',
    description: null,
    fileName: 'report.v2.PDF',
    downloadFileName: linkTo('report.v2.PDF'),
    isActionable: 'TRUE',
  },
  {
    type: 'Verification',
    uploadedOn: '28 Jun 2019',
    name: 'Background check',
    description: 'Kept by HR',
    fileName: 'Background check.pdf',
    downloadFileName: linkTo('Background check.pdf'),
    isActionable: 'false',
  },
  {
    type: 'Agreement',
    uploadedOn: null,
    name: 'Service bond',
    description: 'On paper only',
    fileName: 'Service bond.pdf',
    downloadFileName: null,
    isActionable: 'true',
  },
]

export const microService: Answers['microService'] = {
  getDocumentDetailsMservice({ company, person, query }) {
    const { code } = personInCare(company, person, query.EmployeeCode)
    if (!query.Role) refuse('The role is missing.')
    if (code === 'E1010') return []
    return code === 'E1001' ? [appointment, ...others] : [appointment]
  },
}

export const files = samples(
  'Letter of appointment.pdf',
  'Degree scroll.pdf',
  'Degree_certificate_and_marks_Priya_Nair_2012.pdf',
  'report.v2.PDF',
)
