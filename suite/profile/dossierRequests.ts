/*
 * Builds four sample requests about people's records and answers the calls that read such requests
 * back. Where a record is to change, the request's details hold it in two forms: rows of text for
 * the approver to compare, and the values in the form's own field codes. The reading calls find a
 * request by its id and hand out one of these details, while the letter calls find it by its
 * letter's StagingId and print a PDF. The two forms are written out separately, so a change to one
 * has to be made in the other too.
 */
import { addDays } from '#base/days'
import type { Customer } from '#features/profile/records/bankCustomer'
import { requestOf } from '#suite/approvals/approvals'
import { detail, waiting } from '#suite/approvals/waiting'
import { dashed, todayOf } from '#suite/calendar'
import { type Company, nameOf, personOf } from '#suite/company'
import { samples } from '#suite/files'
import { base64, pdf } from '#suite/pdf'
import { type NewRequest, requestsOf } from '#suite/requests'
import { type Answers, type Asking, refuse } from '#suite/suite'
import type { ComparedFields } from '#ui/comparison'
import type { DossierChange } from './dossier'
import type { NominationSet } from './records/nominations'

// Changes of people's records, as their approver reads them.

interface Letter {
  StagingId: number
}

/**
 * Takes the fixed wording first and returns the handler, so one body serves five endpoints. The
 * person comes from the request that was found, not from whoever asks.
 */
const letter =
  (title: string, matter: string) =>
  ({ company, query }: Asking) => {
    // StagingId is a number and the query's value is text, so 7104 has to become '7104' before the
    // strict comparison can match. The optional chaining lets requests without a letter go through
    // the search without throwing.
    const request = requestsOf(company).find(
      ({ details }) => String((details.letter as Letter | undefined)?.StagingId) === query.RequestNumber,
    )
    if (!request) return refuse('There is no such letter.')
    const person = personOf(company, request.employee)
    const name = nameOf(person)
    // With a string pattern, replace swaps just the first {name}, so a matter can use the
    // placeholder once.
    return base64(
      pdf(title, [
        `${company.name}, ${dashed(todayOf(company))}`,
        'To whom it may concern',
        `${name}, employee ${person.code}, has worked with us since ${dashed(person.joined)}, now as ${person.designation}.`,
        matter.replace('{name}', name),
        `For ${company.name}: Human Resources`,
      ]),
    )
  }

export const microService: Answers['microService'] = {
  getEmpDossData: ({ company, person, query }) => {
    // requestOf takes the id from a body, so the query's id is wrapped as one.
    const { details, status, decisionRemark } = requestOf({ company, person, body: { ID: query.id } })
    if (status !== 'Rejected') return details.change
    const [before, ...others] = details.change as Change
    // Copies the first row instead of writing to it, as the stored change must stay as it was
    // sent. A rejected [before, after, labels] becomes [before with RejectRemarks, after, labels];
    // without a remark the field is null.
    return [{ ...before, RejectRemarks: decisionRemark ?? null }, ...others]
  },
  getEmpDossNominationsData: detail('nominees'),
  getPassportCertificateRequestID: detail('letter'),
  getEmployeeNOCPdf: letter(
    'No-objection certificate',
    'We have no objection to {name} applying for a passport and holding one.',
  ),
  getEmployeeIdentityCertificatePdf: letter(
    'Identity certificate',
    'We confirm the identity of {name} for a passport.',
  ),
  getEmployeePriorIntimationLetterPdf: letter(
    'Prior intimation',
    '{name} has told us about applying for a passport.',
  ),
  getEmployeePrivateVisitToAbroadPdf: letter(
    'Private visit abroad',
    'We have no objection to {name} travelling abroad in private.',
  ),
  getEmployeeGratuityForm: letter(
    'Nomination for gratuity',
    'We have noted whom {name} has nominated for the gratuity.',
  ),
  // Wants exactly eleven digits: 85520047311 passes, while ten digits or a space in between are
  // refused. Each number that passes gets the same customer.
  verifyCIFNumber: ({ body }): Customer =>
    /^\d{11}$/.test(body.cifNumber)
      ? { customerName: 'Anita Joseph', branch: 'Shivajinagar, Pune', accountStatus: 'Active' }
      : refuse('No customer has this number.'),
}

/** The record as it was or as it is added, the changed one, and the fields' labels. */
type Change = [before: ComparedFields, after?: ComparedFields | null, labels?: Record<string, string>]

const familyLabels = {
  Name: 'Name',
  Relation: 'Relation',
  DateOfBirth: 'Date of birth',
  BloodGroup: 'Blood group',
}

const bankLabels = {
  BankName: 'Bank',
  AccountNumber: 'Account number',
  BranchAddress: 'Address of the branch',
  CIFNumber: 'CIF Number',
}

export function requests(company: Company): NewRequest[] {
  // Both forms of the child's birth date start from this one day, so they can't disagree.
  const today = todayOf(company)
  // Null holds the second place because an added record has no counterpart, and the labels must
  // stay third.
  const baby: Change = [
    {
      ActionType: 'Add',
      Name: 'Ishaan Pillai',
      Relation: 'Son',
      DateOfBirth: dashed(addDays(today, -18)),
      BloodGroup: 'B+',
      UploadedDocument: '../../stored/Birth certificate.pdf',
    },
    null,
    familyLabels,
  ]
  const newChild: DossierChange = {
    sectionId: 253,
    recordId: '900',
    values: {
      FirstName: 'Ishaan',
      LastName: 'Pillai',
      FamilyRelationID: 'Son',
      DateofBirth: addDays(today, -18),
      BloodGroupID: 'B+',
      UploadedDocument: 'Birth certificate.pdf',
    },
  }
  // Spread first on both sides of the comparison, so that the later fields win: the new side
  // replaces PinCode '0' with '411005' and the empty CIFNumber, while the old side keeps both.
  const account = { ActionType: 'Edit', BankName: 'Ambra Bank', PinCode: '0', CIFNumber: '' }
  const bank: Change = [
    { ...account, AccountNumber: '3021 4477 1180', BranchAddress: 'MG Road, Pune' },
    {
      ...account,
      AccountNumber: '3388 2045 7712',
      BranchAddress: 'Shivajinagar, Pune',
      CIFNumber: '85520047311',
      IFSC: 'AMBR0000412',
      PinCode: '411005',
    },
    bankLabels,
  ]
  // The same account number as in the new row above, here without its spaces.
  const newAccount: DossierChange = {
    sectionId: 116,
    recordId: '1',
    values: { AccountNo: '338820457712', BranchID: 'Shivajinagar, Pune' },
  }
  const passport: Change = [
    { ActionType: 'Add', Certificate: 'No-objection certificate', Purpose: 'Renewal of my passport' },
  ]
  const nominees: ComparedFields[] = [
    {
      Name: 'Karthik Iyer',
      Relation: 'Husband',
      Share: '60 %',
      UploadedDocument: '../../stored/Signed form.pdf',
    },
    { Name: 'Saraswathi Iyer', Relation: 'Mother', Share: '40 %', UploadedDocument: null },
  ]
  // The shares are numbers here and text above: 60 and 40 against '60 %' and '40 %'. They add up
  // to 100 in both.
  const nomination: NominationSet = {
    typeId: 2,
    nominees: [
      { nominationRelationID: 1, nominationRelation: 'Spouse', nameOfNominee: 'Karthik Iyer', share: 60 },
      { nominationRelationID: 2, nominationRelation: 'Mother', nameOfNominee: 'Saraswathi Iyer', share: 40 },
    ],
  }
  // The StagingIds must differ, since a letter is printed for the first request that matches.
  // TypeOfCertificate has to equal the certificate's code: while this request is pending, the same
  // person can't ask for another NOC.
  const noc = { StagingId: 7104, TypeOfCertificate: 'NOC', FamilyID: null }
  const gratuity = { StagingId: 7105, TypeOfCertificate: 'Gratuity', FamilyID: null }
  // The keys of the details are a contract: change, nominees and letter are read by these names in
  // microService above.
  return [
    waiting(company, 'E1008', ['ed', 'FamilyDetails'], 'Family: a child added', 9, {
      change: baby,
      dossier: newChild,
    }),
    waiting(company, 'E1003', ['ed', 'BankDetails'], 'Bank account changed', 90, {
      change: bank,
      dossier: newAccount,
    }),
    waiting(company, 'E1007', ['ed', 'PassportCertificateDetails'], 'Passport certificate', 100, {
      change: passport,
      letter: noc,
    }),
    waiting(company, 'E1005', ['ed', 'NominationDetails'], 'Nomination for gratuity', 101, {
      nominees,
      nomination,
      letter: gratuity,
    }),
  ]
}

export const files = samples('Birth certificate.pdf', 'Signed form.pdf')
