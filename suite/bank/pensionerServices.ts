/*
 * Makes a pensioner's papers and records the consent to flight booking. The slip, the advice and
 * the identity card each gather their lines and hand them to document, which adds the common head,
 * draws a PDF, stores it and returns its name and address. The consent is a set of codes for each
 * company, read by consentDetail and filled by saveFlightConsent. The agencies' own pages are
 * served from the files table at the end.
 */
import { startOfMonth, writeDay } from '#base/days'
import { todayOf } from '#suite/calendar'
import { nameOf } from '#suite/company'
import { addressOf, keepFile } from '#suite/files'
import { pdf } from '#suite/pdf'
import { type Answers, type Asking, kept, refuse } from '#suite/suite'
import { webPage } from '#suite/webPage'
import { monthOf, ownPension } from './pensioners'

/**
 * Groups digits the Indian way: 48600 gives Rs 48,600 and 125000 gives Rs 1,25,000.
 */
const rupees = (amount: number) => `Rs ${amount.toLocaleString('en-IN')}`

/** Makes a document with the pensioner's name at its head, and says where it lies. */
function document({ suite, company, person }: Asking, title: string, lines: string[]) {
  // ownPension refuses a person without a pension here, before a file is made or stored.
  const head = [
    company.name,
    `${nameOf(person)} (${person.code})`,
    `PPO number: ${ownPension(company, person).ppoNumber}`,
  ]
  const fileName = `${title}.pdf`
  const file = new File([pdf(title, [...head, ...lines])], fileName, { type: 'application/pdf' })
  return { fileName, fileUrl: addressOf(keepFile(suite, file)) }
}

function figures({ company, person }: Asking) {
  const pension = ownPension(company, person)
  // The amounts follow from the basic pension alone, so slips for two months differ in their
  // title, not in these lines.
  const { basic, relief, tax, net } = monthOf(pension)
  return [
    `Basic pension: ${rupees(basic)}`,
    `Dearness relief: ${rupees(relief)}`,
    `Income tax: ${rupees(tax)}`,
    `Net pension: ${rupees(net)}`,
    `Paid into the account ending in ${pension.account.slice(-4)}`,
  ]
}

/**
 * Ids count from 1 by place. saveFlightConsent asks for each of them, so a statement added here
 * must be agreed to as well.
 */
const notes = [
  'I agree that the bank gives my name and PF index to its travel agencies.',
  'I will pay for my tickets myself.',
  'I know that the bank is not liable for changes, cancellations or refunds.',
].map((note, index) => ({ noteId: index + 1, note }))

/**
 * The end of each webUrl must match the key built in files from agencyName. A null webUrl marks an
 * agency reached without a page.
 */
const agencies = [
  { agencyName: 'Sahyadri Travels', webUrl: '/suite/files/flightAgency/Sahyadri Travels' },
  { agencyName: 'Blue Kite Holidays', webUrl: '/suite/files/flightAgency/Blue Kite Holidays' },
  { agencyName: 'Deccan Air Desk, 020 5550 1234', webUrl: null },
]

/** The codes of those who have consented. */
const consentsOf = kept(() => new Set<string>())

export const microService: Answers['microService'] = {
  getPensionSlip(asking) {
    const { company, person, query } = asking
    // The zero in front is needed because days are compared as text: year 2024 and month 4 give
    // 2024-04-01.
    const month = `${query.Year}-${query.Month?.padStart(2, '0')}-01`
    // The month of retirement counts: for someone retired on 30 September the limit is 1
    // September. The current month is open too, since its first day is never after today.
    if (month < startOfMonth(ownPension(company, person).retired) || month > todayOf(company))
      refuse('There is no pension slip for this month.')
    return document(asking, `Pension slip ${writeDay(month, 'MMM YYYY')}`, figures(asking))
  },

  getPensionPaymentAdvice: asking =>
    document(asking, 'Pension payment advice', [
      `As of ${writeDay(todayOf(asking.company), 'D MMM YYYY')}`,
      ...figures(asking),
    ]),

  getPensionerIdCard(asking) {
    const { company, person } = asking
    const { retired, branch } = ownPension(company, person)
    const lines = [
      person.designation,
      `Retired on ${writeDay(retired, 'D MMM YYYY')}`,
      `Branch: ${branch.name}`,
    ]
    return document(asking, 'Pensioner identity card', lines)
  },

  consentDetail: ({ company, person }) => ({
    isConsentGiven: consentsOf(company).has(person.code),
    agencies,
  }),

  consentNote: () => notes,

  saveFlightConsent({ company, person, body }) {
    // Called for its refusal alone; the pension itself is not used.
    ownPension(company, person)
    // The ids arrive as text, hence String. One missing statement refuses the whole consent.
    if (!notes.every(({ noteId }) => body.noteIds.includes(String(noteId))))
      refuse('Please agree to every statement.')
    // A set, so consenting twice changes nothing.
    consentsOf(company).add(person.code)
  },
}

/**
 * The keys lack the /suite/files/ that stands before them in webUrl.
 */
export const files: Answers['files'] = Object.fromEntries(
  agencies.map(({ agencyName }) => [
    `flightAgency/${agencyName}`,
    () => webPage(agencyName, '<p>Here the agency would take your booking.</p>'),
  ]),
)
