/*
 * Makes the sample claims of the bank, dated by counting back from the company's today so that
 * they keep their age whenever they are built. `claims` passes an id, code, status, age and amount
 * to its inner `claim`, which fills in one voucher and then lets the caller's `line` and other
 * fields replace the defaults. For devices that `line` comes from `device`, which works out the
 * tax figures.
 */
import { addDays, daysBetween, financialYear } from '#base/days'
import { todayOf } from '#suite/calendar'
import { samples } from '#suite/files'
import type { Answers } from '#suite/suite'
import { sum } from '#ui/money'
import type { Line, SampleClaim } from '../store'
import { type Code, codeIds } from './codeTypes'

export const files = samples('Shop-bill.pdf')

/** A device with its tax of 18 per cent. */
export function device(ServiceName: string, NameOfItem: string, cost: number): Line {
  // Half of the tax, worked out as a decimal to avoid binary rounding. A cost of 52,000 gives
  // 4,680 for each half, 9,360 in tax and a ClaimAmount of 61,360, while the BillAmount that
  // `claim` sets stays at 52,000.
  const half = sum([cost]).times('0.09')
  return {
    ServiceName,
    NameOfItem,
    VendorName: 'Deccan Electronics',
    GSTINOfVendor: '27ABCDE1234F1Z5',
    IsVendorGstVerified: 'true',
    CGST: '9.00',
    SGST: '9.00',
    IGST: '0.00',
    TotalGSTonAppliedAmt: half.times(2).toFixed(2),
    PayableAmount: cost.toFixed(2),
    PayableCGSTAmount: half.toFixed(2),
    PayableSCGSTAmount: half.toFixed(2),
    TotalGSTonPayableAmt: half.times(2).toFixed(2),
    ClaimAmount: half.times(2).plus(cost).toFixed(2),
  }
}

export const claims: Answers['claims'] = company => {
  const today = todayOf(company)
  // Reaches 130 days back beyond the first day of this financial year. With 100 days gone it is
  // 230, and the further 10 to 50 days added below still stay inside the year before.
  const lastYear = daysBetween(financialYear(today).first, today) + 130
  const longAgo = 4 * 365

  /** Filed on the day after its bill. */
  const claim = (
    id: number,
    code: Code,
    status: SampleClaim['status'],
    daysAgo: number,
    amount: number,
    { line, ...more }: Partial<SampleClaim> & { line?: Line } = {},
  ): SampleClaim => ({
    id: String(id),
    employee: 'E1001',
    typeId: codeIds[code],
    status,
    daysAgo: daysAgo - 1,
    vouchers: [
      {
        ClaimSubTypeID: String(codeIds[code] * 10 + 1),
        ClaimDate: addDays(today, -daysAgo),
        BillNo: `B${id}`,
        BillAmount: amount.toFixed(2),
        ClaimAmount: amount.toFixed(2),
        Remarks: 'NA',
        FilePath: 'Shop-bill.pdf',
        ...line,
      },
    ],
    ...more,
  })

  const unread = { decisionRemark: 'The bill cannot be read. Please attach it again.' }
  const notCovered = { decisionRemark: 'The bill is not in your name.' }

  // The ids also make the bill numbers, as B601 for 601. Claim 631 must name its sub-type, because
  // the default of code id times 10 plus 1 gives 1091, while Spectacles has 39 and 40. The
  // approved device claims of E1001 are what a restoration can find, and their '3' and '31' are
  // ids from the service and product lists.
  return [
    claim(601, 'Utility', 'Draft', 6, 1840, { line: { Address: '14 Prabhat Road', Remarks: 'Electricity' } }),
    claim(602, 'GlucometerStrip', 'Pending', 11, 850, { line: { VendorName: 'City Chemists' } }),
    claim(603, 'PestControl', 'Returned', 19, 1200, unread),
    claim(604, 'Glucometer', 'Returned', 27, 1450, unread),
    claim(605, 'BriefcaseForOfficers', 'Approved', 200, 3200),
    claim(606, 'Water Scar', 'Rejected', 48, 900, {
      ...notCovered,
      line: { Address: '14 Prabhat Road', FilePath: 'NA' },
    }),
    claim(607, 'AutismTreatment', 'Cancelled', 62, 4000, { decisionRemark: 'Filed by mistake' }),

    claim(611, 'Utility', 'Approved', lastYear, 2100),
    claim(612, 'GlucometerStrip', 'Draft', lastYear + 10, 780),
    claim(613, 'Apron', 'Pending', lastYear + 20, 650),
    claim(614, 'BriefcaseForAwardStaff', 'Returned', lastYear + 30, 1500, unread),
    claim(615, 'PestControl', 'Rejected', lastYear + 40, 1100, notCovered),
    claim(616, 'Water Scar', 'Cancelled', lastYear + 50, 600, { decisionRemark: 'Filed twice' }),

    claim(621, 'LaptopReimbursement', 'Approved', longAgo, 52_000, { line: device('3', '31', 52_000) }),
    claim(622, 'IpadReimbursement', 'Approved', longAgo + 20, 38_000, { line: device('2', '21', 38_000) }),
    claim(623, 'MobileReimbursement', 'Approved', longAgo + 40, 18_000, { line: device('1', '11', 18_000) }),
    claim(624, 'WinterAllowance', 'Approved', 3 * 365, 4000),

    claim(631, 'SpectacleReimbursement', 'Approved', 30, 6000, {
      employee: 'E1005',
      line: { ClaimSubTypeID: '40', TotalSpecsCost: '6000.00' },
    }),
    claim(632, 'TabletReimbursement', 'Pending', 4, 24_000, {
      employee: 'E1009',
      line: device('2', '21', 24_000),
    }),
  ]
}
