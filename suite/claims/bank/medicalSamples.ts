/*
 * Supplies the medical claims that exist from the start. A small builder makes a claim with one
 * dental consultation bill and a treatment of the employee, and each sample overlays only what
 * differs. All days count back from the company's today, so the claims keep their age whenever the
 * program runs.
 */
import { addDays } from '#base/days'
import { todayOf } from '#suite/calendar'
import { samples } from '#suite/files'
import type { Answers } from '#suite/suite'
import type { Line, SampleClaim } from '../store'
import { medicalIds } from './medicalTypes'

export const files = samples('Dental-bill.pdf', 'Discharge-bill.pdf')

export const claims: Answers['claims'] = company => {
  const ago = (days: number) => addDays(todayOf(company), -days)

  /** A claim of one bill, filed two days after it. */
  const claim = (
    id: number,
    status: SampleClaim['status'],
    daysAgo: number,
    bill: Line,
    { treatment, sanction, ...more }: Partial<SampleClaim> & { treatment?: Line; sanction?: Line } = {},
  ): SampleClaim => ({
    id: String(id),
    employee: 'E1001',
    typeId: medicalIds.officers,
    status,
    daysAgo,
    vouchers: [
      {
        Id: `${id}01`,
        ClaimSubTypeID: '99',
        ClaimDate: ago(daysAgo + 2),
        BillNo: `MD-${id}`,
        billMemoNo: `MD-${id}`,
        nameOfSubDoctor: 'Smile Dental Clinic',
        expensesId: '1',
        expenses: 'Consultation',
        medCode: 'CON',
        BillAmount: bill.ClaimAmount,
        FilePath: 'Dental-bill.pdf',
        ...bill,
      },
    ],
    details: {
      treatment: {
        FamilyID: '1',
        NatureOfIllness: '79',
        TreatmentFromDate: ago(daysAgo + 5),
        TreatmentToDate: ago(daysAgo + 2),
        NameOfDoctor: 'Dr. Leela Rao',
        QualificationOfDoctor: 'BDS',
        ...treatment,
      },
      sanction,
    },
    ...more,
  })

  // Laid over the builder's bill, so `BillAmount` follows the claimed 42000.00. The approver
  // granted less, which makes the approved amount differ from the claimed one.
  const surgery = {
    ClaimSubTypeID: '14101',
    nameOfSubDoctor: 'Riverside Hospital',
    expensesId: '4',
    expenses: 'Room and surgery',
    medCode: 'HOS',
    ClaimAmount: '42000.00',
    ApprovedAmount: '40000.00',
    ActionRemarks: 'The room rent is above the limit.',
    FilePath: 'Discharge-bill.pdf',
  }
  // The stay agrees with the treatment dates that the builder sets: for a claim 60 days old these
  // are 60 + 5 = 65 and 60 + 2 = 62 days ago. The patient 9100 exists only in the family of E1001.
  const inHospital = {
    FamilyID: '9100',
    SpouseAmount: '15000',
    NatureOfIllness: '12',
    NameOfDoctor: 'Dr. Anil Bose',
    QualificationOfDoctor: 'MS (Ortho)',
    NameOfHospital: 'Riverside Hospital',
    AddressOfHospital: '14 Canal Road Pune',
    WhetherHospitalIsEmpanelled: 'Yes',
    FromDate: ago(65),
    ToDate: ago(62),
  }
  const sanction = { advance: '10000.00', taxable: '5000.00', remarks: 'Sanctioned as per the rules' }
  const checkUp = {
    ClaimSubTypeID: '100',
    nameOfSubDoctor: 'City Diagnostics',
    expensesId: '3',
    expenses: 'Tests',
    medCode: '',
  }

  // The 400 days put 703 outside this year, so it uses up none of its limits, and its empty path
  // yields no attachment. The 20000.00 of 704 equal the consultation limit, and the 5000.00 of 705
  // that of circle 21; while they count for this year, nothing is left there for E1005.
  return [
    claim(701, 'Approved', 60, surgery, { treatment: inHospital, sanction }),
    claim(702, 'Returned', 9, { ClaimAmount: '1800.00' }, { decisionRemark: 'The prescription is missing.' }),
    claim(703, 'Approved', 400, { ClaimAmount: '950.00', FilePath: '' }),
    claim(704, 'Approved', 20, { ClaimAmount: '20000.00' }, { employee: 'E1005' }),
    claim(
      705,
      'Approved',
      15,
      { ...checkUp, ClaimAmount: '5000.00' },
      { employee: 'E1005', treatment: { NatureOfIllness: '80', AwardStaffId: '21' } },
    ),
  ]
}
