/*
 * Lists a person's documents and produces the letters that other features send them. sendLetter
 * stores the text through writeLetter, puts an entry before the person's earlier ones and notifies
 * them; the listing then joins these entries with fixed samples. The link in an entry carries the
 * letter's number, by which the file handler finds the text again and makes the PDF on request.
 * Both stores are kept per company.
 */
import { writeDay } from '#base/days'
import type { getDocumentsDetails } from '#features/profile/documents/documents.server'
import { todayOf } from '#suite/calendar'
import { type Company, personInCare, personOf } from '#suite/company'
import { addressOf, samples } from '#suite/files'
import { notify } from '#suite/home/notifications'
import { pdf } from '#suite/pdf'
import { type Answers, kept, refuse } from '#suite/suite'
import type { SentFor } from '#suite/wanted'

const linkTo = (name: string) => `${addressOf(name)}?sig=listed`

/**
 * Also the template for sent letters, which take their type and `isActionable` from it.
 */
const appointment: SentFor<typeof getDocumentsDetails>[number] = {
  type: 'Letter',
  uploadedOn: '03 Jun 2019',
  name: 'Appointment letter',
  description: 'Signed on joining',
  fileName: 'Letter of appointment.pdf',
  downloadFileName: linkTo('Letter of appointment.pdf'),
  isActionable: 'True',
}

/**
 * Rows with different shapes of data: two file names in one string, a missing date, description or
 * link, and the flag in several spellings.
 */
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

/** What each letter that was written says. */
const texts = kept(() => [] as [title: string, lines: string[]][])

/** Where a letter can be read. */
export function writeLetter(company: Company, title: string, lines: string[]) {
  // `push` returns the new length, so one less is the index: the first letter is 0. Letters must
  // never be removed or reordered, or links already sent would open another text.
  const number = texts(company).push([title, lines]) - 1
  return `/suite/files/letters/${number}.pdf?sig=listed`
}

/**
 * By the employee's code, newest letter first.
 */
const sentLetters = kept(() => new Map<string, SentFor<typeof getDocumentsDetails>>())

/** Puts a letter among somebody's documents, and tells them. */
export function sendLetter(company: Company, code: string, title: string, lines: string[]) {
  const letter = {
    ...appointment,
    uploadedOn: writeDay(todayOf(company), 'DD MMM YYYY'),
    name: title,
    description: null,
    fileName: `${title}.pdf`,
    downloadFileName: writeLetter(company, title, lines),
  }
  const letters = sentLetters(company)
  letters.set(code, [letter, ...(letters.get(code) ?? [])])
  notify(personOf(company, code), title, 'Open Documents in My profile to read it.', company.now())
}

export const microService: Answers['microService'] = {
  getDocumentDetailsMservice({ company, person, query }) {
    // The code may be that of another person than the one asking, so the rest must use it and not
    // `person.code`.
    const { code } = personInCare(company, person, query.EmployeeCode)
    if (!query.Role) refuse('The role is missing.')
    const sent = sentLetters(company).get(code) ?? []
    // E1010 has no appointment letter, only what was sent since.
    if (code === 'E1010') return sent
    return [...sent, appointment, ...(code === 'E1001' ? others : [])]
  },
}

export const files: Answers['files'] = {
  ...samples(
    'Letter of appointment.pdf',
    'Degree scroll.pdf',
    'Degree_certificate_and_marks_Priya_Nair_2012.pdf',
    'report.v2.PDF',
  ),
  'letters/*'({ company, key }) {
    // For "letters/3.pdf" the last part is "3.pdf", and parseInt stops at the dot, giving 3. A
    // name without a leading number gives NaN, which finds nothing and is refused like an unknown
    // number.
    const [title, lines] =
      texts(company)[Number.parseInt(key.split('/').at(-1)!, 10)] ?? refuse('No such letter')
    return pdf(title, [company.name, ...lines, 'Human Resources'])
  },
}
