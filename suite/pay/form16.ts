/*
 * Issues Form 16 as a PDF and plays a tax filing service for people whose company offers it. A
 * person asks for a one-time password, verifies a mobile number and an email address with it,
 * creates a return with both, and follows its link to a page that moves the return on step by
 * step. Contacts and returns are kept by company, and each call builds on what earlier ones stored
 * there. The app refers to a return by its number, the filing page by its ticket.
 */
import { sendOtp, takeOtp } from '#suite/account/account'
import { nameOf } from '#suite/company'
import { type Answers, type Asking, good, HttpError, kept, refuse } from '#suite/suite'
import { webPage } from '#suite/webPage'
import { documentFor, rupees } from './documents'
import { computationOf, thisYear, totalOf, yearIn, yearName, yearsOf } from './payroll'

/**
 * The order matters: the filing page takes the status after the current one as the next step, and
 * "Filed" has none after it.
 */
const statuses = ['Started', 'Details entered', 'Filed']

interface Itr {
  employee: string
  year: number
  status: string
  /** Opens it on the filing service's pages. */
  ticket: string
}

/** A return's id is its place in the list. */
const itrsOf = kept((company): Itr[] =>
  [
    { year: thisYear(company) - 2, status: 'Filed' },
    { year: thisYear(company) - 1, status: 'Started' },
  ].map(itr => ({ ...itr, employee: 'M1001', ticket: crypto.randomUUID() })),
)

interface Contacts {
  /** The numbers and addresses that were verified, the latest last. */
  mobile: string[]
  email: string[]
  /**
   * What the latest password was asked for; verifyOtp accepts no other value.
   */
  otpSentTo?: string
}

const contacts = kept(({ people }) => {
  // Only M1001 starts with verified contacts; the others must pass verifyOtp for both channels
  // before createItr accepts them.
  const atFirst = ({ code, mobile, email }: (typeof people)[number]): Contacts =>
    code === 'M1001' ? { mobile: [mobile], email: [email] } : { mobile: [], email: [] }
  return new Map(people.map(person => [person.code, atFirst(person)]))
})

/**
 * Refuses people without the tax filing flag, so a method that calls this needs no such check of
 * its own.
 */
const contactsOf = ({ company, person }: Asking) =>
  person.flags.tax2win === 'Y'
    ? contacts(company).get(person.code)!
    : refuse('Your company does not offer tax filing.')

/**
 * Ids count from 1, so id 2 is at index 1. An unknown id and someone else's return get the same
 * refusal.
 */
function ownItr({ company, person }: Asking, id: unknown) {
  const itr = itrsOf(company)[Number(id) - 1]
  return itr?.employee === person.code ? itr : refuse('There is no such return.')
}

const pageOf = ({ company }: Asking, { ticket }: Itr) =>
  `/suite/portal/taxFiling?SubscriptionName=${company.code}&ticket=${ticket}`

/**
 * The current year doesn't count, nor does a year that yearsOf doesn't list for the person.
 */
const isFinished = ({ company, person }: Asking, year: number) =>
  year < thisYear(company) && yearsOf(company, person).includes(year)

export const microService: Answers['microService'] = {
  get_form_16_m_service(asking) {
    const year = yearIn(asking.body.FinYear)
    if (!isFinished(asking, year)) return refuse('No data found')
    const computed = computationOf(asking.company, asking.person, year)
    const { gross, rentalIncome, previousIncome, exemptions, taxable, total, deducted } = computed
    return documentFor(asking, `Form 16 for ${yearName(year)}`, [
      `Gross salary: ${rupees(gross)}`,
      ...(rentalIncome ? [`Income from house property: ${rupees(rentalIncome)}`] : []),
      ...(previousIncome ? [`Income from the previous employer: ${rupees(previousIncome)}`] : []),
      `Exemptions: ${rupees(totalOf(exemptions))}`,
      `Taxable income: ${rupees(taxable)}`,
      `Total tax: ${rupees(total)}`,
      `Tax deducted at source: ${rupees(deducted)}`,
    ])
  },
  'tax2win/getEmployeeItrs'(asking) {
    const { company, person } = asking
    // Without a verified contact, the one on the person's record is shown and marked as not
    // verified. Below, ids are given before other people's returns drop out, so that they still
    // fit the whole list that ownItr looks in.
    const { mobile, email } = contactsOf(asking)
    return {
      employee: {
        employeeName: nameOf(person),
        mobileNumber: mobile.at(-1) ?? person.mobile,
        emailId: email.at(-1) ?? person.email,
        isMobileVerified: mobile.length > 0,
        isEmailVerified: email.length > 0,
      },
      itrs: itrsOf(company)
        .flatMap(({ employee, year, status }, index) =>
          employee === person.code
            ? { itrId: index + 1, financialYear: yearName(year), itrStatus: status }
            : [],
        )
        .reverse(),
    }
  },
  'tax2win/sendOtp'(asking) {
    const { company, person, body } = asking
    // Asking again for another value replaces this one, and the earlier value can then no longer
    // be verified.
    contactsOf(asking).otpSentTo = body.value
    return good(null, { message: sendOtp(company, person, body.value) })
  },
  'tax2win/verifyOtp'(asking) {
    const { company, person, body } = asking
    const own = contactsOf(asking)
    if (own.otpSentTo !== body.value) return refuse('Please ask for a one-time password first.')
    // Runs before the push, so a password that it throws on leaves the contacts as they were.
    takeOtp(company, person, body.otp)
    own[body.channel === 'mobile' ? 'mobile' : 'email'].push(body.value)
  },
  'tax2win/createItr'(asking) {
    const { company, person, body } = asking
    const { mobile, email } = contactsOf(asking)
    const year = yearIn(body.financialYear)
    // Any contact verified so far will do, not just the latest.
    if (!mobile.includes(body.mobileNumber) || !email.includes(body.emailId))
      return refuse('Please verify your mobile number and email address first.')
    if (!isFinished(asking, year)) return refuse('A return can be filed only after the end of the year.')
    if (itrsOf(company).some(itr => itr.employee === person.code && itr.year === year))
      return refuse('You have a return for this year already.')
    const itr = {
      employee: person.code,
      year,
      status: 'Started',
      ticket: crypto.randomUUID(),
    }
    // Returns are added at the end because an id is a place in the list: inserting or removing one
    // would shift the ids after it.
    itrsOf(company).push(itr)
    return { url: pageOf(asking, itr) }
  },
  'tax2win/redirectToTax2Win': asking => ({ url: pageOf(asking, ownItr(asking, asking.query.ItrId)) }),
  'tax2win/updateItrStatus': asking => ({
    itrId: Number(asking.body.itrId),
    itrStatus: ownItr(asking, asking.body.itrId).status,
  }),
}

export const portal: Answers['portal'] = {
  /** The filing service's own page, whose link moves the return on. */
  taxFiling(asking) {
    const { company, query } = asking
    const itr = itrsOf(company).find(({ ticket }) => ticket === query.ticket)
    if (!itr) throw new HttpError(404, 'There is no such return')
    // A function, because the status may change between its uses. With "Details entered" asked for
    // on a "Started" return, the status moves first and the link then offers "Filed".
    const next = () => statuses[statuses.indexOf(itr.status) + 1]
    // Only the very next step is taken, so loading an old link again changes nothing.
    if (query.to && query.to === next()) itr.status = query.to
    const link = next()
      ? `<a href="${pageOf(asking, itr)}&to=${encodeURIComponent(next()!)}">Go on: ${next()}</a>`
      : ''
    return webPage(`Your return for ${yearName(itr.year)}`, `<p>Status: ${itr.status}</p>${link}`)
  },
}

export const open: Answers['open'] = ['taxFiling']
