/*
 * Builds the sample claims of a company, dated back from its own today, so that they keep their
 * age whenever the suite runs. The helpers build on one another: bill makes a plain voucher line,
 * drive and phone fill one in for their kind of claim, and claim wraps lines into a claim whose
 * age follows from its first line. In both bill and claim the fields of the last argument replace
 * the defaults.
 */
import { addDays, daysBetween, financialYear } from '#base/days'
import { todayOf } from '#suite/calendar'
import { samples } from '#suite/files'
import type { Answers } from '#suite/suite'
import { typeIds } from './catalogue'
import type { Line, SampleClaim } from './store'

/**
 * The vouchers below name these files in FilePath, so a new name has to be changed in both places.
 */
export const files = samples('Hotel-bill.pdf', 'Lunch-bill.pdf', 'Train-ticket.pdf')

export const claims: Answers['claims'] = company => {
  const today = todayOf(company)
  const year = financialYear(today)
  // Going back this many days and 40 more lands before the financial year began, so claim 402
  // belongs to an earlier year whatever today is.
  const sinceApril = daysBetween(year.first, today)

  // The bill and the claimed amount start out equal. The extra fields are spread last, so that
  // phone and stay can set a BillAmount of their own.
  const bill = (subType: number, daysAgo: number, BillNo: string, amount: number, more: Line = {}): Line => ({
    ClaimSubTypeID: String(subType),
    ClaimDate: addDays(today, -daysAgo),
    BillNo,
    BillAmount: amount.toFixed(2),
    ClaimAmount: amount.toFixed(2),
    Remarks: 'NA',
    FilePath: 'NA',
    ...more,
  })

  /** Filed on the day after its first bill. */
  const claim = (
    id: number,
    type: keyof typeof typeIds,
    status: SampleClaim['status'],
    vouchers: Line[],
    more: Partial<SampleClaim> = {},
  ): SampleClaim => ({
    id: String(id),
    employee: 'E1001',
    typeId: typeIds[type],
    status,
    vouchers,
    daysAgo: daysBetween(vouchers[0]!.ClaimDate!, today) - 1,
    ...more,
  })

  // The amount, the rate and the travel mode belong together: 12 is the rate of mode 1 in
  // travelModes, and 45 km make 540.00.
  const drive = (daysAgo: number, number: string, km: number, Remarks: string) =>
    bill(101, daysAgo, number, km * 12, {
      TravelMode: '1',
      TravelClass: '11',
      Distance: String(km),
      FuelRate: '12.00',
      DepartureTime: '09:15',
      ArrivalTime: '10:40',
      ExcessAmount: '0.00',
      TravelPurpose: '1',
      Remarks,
    })

  // The month is cut from the date and loses its leading zero: 2026-03-09 gives '3'. The bill is
  // 150 higher than the claim, so 649 is claimed from a bill of 799.00.
  const phone = (daysAgo: number, number: string, amount: number, Remarks = 'NA') =>
    bill(401, daysAgo, number, amount, {
      ClaimMonth: String(Number(addDays(today, -daysAgo).slice(5, 7))),
      ServiceProvider: '1',
      BillAmount: (amount + 150).toFixed(2),
      OtherAmount: '150.00',
      Remarks,
    })

  const lunch = { PaymentId: '2', FilePath: 'Lunch-bill.pdf' }

  // The sums have to agree: 4000 and twice 360 of tax make the 4720 that is claimed. The stay is
  // one night, from 41 to 40 days ago.
  const stay = bill(301, 40, 'HT-2291', 4720, {
    FromDate: addDays(today, -41),
    ToDate: addDays(today, -40),
    FromPlace: '3',
    CityCategory: '2',
    AccommodationType: '1',
    StateOfVendor: '24',
    PaymentSource: '1',
    BillAmount: '4000.00',
    SGST: '360.00',
    CGST: '360.00',
    TotalGSTBillAmount: '4720.00',
    Remarks: 'Audit at the Surat plant',
    FilePath: 'Hotel-bill.pdf',
  })

  // The places are ids of FillCityMaster, from Pune (1) to Surat (3), and payment mode 2 is Card.
  const ticket = { FromPlace: '1', ToPlace: '3', PaymentId: '2', Project: '1', FilePath: 'Train-ticket.pdf' }
  const disclaimers = [
    { id: 1, isCheck: true },
    { id: 2, isCheck: false },
    { id: 9, isCheck: true },
  ]
  // The days since 28 December of last calendar year: 347 if today is 2026-12-10. From April on,
  // that day lies in the previous financial year.
  const lastDecember = daysBetween(`${Number(today.slice(0, 4)) - 1}-12-28`, today)

  // A claim belongs to E1001 unless its last argument names another employee. Claim 411 has two
  // lines, and its age follows from the first: 15 days less one is 14. The test of saving asks for
  // claim 1001 as E1001 and expects to hear that it does not exist, so its owner matters.
  return [
    claim(401, 'conveyance', 'Approved', [drive(75, 'CV-1107', 45, 'Dye supplier in Chakan')]),
    claim(402, 'conveyance', 'Approved', [drive(sinceApril + 40, 'CV-0311', 60, 'Trade fair')]),
    claim(403, 'hotel', 'Approved', [stay]),
    claim(404, 'mobile', 'Approved', [phone(55, 'MB-7741', 649)]),
    claim(405, 'mobile', 'Pending', [phone(24, 'MB-8032', 699)]),
    claim(406, 'meals', 'Rejected', [bill(201, 33, 'ML-310', 480, { ...lunch, Remarks: 'Team lunch' })], {
      decisionRemark: 'Team lunches are paid by the department.',
    }),
    claim(407, 'meals', 'Returned', [bill(201, 18, 'ML-377', 350, { ...lunch, Remarks: 'Stock count' })], {
      decisionRemark: 'The bill cannot be read. Please attach it again.',
    }),
    claim(408, 'books', 'Cancelled', [bill(1201, 28, 'BK-52', 1250, { Remarks: 'Handbook of weaving' })], {
      decisionRemark: 'The library has bought it.',
    }),
    claim(409, 'carFuel', 'Approved', [
      bill(1101, 47, 'FS-9920', 3150, { AppliedUnits: '30', FuelRate: '105.00' }),
    ]),
    claim(410, 'books', 'Draft', [bill(1201, 12, 'BK-88', 890, { Remarks: 'Journal of textile science' })]),
    claim(411, 'travelExpenses', 'Draft', [
      bill(801, 15, 'TK-4471', 1840, { ...ticket, Remarks: 'Train to Surat' }),
      bill(802, 14, 'TX-209', 420, { ExpenceTypeID: '1', Remarks: 'Taxi from the station' }),
    ]),
    claim(
      301,
      'carFuel',
      'Pending',
      [bill(1101, 2, 'FS-1204', 2450, { Remarks: 'Three trips to the Hinjawadi site' })],
      {
        employee: 'E1004',
        details: { disclaimers },
      },
    ),
    claim(302, 'mobile', 'Pending', [phone(4, 'MB-5518', 1180, 'November bill')], {
      employee: 'E1003',
      isViolation: true,
    }),
    // The numbers of two modules may meet.
    claim(
      1001,
      'books',
      'Pending',
      [bill(1201, lastDecember, 'BK-17', 6300, { Remarks: 'Store-keeping course' })],
      {
        employee: 'E1007',
      },
    ),
  ]
}
