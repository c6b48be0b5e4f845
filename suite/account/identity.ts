/*
 * Builds the digital identity card of an employee and checks a scanned one. A card's QR code
 * carries the company code, the employee code and a signature over both, so holderOf needs no list
 * of issued cards: it signs the two codes again and compares. cardCode and holderOf therefore have
 * to agree on the text that is signed. Acknowledgements are a set of employee codes per company,
 * and two plain pages go with them.
 */
import type {
  CardCheck,
  CardField,
  CardHolder,
  DigitalCard,
} from '#features/account/identity/identity.server'
import { signature } from '#server/signature'
import { bloodGroupOf, type Company, findPerson, type Person } from '#suite/company'
import { type Answers, kept, refuse } from '#suite/suite'
import { webPage } from '#suite/webPage'

/**
 * Keyed by company code. The other functions read these tuples by position: the primary colour at
 * 1 also tints the logo, and the address at 3 becomes a card field.
 */
const designs: Record<string, [template: string, primary: string, secondary: string, address: string]> = {
  DEMO: ['t1', '#0d5c75', '#f2a33a', 'Plant 2, MIDC Ranjangaon, Pune 412220'],
  NEXT: ['t5', '#3b6e3a', '#c9d94b', 'Food Park, Hosur Road, Bengaluru 560100'],
  AMBRA: ['t7', '#280071', '#e8761e', 'Ambra House, Fort, Mumbai 400001'],
}

/**
 * A company without a design of its own gets the DEMO one, so that entry must stay.
 */
const designOf = (company: Company) => designs[company.code] ?? designs.DEMO!

const logo = (company: Company) => {
  // The logo is drawn from the company's name and travels inside the card as a data URL. btoa
  // throws on characters beyond Latin-1, so the name has to do without them.
  const text = `<svg xmlns="http://www.w3.org/2000/svg" width="120" height="28"><text x="60" y="20" text-anchor="middle" font-family="sans-serif" font-weight="700" font-size="15" fill="${designOf(company)[1]}">${company.name}</text></svg>`
  return `data:image/svg+xml;base64,${btoa(text)}`
}

const fieldsOf = (company: Company, person: Person): CardField[] => {
  // Fields made here have an empty display text, whereas row gives each a label and can put it on
  // the back.
  const own = (fieldName: string, fieldValue: string): CardField => ({
    fieldName,
    fieldValue,
    fieldDisplayText: '',
    isBack: false,
  })
  const row = (
    fieldName: string,
    fieldDisplayText: string,
    fieldValue: string,
    isBack = false,
  ): CardField => ({
    fieldName,
    fieldValue,
    fieldDisplayText,
    isBack,
  })
  return [
    own('EmployeeName', `${person.firstName} ${person.lastName}`),
    own('EmployeePhoto', person.photo),
    own('CompanyLogo', logo(company)),
    row('Designation', 'Designation', person.designation),
    row('EmployeeCode', 'Employee code', person.code),
    row('Department', 'Department', person.department),
    row('BloodGroup', 'Blood group', bloodGroupOf(person), true),
    row('MobileNo', 'Mobile', person.mobile, true),
    row('Location', 'Workplace', person.location, true),
    row('CompanyAddress', 'Address', designOf(company)[3], true),
  ]
}

/** Cards show a code that only the company can make. */
export function cardCode(company: Company, person: Person) {
  // For employee E1001 of DEMO the signed text is DEMO.E1001, and the code is that text, a dot and
  // the signature.
  const text = `${company.code}.${person.code}`
  return `${text}.${signature(text)}`
}

export const cardOf = (company: Company, person: Person): DigitalCard => {
  const [templateCode, primary, secondary] = designOf(company)
  return {
    digitalIdData: fieldsOf(company, person),
    templateCode,
    colorArray: [
      { code: 'Primary', colorCode: primary },
      { code: 'Secondary', colorCode: secondary },
    ],
    qrCode: cardCode(company, person),
  }
}

/** Whose card a scanned code stands on. */
export function holderOf(company: Company, qrCode: string): CardHolder {
  // The first two parts are the codes and the rest is the signature, joined again below in case it
  // has dots itself. Neither code may contain a dot, or the parts would shift.
  const [companyCode, code, ...sign] = qrCode.trim().split('.')
  const person = findPerson(company, code)
  // A card of another company, an unknown employee and a wrong signature get the same refusal,
  // which does not tell which of them it was.
  if (companyCode !== company.code || !person || sign.join('.') !== signature(`${companyCode}.${code}`))
    return refuse('This is not a valid identity card of this company.')
  return {
    employeeName: `${person.firstName} ${person.lastName}`,
    employeeCode: person.code,
    designation: person.designation,
    department: person.department,
    location: person.location,
    employeePhoto: person.photo,
    message: 'This identity card is valid.',
  }
}

/** The codes of those who acknowledged the digital identity card: all but the newest employee. */
export const acknowledged = kept(
  ({ people }) => new Set(people.map(({ code }) => code).filter(code => code !== 'E1010')),
)

export const microService: Answers['microService'] = {
  generateSelfDigitalIdAfterLogin: ({ company, person }) => cardOf(company, person),
  scanDigitalIDQRCode: ({ company, body }) => holderOf(company, (body as CardCheck).qrCode),
  acknowledgeKelvoId({ company, person }) {
    acknowledged(company).add(person.code)
  },
  getKelvoIdAcknowledgement: ({ company, person }) => ({
    hasAcknowledged: acknowledged(company).has(person.code),
  }),
}

export const portal: Answers['portal'] = {
  identityCard: () =>
    webPage(
      'How your details are used',
      '<p>Your identity card shows what the company already knows of you: your name, photo, code and department. A scan tells the guard whether the card is valid. The company keeps who scanned it, when and where.</p>',
    ),
  vaccination: () =>
    webPage(
      'Vaccination certificates',
      '<form><p>Upload your newest certificate.</p><input type="file"> <button>Upload</button></form>',
    ),
}

export const open: Answers['open'] = ['identityCard', 'vaccination']
