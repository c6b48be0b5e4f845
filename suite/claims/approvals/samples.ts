/*
 * Builds the sample claims that wait for an approver, along with a few already decided ones that
 * serve as history. Each group maps claim ids to samples, and at the end these are flattened into
 * one list where a status of Pending and a filing 5 to 13 days ago are filled in first, so that a
 * sample's own values win. Dates are counted from the company's today, which keeps the samples
 * equally old whenever they are made. Amounts are text, as in the claims themselves.
 */
import { addDays } from '#base/days'
import type { Company } from '#suite/company'
import { samples } from '#suite/files'
import type { Answers } from '#suite/suite'
import { sum } from '#ui/money'
import { monthName, monthsAgo, todayIn } from '../allowances/common'
import { entertainmentOf } from '../allowances/entertainment'
import { requestLine } from '../allowances/honorarium'
import { wholeMonth } from '../allowances/monthlyClaims'
import { outOfPocketOf } from '../allowances/outOfPocket'
import { allowanceIds } from '../allowances/types'
import { device } from '../bank/codeSamples'
import { codeIds } from '../bank/codeTypes'
import { medicalIds } from '../bank/medicalTypes'
import { typeIds } from '../catalogue'
import { type Line, type SampleClaim, yearOf } from '../store'
import { houseLoanId } from './houseLoan'

export const files = samples('Filling-bill.pdf')

/**
 * Status and age may be left out, since the final list supplies them.
 */
type Sample = Pick<SampleClaim, 'employee' | 'typeId' | 'vouchers'> & Partial<SampleClaim>

/**
 * A negative number gives a day to come, as the end of the bond does.
 */
const ago = (company: Company, days: number) => addDays(todayIn(company), -days)

/**
 * Bill and claim have the same amount unless more says otherwise. The date, 16 days ago, lies
 * before the earliest filing day the final list hands out, 13 days ago.
 */
const bill = (company: Company, subType: number, BillNo: string, amount: string, more: Line = {}): Line => ({
  ClaimSubTypeID: String(subType),
  ClaimDate: ago(company, 16),
  BillNo,
  BillAmount: amount,
  ClaimAmount: amount,
  Remarks: 'NA',
  FilePath: 'NA',
  ...more,
})

function lineByLine(company: Company): Record<number, Sample> {
  const train = { FromPlace: '1', ToPlace: '6', Remarks: 'Train to Delhi', FilePath: 'Train-ticket.pdf' }
  // Replaces the bill's amount but not the claimed one: 120.00 at a rate of 83.25 makes the
  // 9990.00 that is passed in as the claim's amount.
  const abroad = {
    BillAmount: '120.00',
    CurrencyID: '2',
    ExchangeRate: '83.25',
    Remarks: 'Airport train, Newark',
  }
  // Already carries a first month, the next one, and 60 instalments, within the 120 that an
  // approval allows.
  const flat = { Address: '7 Baner Road, Pune', DeductionStartDate: monthsAgo(company, -1), NoOfEMI: '60' }
  const unknown = {
    GSTINOfVendor: '27PQRST6789K1Z0',
    IsVendorGstVerified: 'false',
    FilePath: 'Shop-bill.pdf',
  }
  // The keys become the claims' ids, as text, so they have to differ from those of the other
  // groups; the same holds for each group below.
  return {
    901: {
      employee: 'E1004',
      typeId: typeIds.travelExpenses,
      vouchers: [bill(company, 801, 'TK-5120', '2310.00', train), bill(company, 802, 'TX-88', '380.00')],
    },
    902: {
      employee: 'E1004',
      typeId: codeIds.TourExpenses,
      isViolation: true,
      vouchers: [
        bill(company, 1251, 'TK-5120', '2310.00', train),
        bill(company, 1251, 'NJ-7', '9990.00', abroad),
      ],
    },
    903: {
      employee: 'E1006',
      typeId: houseLoanId,
      vouchers: [bill(company, 16_101, '', '1200000.00', flat)],
    },
    904: {
      employee: 'E1004',
      typeId: codeIds.LaptopReimbursement,
      vouchers: [bill(company, 1051, 'LP-31', '60000.00', { ...device('3', '31', 60_000), ...unknown })],
    },
    905: {
      employee: 'E1004',
      typeId: allowanceIds.FurnitureMaintenance,
      vouchers: [bill(company, 15_401, '', '9000.00')],
    },
  }
}

function medical(company: Company): Record<number, Sample> {
  // Id is what a medical decision matches its rows by, so it has to be a number written as text
  // and differ within a claim. Sub-type 99 makes the voucher a dental one and picks the clinic and
  // the file to go with it.
  const voucher = (Id: string, subType: number, expenses: string, amount: string, more?: Line) =>
    bill(company, subType, `MD-${Id}`, amount, {
      Id,
      billMemoNo: `MD-${Id}`,
      expenses,
      nameOfSubDoctor: subType === 99 ? 'Smile Dental Clinic' : 'Riverside Hospital',
      FilePath: subType === 99 ? 'Dental-bill.pdf' : 'Discharge-bill.pdf',
      ...more,
    })
  const treatment = {
    FamilyID: '1',
    NatureOfIllness: '79',
    NameOfDoctor: 'Dr. Leela Rao',
    QualificationOfDoctor: 'BDS',
  }
  // The dates fit together: treated from 20 to 12 days ago, in hospital from 19 to 16 days ago,
  // and billed on the last of those days.
  const inHospital = {
    ...treatment,
    NatureOfIllness: '12',
    NameOfDoctor: 'Dr. Anil Bose',
    QualificationOfDoctor: 'MS (Ortho)',
    NameOfHospital: 'Riverside Hospital',
    AddressOfHospital: '14 Canal Road Pune',
    WhetherHospitalIsEmpanelled: 'Yes',
    TreatmentFromDate: ago(company, 20),
    TreatmentToDate: ago(company, 12),
    FromDate: ago(company, 19),
    ToDate: ago(company, 16),
  }
  // Whatever more holds replaces the defaults whole: a sample that gives its own details has to
  // repeat the treatment, as 915 does.
  const dental = (line: Line, more?: Partial<Sample>): Sample => ({
    employee: 'E1004',
    typeId: medicalIds.officers,
    vouchers: [line],
    details: { treatment },
    ...more,
  })
  // Approved claims from the past, each dated two days before its filing. They are what the lookup
  // of earlier dental claims finds.
  const earlier = (daysAgo: number, Id: string, amount: string, more: Line) =>
    dental(voucher(Id, 99, 'Consultation', amount, { ClaimDate: ago(company, daysAgo + 2), ...more }), {
      status: 'Approved',
      daysAgo,
    })
  // Between them these cover a plain claim, one approved for less than billed, one with an empty
  // file path, one with two vouchers, and one whose validation note blocks approval.
  return {
    911: dental(voucher('1', 99, 'Consultation', '3200.00')),
    912: earlier(90, '2', '1500.00', { ApprovedAmount: '1200.00', FilePath: 'Filling-bill.pdf' }),
    913: earlier(420, '3', '800.00', { FilePath: '' }),
    914: {
      employee: 'E1009',
      typeId: medicalIds.clerical,
      vouchers: [
        voucher('4', 14_101, 'Room and surgery', '36000.00'),
        voucher('5', 14_101, 'Medicines', '4250.50'),
      ],
      details: { treatment: inHospital },
    },
    915: dental(voucher('6', 99, 'Medicines', '640.00'), {
      employee: 'E1011',
      details: { treatment, validation: 'The salary account of this employee is not active.' },
    }),
  }
}

function courses(company: Company): Record<number, Sample> {
  // In the order a course runs: fees paid 70 days ago, the exam 50 and the pass 30 days ago.
  const dates = {
    DateOfExam: ago(company, 50),
    PassingDate: ago(company, 30),
    DateOfFeesPaid: ago(company, 70),
  }
  const claim = (
    employee: string,
    CourseId: number,
    details: Record<string, unknown>,
    more?: Partial<Sample>,
  ) => {
    const { HonorariumAmount, CourseFee, ExpensesOnBooks } = details as Line
    // The single voucher has to carry the sum of the cost fields: 15000, 38000 and 1450 make
    // 54450.00. A field that is left out adds nothing, so claim 923 comes to its fee of 2800.00.
    const total = sum([HonorariumAmount, CourseFee, ExpensesOnBooks]).toFixed(2)
    const line = bill(company, 15_601, `RC-${CourseId}`, total, { FilePath: 'Course-receipt.pdf' })
    return {
      employee,
      typeId: allowanceIds.Honorarium,
      vouchers: [line],
      details: { CourseId, ...details },
      ...more,
    }
  }
  // From 20 days ago to 710 days ahead, which makes 730 days, or two years of 365.
  const bond = {
    BondAmount: '100000.00',
    DateOfBond: ago(company, 20),
    BondExpiryDate: ago(company, -710),
    BondFilePath: 'Course-receipt.pdf',
  }
  // 925 is rejected already, so it doesn't wait for anyone. 926 is the request for a course, whose
  // approval makes the approver name the next one.
  return {
    921: claim('E1004', 12, {
      ...dates,
      ...bond,
      HonorariumAmount: '15000',
      CourseFee: '38000',
      ExpensesOnBooks: '1450',
    }),
    922: claim('E1009', 21, { ...dates, HonorariumAmount: '2000', CourseFee: '7400' }),
    923: claim('E1009', 31, { ...dates, CourseFee: '2800', disclaimerNotes: [null] }),
    924: claim('E1004', 51, { YearId: yearOf(company), HonorariumAmount: '1000', CourseFee: '6500' }),
    925: claim(
      'E1009',
      11,
      { ...dates, HonorariumAmount: '5000', CourseFee: '11000' },
      { status: 'Rejected', decisionRemark: 'The certificate is not attached.' },
    ),
    926: {
      employee: 'E1004',
      typeId: allowanceIds.HonorariumRequest,
      vouchers: [requestLine(ago(company, 12))],
      details: { CourseId: 11, period: monthName(monthsAgo(company, -2)) },
    },
  }
}

/**
 * Claim 931 asks for Scale II on 15 days. By raiseOf, in a month of 30 days, that adds 50 per cent
 * for half the month, so a base of 300 becomes 375; 932 has no higher scale to lose on approval.
 */
const allowances = (company: Company): Record<number, Sample> => ({
  931: { typeId: allowanceIds.FiveInOne, ...wholeMonth(company, 'E1004', 5, { claiming: 2, selectday: 15 }) },
  932: { typeId: allowanceIds.ThreeInOne, ...wholeMonth(company, 'E1009', 5) },
  933: { employee: 'E1004', ...entertainmentOf(company, 6, 2) },
  934: { employee: 'E1009', ...outOfPocketOf(company, 1, true) },
})

/** What waits for M1001: a claim of each kind. */
export const claims: Answers['claims'] = company =>
  [lineByLine, medical, courses, allowances]
    .flatMap(samplesOf => Object.entries(samplesOf(company)))
    .map(([id, sample], index) => ({ id, status: 'Pending', daysAgo: 5 + (index % 9), ...sample }))
