/*
 * Lets approvers read requests about records, pay, transfers and trips, and supplies samples of
 * them. The function requests puts each subject under a name in details, and the answers made by
 * kept and ofTrip return what lies under that name, so both sides must use the same names. These
 * reads go through requestOf, which refuses people whom the request doesn't concern. The letters
 * and the check of a bank customer's number depend on no request. At the end, files offers the
 * documents that the samples mention.
 */
import { addDays } from '#base/days'
import type { JobRequisition, PlannedPosition } from '#features/career/requisitions/requisitions.server'
import type { Transfer } from '#features/career/transferRequests/approval/approval.server'
import type { SalaryFitment } from '#features/pay/salaryFitment/salaryFitment.server'
import type { Letter } from '#features/profile/dossier/dossier.server'
import type { Customer } from '#features/profile/records/bankCustomer'
import type { Leg, TravelInfo } from '#features/travel/travel.server'
import { type Company, personOf } from '#suite/company'
import { addressOf, samples } from '#suite/files'
import { pdf } from '#suite/pdf'
import type { DossierChange } from '#suite/profile/dossier'
import type { NominationSet } from '#suite/profile/records/nominations'
import type { NewRequest } from '#suite/requests'
import type { Sent } from '#suite/sent'
import { type Answer, type Answers, type Asking, refuse } from '#suite/suite'
import { dayFirst, dayText } from '#suite/time/attendance'
import type { Fields } from '#ui/comparison'
import { requestOf } from './approvals'

// Requests about people's records, pay, moves and trips, as their approver reads them.

const asked = ({ company, person, query }: Asking) =>
  requestOf({ company, person, body: { ID: query.id } }).details

/** Gives what a request keeps under a name. */
const kept =
  (name: string): Answer =>
  asking =>
    asked(asking)[name]

/**
 * fromCharCode gets each byte as an argument of its own, and engines limit how many they accept,
 * so the document must stay small. btoa takes characters up to 255 only, which a byte cannot
 * exceed.
 */
async function base64(document: Blob) {
  const bytes = new Uint8Array(await document.arrayBuffer())
  return btoa(String.fromCharCode(...bytes))
}

/**
 * No request is looked up: the text depends on title and company alone. The result is bare base64,
 * without the data prefix that getSalaryFitmentDetails adds.
 */
const letter =
  (title: string): Answer =>
  ({ company }) =>
    base64(pdf(title, [company.name, 'To whom it may concern', 'This letter was made by the demo company.']))

export const microService: Answers['microService'] = {
  getEmpDossData: kept('change'),
  getEmpDossNominationsData: kept('nominees'),
  getPassportCertificateRequestID: kept('letter'),
  getEmployeeNOCPdf: letter('No-objection certificate'),
  getEmployeeIdentityCertificatePdf: letter('Identity certificate'),
  getEmployeePriorIntimationLetterPdf: letter('Prior intimation'),
  getEmployeePrivateVisitToAbroadPdf: letter('Private visit abroad'),
  getEmployeeGratuityForm: letter('Nomination for gratuity'),
  // Exactly eleven digits pass, as '85520047311' in the bank sample does; a space or a twelfth
  // digit leads to the refusal. Each number that passes gets the same customer.
  verifyCIFNumber: ({ body }): Customer =>
    /^\d{11}$/.test(body.cifNumber)
      ? { customerName: 'Anita Joseph', branch: 'Shivajinagar, Pune', accountStatus: 'Active' }
      : refuse('No customer has this number.'),
  getJobRequisition: kept('requisition'),
  getPlannedPosition: kept('plan'),
  getTransferRequest: kept('transfer'),
  async getSalaryFitmentDetails(asking) {
    const fitment = asked(asking).fitment as Sent<SalaryFitment>
    const document = pdf('Salary fitment', [String(fitment.salaryInfo?.CandidateName)])
    // The fitment is copied, so the document goes into the answer and not into the request's
    // details.
    return { ...fitment, document: `data:application/pdf;base64,${await base64(document)}` }
  },
}

export const core: Answers['core'] = {
  getTransferSasUrl: ({ body }) => ({
    Message: `${addressOf(body.FileName)}?sig=demo`,
  }),
}

/**
 * Works as kept does, but the id arrives in the body as TravelID instead of in the query.
 */
const ofTrip =
  (name: string): Answer =>
  ({ company, person, body }) =>
    requestOf({ company, person, body: { ID: body.TravelID } }).details[name]

export const travel: Answers['travel'] = {
  getItineraryDataForTravelDesk: ofTrip('itinerary'),
  getGeneralTravelInfo: ofTrip('info'),
}

/** The record as it was or as it is added, the changed one, and the fields' labels. */
type Change = [before: Fields, after?: Fields | null, labels?: Record<string, string>]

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

/**
 * Dates are counted from company.now(), so the samples have the same age on whatever day this
 * runs. A name in details must match the one that kept or ofTrip asks for; otherwise the answer is
 * undefined.
 */
export function requests(company: Company): NewRequest[] {
  const now = company.now()
  const today = dayText(now)
  const nameOf = (code: string) => {
    const { firstName, lastName } = personOf(company, code)
    return `${firstName} ${lastName}`
  }
  // An hour is 3 600 000 ms, so hoursAgo 27 puts applied 27 hours back, and from and to on the day
  // of that moment. As more is spread last, the trip can set its own days and the requests of
  // H1001 their approvers.
  const ask = (
    employee: string,
    [module, subModule]: [module: string, subModule: string],
    description: string,
    hoursAgo: number,
    details: Record<string, unknown>,
    more: Partial<NewRequest> = {},
  ): NewRequest => ({
    employee,
    module,
    subModule,
    applied: now - hoursAgo * 3_600_000,
    from: dayText(now - hoursAgo * 3_600_000),
    to: dayText(now - hoursAgo * 3_600_000),
    details: { description, ...details },
    ...more,
  })

  const baby: Change = [
    {
      ActionType: 'Add',
      Name: 'Ishaan Pillai',
      Relation: 'Son',
      DateOfBirth: dayFirst(addDays(today, -18)),
      BloodGroup: 'B+',
      UploadedDocument: '../../stored/Birth certificate.pdf',
    },
    null,
    familyLabels,
  ]
  // The same child as in baby, in the form kept under dossier. Both dates of birth lie 18 days
  // back; if only one is changed, the two forms disagree.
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
  // Spread first in both records, so that the new one can replace CIFNumber and PinCode while
  // BankName stays the same.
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
  // AccountNo is the new record's AccountNumber without its spaces: '3388 2045 7712' becomes
  // '338820457712'.
  const newAccount: DossierChange = {
    sectionId: 116,
    recordId: '1',
    values: { AccountNo: '338820457712', BranchID: 'Shivajinagar, Pune' },
  }
  const passport: Change = [
    { ActionType: 'Add', Certificate: 'No-objection certificate', Purpose: 'Renewal of my passport' },
  ]
  const nominees: Fields[] = [
    {
      Name: 'Karthik Iyer',
      Relation: 'Husband',
      Share: '60 %',
      UploadedDocument: '../../stored/Signed form.pdf',
    },
    { Name: 'Saraswathi Iyer', Relation: 'Mother', Share: '40 %', UploadedDocument: null },
  ]
  // Repeats nominees with the shares as numbers instead of text; in both they add up to 100 (60 +
  // 40).
  const nomination: NominationSet = {
    typeId: 2,
    nominees: [
      { nominationRelationID: 1, nominationRelation: 'Spouse', nameOfNominee: 'Karthik Iyer', share: 60 },
      { nominationRelationID: 2, nominationRelation: 'Mother', nameOfNominee: 'Saraswathi Iyer', share: 40 },
    ],
  }
  // The figures agree and should be changed together: 936 000 gross and 84 000 variable make the
  // CTC of 1 020 000, which is 180 000 or 21.4 % above 840 000. In the breakup each yearly amount
  // is twelve times the monthly one, and the first three add up to the gross salary.
  const fitment: Sent<SalaryFitment> = {
    salaryInfo: {
      CandidateName: 'Rohan Bhosale',
      CurrentCTC: 840_000,
      CTC: 1_020_000,
      PercentageHike: 21.4,
      GrossSalary: 936_000,
      VariableAmount: 84_000,
      SalaryDeviationRemarks: '₹20,000 above the grade: he knows our dyeing line from the maker’s side.',
    },
    salaryBreakup: [
      { component: 'Basic pay', monthly: 39_000, yearly: 468_000 },
      { component: 'House rent allowance', monthly: 19_500, yearly: 234_000 },
      { component: 'Special allowance', monthly: 19_500, yearly: 234_000 },
      { component: 'Variable pay', monthly: 7_000, yearly: 84_000 },
    ],
  }
  // The average budget is the middle of the salary range below: (9 + 12) / 2 = 10.5.
  const requisition: Sent<JobRequisition> = {
    positionProperties: {
      requisitionTitle: 'Dyeing Engineer, Plant 2',
      referenceCode: 'REQ-2217',
      employmentType: 'Permanent',
      positionType: 'Replacement',
      interviewProcess: 'Technical, then HR',
      averageBudget: '₹10.5 lakh',
      intendedDOJ: addDays(today, 45),
      createdDate: addDays(today, -3),
      requisitionNumber: 'IND-118',
      videoResume: null,
    },
    attibutesDetails: [
      { attributeTypeDescription: 'Department', attributeValue: 'Production' },
      { attributeTypeDescription: 'Location', attributeValue: 'Plant 2, Pune' },
      { attributeTypeDescription: 'Grade', attributeValue: 'M3' },
    ],
    positionDescription: {
      functionalArea: 'Wet processing',
      jobTitle: 'Dyeing Engineer',
      minExperience: 4,
      maxExperience: 9,
      qualifications: ['B.Tech. in textile chemistry'],
    },
    compensationAndBenefits: { salaryType: 'annually', minSalary: 9, maxSalary: 12 },
  }
  const plan: Sent<PlannedPosition> = {
    position: 'Production Planner',
    department: 'Planning',
    location: 'Plant 2, Pune',
    positions: 2,
    budget: 1_450_000,
    neededFrom: addDays(today, 60),
    reason: 'The second dyeing line starts in spring and needs planners in both shifts.',
    assets: [{ AssetName: 'Laptop' }, { AssetName: 'Mobile' }, { AssetName: 'Uniform' }],
  }
  // Shared by the attributes and the history. The names are looked up, so they follow the
  // company's own people.
  const move = { EmployeeName: nameOf('E1009'), InitiatedBy: nameOf('H1001') }
  // applicableLetterId has to be a LetterId from letters, here the transfer order. Each LetterPath
  // has its document in files below.
  const transfer: Sent<Transfer> = {
    applicableLetterId: 2,
    attributes: [
      {
        ...move,
        Attribute: 'Location',
        CurrentAttribute: 'Plant 2, Pune',
        RecommendedAttribute: 'Plant 4, Surat',
      },
      { ...move, Attribute: 'Reporting manager', CurrentAttribute: nameOf('M1001') },
    ],
    letters: [
      { LetterId: 1, LetterName: 'No letter' },
      { LetterId: 2, LetterName: 'Transfer order', LetterPath: 'Transfer order.pdf' },
      { LetterId: 3, LetterName: 'Transfer order with relocation', LetterPath: 'Relocation order.pdf' },
    ],
    history: [{ ...move, CreatedDate: dayFirst(addDays(today, -2)), Remark: 'Asked for by the employee' }],
  }
  // The legs and the request's own from and to both hang on this day: out 9 days from today and
  // back after 11, which makes the two nights named in info.
  const start = addDays(today, 9)
  const itinerary: Leg[] = [
    { from: 'Pune', to: 'Coimbatore', date: start, mode: 'Flight' },
    { from: 'Coimbatore', to: 'Pune', date: addDays(start, 2), mode: 'Flight' },
  ]
  const info: Sent<TravelInfo> = {
    purpose: 'Inspection of the new ring frames before delivery',
    project: 'Line 5',
    advance: 12_000,
    stay: 'Two nights, company guest house',
  }
  const noc: Sent<Letter> = { StagingId: 7104, TypeOfCertificate: 'NOC' }
  const gratuity: Sent<Letter> = { StagingId: 7105, TypeOfCertificate: 'Gratuity' }
  const byHR = { approvers: ['M1001'] }
  // Lists don't depend on the order here, as found sorts by applied. No two of these hoursAgo are
  // equal, so among themselves they come out as 9, 27, 57 and on to 103.
  return [
    ask('E1008', ['ed', 'FamilyDetails'], 'Family: a child added', 9, { change: baby, dossier: newChild }),
    ask('E1003', ['ed', 'BankDetails'], 'Bank account changed', 90, { change: bank, dossier: newAccount }),
    ask('E1007', ['ed', 'PassportCertificateDetails'], 'Passport certificate', 100, {
      change: passport,
      letter: noc,
    }),
    ask('E1005', ['ed', 'NominationDetails'], 'Nomination for gratuity', 101, {
      nominees,
      nomination,
      letter: gratuity,
    }),
    ask(
      'H1001',
      ['CompensationAndBenefits', 'SalaryFitment'],
      'Salary fitment of Rohan Bhosale',
      92,
      { fitment },
      byHR,
    ),
    ask(
      'H1001',
      ['Recruitment', 'Requisition'],
      'Requisition for a dyeing engineer',
      57,
      { requisition },
      byHR,
    ),
    ask('E1008', ['Recruitment', 'PlanningAndBudgeting'], 'Two planners for the second dyeing line', 76, {
      plan,
    }),
    ask('E1009', ['transfer', 'Transfer'], 'Transfer to Plant 4, Surat', 103, { transfer }),
    ask(
      'E1004',
      ['travel', 'Travel'],
      'Trip to Coimbatore',
      27,
      { itinerary, info },
      {
        from: start,
        to: addDays(start, 2),
      },
    ),
  ]
}

/**
 * These names must equal those in the samples: LetterPath in full, and UploadedDocument either
 * bare or after '../../stored/'.
 */
export const files = samples(
  'Birth certificate.pdf',
  'Signed form.pdf',
  'Transfer order.pdf',
  'Relocation order.pdf',
)
