/*
 * Adds three sections to tab 13 and decides what one person may read of another. The settings are
 * an ordinary record of section 401, so saving that form changes what sharedBy answers from then
 * on. setUp must have run before sharedBy is asked, because the section is taken for granted
 * there.
 */
import { todayOf } from '#suite/calendar'
import type { Company, Person } from '#suite/company'
import type { Answers } from '#suite/suite'
import { field, findSection, isNewcomer, mandatory, type Section, sectionsOf } from './configuration'
import { recordsOf } from './dossier'

const common = { tabId: 13, approvers: 'nobody' } as const

const sections: Section[] = [
  {
    ...common,
    id: 401,
    code: 'PrivacySettings',
    name: 'Who sees what',
    fields: [
      mandatory(field.list('ProfileVisibility', 'Who sees my contact details')),
      field.tick('ShowBirthday', 'Show my birthday'),
      field.tick('ShowMobileNo', 'Show my mobile number'),
    ],
    // Everything is shared until the person changes it. The seed also makes sure of the record
    // that sharedBy reads without checking.
    seed: () => [{ ProfileVisibility: 'Everybody', ShowBirthday: true, ShowMobileNo: true }],
  },
  {
    ...common,
    id: 402,
    code: 'BankDetails',
    name: 'Consents',
    rowsBy: 'Purpose',
    fields: [
      mandatory(field.text('Purpose', 'Purpose', 'Min(3),Max(60),text')),
      field.list('ContactChannel', 'Contact me by'),
      field.date('ValidUntil', 'Valid until'),
      field.document('UploadedDocument', 'Signed form'),
      field.document('InternalNote', 'Note of HR', { viewFlag: false }),
    ],
    // The first consent ends on 31 March of next year: with today in 2026 that is 2027-03-31. Null
    // stands for no end.
    seed: (person, company) => {
      const nextYear = Number(todayOf(company).slice(0, 4)) + 1
      return isNewcomer(person)
        ? []
        : [
            { Purpose: 'Health insurance offers', ContactChannel: 'E-mail', ValidUntil: `${nextYear}-03-31` },
            { Purpose: 'Staff magazine', ContactChannel: 'Letter', ValidUntil: null },
          ]
    },
  },
  {
    ...common,
    id: 403,
    code: 'OrgDetails',
    name: 'How we keep your data',
    fields: [],
    attributes: (_, { name }) => ({
      'Responsible for your data': name,
      'Privacy officer': 'Deepa Menon',
      'Kept after you leave': '8 years',
    }),
  },
]

/** What a colleague may read of a person, as that person has set it. HR sees all. */
export function sharedBy(company: Company, person: Person, reader: Person) {
  const isAtHr = reader.department === 'Human Resources'
  // Compares the objects themselves, so both must come from the same company's people; a copy of a
  // person would count as a colleague.
  if (reader === person || isAtHr) return { contacts: true, mobile: true, birthday: true }
  const [record] = recordsOf(company, person, findSection(company, 401)!)
  const { ProfileVisibility, ShowMobileNo, ShowBirthday } = record!.values
  // Any other choice, such as 'Only HR', leaves this false for colleagues.
  const contacts =
    ProfileVisibility === 'Everybody' ||
    (ProfileVisibility === 'My department' && reader.department === person.department)
  // The number needs both the visibility and its own tick. The birthday follows its tick alone,
  // whoever may see the contacts.
  return { contacts, mobile: contacts && !!ShowMobileNo, birthday: !!ShowBirthday }
}

export const setUp: Answers['setUp'] = company => {
  sectionsOf(company).push(...sections)
}
