/*
 * Offers four passport certificates, each with its own form, and turns a filled form into a
 * request. A client first reads the basic details and the form's configuration, in which personal
 * values are enciphered, and then saves. Saving checks the input, builds the rows for the approver
 * and adds the request. The requests are the sole store: whether one is pending and which visits
 * lie in the past are both read back from them.
 */
import { addDays, writeDay } from '#base/days'
import { day } from '#server/readDates'
import { firstDayOf, todayOf } from '#suite/calendar'
import { type Company, findPerson, type Person } from '#suite/company'
import { addRequest, requestsOf } from '#suite/requests'
import { inPart } from '#suite/sent'
import { type Answers, good, refuse } from '#suite/suite'
import { type Field, field, isOnlyViewer, mandatory, type Section } from '../configuration'
import { approversOf, checkApproverType, readKeyValue, recordsOf, shown } from '../dossier'
import { entriesOf, idOf, mastersOf } from '../masters'
import { configured, enciphered } from '../sections'
import { membersOf } from './family'
import { certificateSection, deciphered, passport } from './identityProofs'
import { nomineeConfiguration } from './nominations'

/**
 * The code ends up in the request's letter and is what isPending compares, so renaming one cuts it
 * off from requests already made.
 */
interface Certificate {
  id: number
  code: string
  description: string
  fields: Field[]
  declaration?: string
}

/** Its dates are DD/MM/YYYY. */
interface Visit {
  countryId: number | string | null
  startDate: string
  endDate: string
  expenditure: string | null
  isPastVisit?: boolean
}

const address = 'Min(5),Max(120),alphanumericwithspecialcharbracket'
const passportNumber = field.text('PassportNumber', 'Passport number', 'Max(9)')
const purpose = mandatory(
  field.text('Purpose', 'Purpose', 'Min(5),Max(100),alphanumericwithspecialcharbracket'),
)
const office = mandatory(field.text('EmployeeOfficeAddress', 'Office address', address))
const signatory = [
  field.text('ApproverOfficeAddress', "Approver's office address", address),
  field.text('ApproverEmailId', "Approver's e-mail", { editFlag: false }),
  field.text('ApproverTelephone', "Approver's telephone", { editFlag: false }),
]
const declaration =
  'The details above are <b>true and complete</b>, and no proceedings are pending against me.'

const certificates: Certificate[] = [
  {
    id: 1,
    code: 'NOC',
    description: 'No-objection certificate',
    fields: [
      purpose,
      passportNumber,
      office,
      ...signatory,
      field.document('UploadedDocument', 'Application form'),
    ],
    declaration,
  },
  {
    id: 2,
    code: 'IdentityCertificate',
    description: 'Identity certificate',
    fields: [office, ...signatory],
    declaration,
  },
  {
    id: 3,
    code: 'PriorIntimationLetter',
    description: 'Prior intimation letter',
    fields: [office, field.tick('IsReissue', 'My passport is to be reissued')],
  },
  {
    id: 4,
    code: 'PrivateVisitAbroad',
    description: 'Private visit abroad',
    fields: [purpose, mandatory(passportNumber)],
    declaration,
  },
]

/**
 * Accepts the id as text or number, so '3' and 3 find the same certificate.
 */
const certificateOf = (id: unknown) =>
  certificates.find(one => one.id === Number(id)) ?? refuse('There is no such certificate.')

/**
 * Borrows everything but the fields from the common section, so all four certificates share its id
 * and its approvers.
 */
const formOf = ({ fields }: Certificate): Section => ({ ...certificateSection, fields })

/**
 * Has to match the name under which other files add requests of this kind, or they are not found
 * here.
 */
const subModule = 'PassportCertificateDetails'

const askedBy = (company: Company, person: Person) =>
  requestsOf(company).filter(request => request.employee === person.code && request.subModule === subModule)

/**
 * Looks at one kind of certificate: a pending NOC doesn't hold up an identity certificate. The
 * letter is read without a check, so each pending request of this kind must carry one.
 */
const isPending = (company: Company, person: Person, { code }: Certificate) =>
  askedBy(company, person).some(
    ({ status, details }) =>
      status === 'Pending' && (details.letter as { TypeOfCertificate: string }).TypeOfCertificate === code,
  )

/** The oldest first. An approved request brings the list up to date. */
function pastVisits(company: Company, person: Person): Visit[] {
  // Takes the approved request that was added last. An empty list of visits is truthy and so
  // counts as an answer, while requests without a planned visit have undefined here and are passed
  // over.
  const approved = askedBy(company, person).findLast(
    ({ status, details }) => status === 'Approved' && details.pastVisits,
  )
  // toReversed makes a copy, so reading doesn't turn the stored list around each time.
  if (approved) return (approved.details.pastVisits as Visit[]).toReversed()
  const ago = (days: number) => writeDay(addDays(firstDayOf(company), -days), 'DD/MM/YYYY')
  return person.code === 'E1001'
    ? [
        { countryId: 4, startDate: ago(600), endDate: ago(592), expenditure: null },
        { countryId: 2, startDate: ago(40), endDate: ago(30), expenditure: '185000' },
      ]
    : []
}

/** A visit as its approver reads it. */
function readVisit(company: Company, { countryId, startDate, endDate, expenditure }: Visit) {
  const country = entriesOf(company, 'Country').find(({ id }) => id === Number(countryId))
  const [start, end] = [startDate, endDate].map(day('DD/MM/YYYY'))
  // A visit may begin and end on the same day; one that ends before it begins is refused, as are
  // unreadable dates and unknown countries.
  if (!country || !start || !end || end < start) return refuse('A visit abroad is not valid.')
  // An expenditure of '185000' adds ', ₹185000' at the end; without one nothing is added.
  return `${country.description}, ${startDate} to ${endDate}${expenditure ? `, ₹${expenditure}` : ''}`
}

export const setUp: Answers['setUp'] = company => {
  mastersOf(company).TypeOfCertificate = certificates.map(({ id, code, description }) => ({
    id,
    code,
    description,
  }))
}

export const microService: Answers['microService'] = {
  getPassportCertificateBasicDetails({ company, person }) {
    const approver = findPerson(company, person.manager)
    // Null stays null; otherwise a missing value would be enciphered as the text 'undefined' or
    // 'null'.
    const secret = (text: unknown) => (text ? enciphered(company, String(text)) : null)
    const visits = pastVisits(company, person)
    return {
      basicDetails: [
        {
          passportNumber: secret(recordsOf(company, person, passport)[0]?.values.PassportNumber),
          employeeOfficeAddress: person.location,
          approverOfficeAddress: null,
          approverEmailId: secret(approver?.email),
          approverTelephone: secret(approver?.mobile),
        },
      ],
      lastAbroadVisits: visits.length ? visits : null,
    }
  },

  getSubSectionEDFieldConfig(asking) {
    // Nominee forms use this endpoint too and must be tried first, because certificateOf refuses
    // an id that it doesn't know.
    const ofNominee = nomineeConfiguration(asking)
    if (ofNominee) return inPart(ofNominee)
    const { company, person, query } = asking
    const certificate = certificateOf(query.subSectionId)
    const { declaration } = certificate
    return {
      fieldConfigDetails: configured(formOf(certificate), person),
      disclaimer: declaration ? { declaration } : null,
      isPending: isPending(company, person, certificate),
    }
  },

  // The key 'date Of Birth' is spelt with its spaces on purpose of the reply's shape. The relation
  // is sent as text and as its id: 'Son' gives 5, an unknown one 0.
  getPassportMemberDetails: ({ company, person }) =>
    membersOf(company, person).map(({ id, name, born, relation }) => ({
      id,
      name,
      'date Of Birth': `${born}T00:00:00`,
      relationship: relation,
      relationshipID: idOf(company, 'FamilyRelation', relation),
    })),

  // All checks, including those inside readVisit, come before addRequest, so a refused form leaves
  // no request behind.
  savePassportCertificate(asking) {
    const { company, person, body } = asking
    const certificate = certificateOf(body.subSectionId)
    const form = formOf(certificate)
    if (isOnlyViewer(person)) refuse('You may not change your profile.')
    checkApproverType(person, form, body.approverTypeID)
    if (isPending(company, person, certificate)) refuse('An earlier request is pending for approval.')
    // The form gets some values enciphered, so what comes back is deciphered before it is shown to
    // the approver.
    const values = deciphered(asking, readKeyValue(company, person, form, body.keyValue))
    // Starts from the person's own family, so foreign ids simply drop out. The list must be sent
    // even when empty, and includes compares strictly, so text doesn't match a number.
    const members = membersOf(company, person).filter(({ id }) => body.familyMemberIds.includes(id))
    if (certificate.code === 'IdentityCertificate' && members.length !== 1) refuse('Name one family member.')
    const visits: Visit[] = body.abroadVisits
    const past = visits.filter(({ isPastVisit }) => isPastVisit)
    // The first visit not marked as past is the planned one; further ones are ignored.
    const planned = visits.find(({ isPastVisit }) => !isPastVisit)
    if (certificate.code === 'PrivateVisitAbroad' && !planned) refuse('Name the planned visit.')

    // The row that the approver reads. Spreading undefined or 0 adds nothing, so PlannedVisit and
    // FamilyMembers appear just when there is something to show. Past visits are numbered from 1,
    // as in 'Past visit 1'.
    const wanted = {
      ActionType: 'Add',
      Certificate: certificate.description,
      ...shown(form, values),
      ...(planned && { PlannedVisit: readVisit(company, planned) }),
      ...Object.fromEntries(
        past.map((visit, index) => [`Past visit ${index + 1}`, readVisit(company, visit)]),
      ),
      ...(members.length && { FamilyMembers: members.map(({ name }) => name).join(', ') }),
    }
    const labels = Object.fromEntries(form.fields.map(({ fieldCode, fieldName }) => [fieldCode, fieldName]))
    const today = todayOf(company)
    // The StagingId counts on from 8000 by the requests present before this one: with 12 of them
    // it is 8012, clear of the samples' 7104 and 7105. Past visits are kept just together with a
    // planned one; otherwise the detail is undefined and pastVisits skips this request.
    const { status } = addRequest(company, {
      employee: person.code,
      module: 'ed',
      subModule,
      applied: company.now(),
      from: today,
      to: today,
      approvers: approversOf(person, form),
      details: {
        description: certificate.description,
        change: [wanted, null, labels],
        letter: {
          StagingId: 8000 + requestsOf(company).length,
          TypeOfCertificate: certificate.code,
          FamilyID: members[0]?.id ?? null,
        },
        pastVisits: planned && past,
      },
    })
    // The status tells whether an approver still has to act, and the message follows it.
    return good(null, {
      message: status === 'Pending' ? 'Your request was sent for approval.' : 'Your request was saved.',
    })
  },
}
