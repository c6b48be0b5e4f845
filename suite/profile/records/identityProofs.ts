/*
 * Defines the sections for a person's own identity papers, namely Aadhaar, PAN, passport, visas
 * and a passport certificate, and saves the first three. The proofs are built by one helper, so
 * they share their id scheme and output. A save finds its section, reads the fields, deciphers the
 * identity number and then requests the change. setUp has to register the sections and their lists
 * first.
 */
import deployment from '#deployment'
import { digitsOf, type Person } from '#suite/company'
import { samples } from '#suite/files'
import { type Answers, type Asking, refuse } from '#suite/suite'
import { field, isNewcomer, mandatory, type Section, sectionsOf, type Values } from '../configuration'
import { checkApproverType, readKeyValue, requestChange } from '../dossier'
import { mastersOf, numbered } from '../masters'
import { savedReply } from '../sections'

const holder = (code: string) => mandatory(field.text(code, "Holder's name", 'Max(60)'))
const copy = field.document('UploadedDocument', 'Copy')

/**
 * Section ids are 300 plus the identity id, so the passport, 3, becomes 303. Visas and the
 * certificate take 304 and 305, so a further proof cannot use 4 or 5 without a clash.
 */
const proof = (
  identityId: number,
  code: string,
  name: string,
  own: Pick<Section, 'fields' | 'seed'>,
): Section => ({
  id: 300 + identityId,
  tabId: 6,
  code,
  name,
  written: () => ({ description: code, identityId }),
  ...own,
})

/**
 * Wraps a seed so that newcomers start without the proof and others get one record in their own
 * full name.
 */
const held = (values: (person: Person, name: string) => Values) => (person: Person) =>
  isNewcomer(person) ? [] : [values(person, `${person.firstName} ${person.lastName}`)]

export const passport = proof(3, 'PassportDetails', 'Passport', {
  fields: [
    mandatory(field.text('PassportNumber', 'Passport number', 'Max(9)')),
    holder('PassportHolderName'),
    field.text('PlaceOfIssue', 'Place of issue', 'Max(40),alphanumericwithspecialcharbracket'),
    field.date('PassportExpiryDate', 'Valid until'),
    copy,
  ],
  seed: held(({ code }, name) => ({
    PassportNumber: `M48${digitsOf({ code })}7`,
    PassportHolderName: name,
    PlaceOfIssue: null,
    PassportExpiryDate: '2031-08-14',
  })),
})

const proofs = [
  proof(1, 'AadharDetails', 'Aadhaar', {
    fields: [
      mandatory(field.text('AadharCardNumber', 'Aadhaar number', 'Max(14)')),
      holder('AadharHolderName'),
      copy,
    ],
    seed: held(({ code }, name) => ({
      AadharCardNumber: `4821 7730 ${digitsOf({ code })}`,
      AadharHolderName: name,
      UploadedDocument: 'Aadhaar card.pdf',
    })),
  }),
  proof(2, 'PanDetails', 'PAN', {
    fields: [
      mandatory(field.text('PanCardNumber', 'PAN', 'Max(10),alphanumeric')),
      holder('PanHolderName'),
      copy,
    ],
    seed: held(({ code }, name) => ({ PanCardNumber: `AKLPN${digitsOf({ code })}F`, PanHolderName: name })),
  }),
  passport,
]

/**
 * Unlike the proofs, of which a person has one each, visas come in rows, told apart by country.
 */
const visas: Section = {
  id: 304,
  tabId: 6,
  code: 'VisaDetails',
  name: 'Visas',
  rowsBy: 'VisaCountry',
  fields: [
    mandatory(field.list('VisaCountry', 'Country')),
    mandatory(field.list('VisaCategory', 'Kind of visa')),
    mandatory(field.text('VisaNumber', 'Visa number', 'Max(15),alphanumeric')),
    field.date('VisaExpiryDate', 'Valid until'),
    copy,
  ],
  seed: ({ code }) =>
    code === 'E1001'
      ? [{ VisaCountry: 'Japan', VisaCategory: 'Business', VisaNumber: 'JP7741920', VisaExpiryDate: null }]
      : [],
}

/** Each type of certificate has a form of its own. */
export const certificateSection: Section = {
  id: 305,
  tabId: 6,
  code: 'NOCForPassportApply',
  name: 'Passport certificate',
  fields: [mandatory(field.list('TypeOfCertificate', 'Type of certificate'))],
}

export const setUp: Answers['setUp'] = company => {
  sectionsOf(company).push(...proofs, visas, certificateSection)
  const countries = numbered('Germany', 'Japan', 'Singapore', 'Thailand', 'United Arab Emirates')
  const categories = numbered('Business', 'Tourist', 'Work')
  // Each list is stored under two names that share one array, so a change made to it under either
  // name shows under both.
  Object.assign(mastersOf(company), {
    VisaCountry: countries,
    Country: countries,
    VisaCategory: categories,
    Category: categories,
  })
}

/**
 * Decides which values are deciphered. A new proof needs its number's field code here, or the
 * number would be stored as it was sent.
 */
const numbers = ['AadharCardNumber', 'PanCardNumber', 'PassportNumber']

/** An identity number that isn't enciphered is refused. */
export const deciphered = ({ decrypt }: Asking, values: Values): Values =>
  Object.fromEntries(
    Object.entries(values).map(([code, value]) => [
      code,
      value && numbers.includes(code) ? decrypt(String(value), deployment.keys.aesKey) : value,
    ]),
  )

export const microService: Answers['microService'] = {
  saveIdentityProofDetails(asking) {
    const { company, person, body } = asking
    // A first record names no section: its fields tell.
    const firstCode = String(body.keyValue).split('=')[0]
    // With a section code in the body, that code decides. Otherwise the first field does:
    // "PanCardNumber=..." leads to PanDetails. That field has to be one that a single proof owns,
    // since UploadedDocument is in all three and would match Aadhaar, the first.
    const section =
      proofs.find(({ code, fields }) =>
        body.section ? code === body.section : fields.some(({ fieldCode }) => fieldCode === firstCode),
      ) ?? refuse('There is no such identity proof.')
    // An empty approver type becomes null, so the check sees one form of "none given".
    checkApproverType(person, section, body.approverTypeID || null)
    // Reading comes first because deciphering goes by field code, and the sent text has to be
    // split into fields before that.
    const values = deciphered(asking, readKeyValue(company, person, section, body.keyValue))
    return savedReply(requestChange(company, person, section, { values }))
  },
}

export const files = samples('Aadhaar card.pdf')
