/*
 * Declares the bank's claim types as data: their ids, yearly eligibility, form fields and special
 * rules. Field lists are texts put together from shared fragments, and `type` builds a record that
 * `device` and `restoration` refine for their own families. The finished records stand in one
 * list, which `claimTypes` passes through `bankTypes` to gain its handlers. Sample claims and
 * lookups refer to types through `codeIds`, so an id changed there changes for them as well.
 */
import type { Answers } from '#suite/suite'
import { type BankType, bankTypes } from './bankType'

/** The ids of the types that claim codes shape, by their codes. */
export const codeIds = {
  MobileReimbursement: 101,
  MobileReimbursementWorkman: 102,
  IpadReimbursement: 103,
  TabletReimbursement: 104,
  LaptopReimbursement: 105,
  MobileRestoration: 106,
  IpadRestoration: 107,
  LaptopRestoration: 108,
  SpectacleReimbursement: 109,
  BriefcaseForOfficers: 110,
  BriefcaseForAwardStaff: 111,
  MobileBillReimb: 112,
  Apron: 113,
  Glucometer: 114,
  GlucometerStrip: 115,
  CrecheAllowance: 116,
  WinterAllowance: 117,
  'Water Scar': 118,
  Utility: 119,
  PestControl: 120,
  Nutrition: 121,
  AutismTreatment: 122,
  'Annual Medical Aid': 123,
  OfficialTravel: 124,
  TourExpenses: 125,
  LTC: 126,
  HTC: 127,
}
/**
 * Taken from the keys above, so a type or sample claim with a code that has no id does not
 * compile.
 */
export type Code = keyof typeof codeIds

/**
 * Fragments of field lists: names set apart by spaces, some with a mark of * or ! at their end.
 * This one has no space at either end, so the text around it must bring its own.
 */
const amounts = 'BillAmount* ClaimAmount*'
const end = 'Remarks FilePath'
/**
 * The list that `type` falls back on when none is given. Changing it changes the form of many
 * types at once, such as Apron, Nutrition and LTC.
 */
const bill = `ClaimDate* BillNo* VendorName ${amounts} ${end}`
const vendor = 'VendorName* GSTINOfVendor GSTINOFCOMP'
/**
 * It already holds ClaimAmount, so a list that uses it must not add `amounts` as well, or that
 * field would stand there twice. The space at the end of the first part keeps the two joined texts
 * from running together.
 */
const taxed =
  'CGST! SGST! IGST! TotalGSTonAppliedAmt! PayableAmount! PayableCGSTAmount! PayableSCGSTAmount! ' +
  'TotalGSTonPayableAmt! ClaimAmount!'

/** A type with one sub-type, unless `more` gives others. */
const type = (
  code: Code,
  name: string,
  eligibility: number,
  fields = bill,
  more: Partial<BankType> = {},
): BankType => ({
  id: codeIds[code],
  code,
  name,
  category: 2,
  eligibility,
  lastYear: eligibility * 0.8,
  subTypes: [{ id: codeIds[code] * 10 + 1, name, fields }],
  ...more,
})

/**
 * Percentages sent with the device types. The two nines make up the 18 per cent that the sample
 * devices are worked out with; Spectacles gives its own rates of 6 and 6.
 */
const rates = { cgst: 9, sgst: 9, igst: 0 }
const rateLabels = { CGST: 'CGST %', SGST: 'SGST %', IGST: 'IGST %' }

/**
 * Builds a type for a device bought with GST. Its own `subTypes` replace the one that `type`
 * makes, because the labels have to sit on the sub-type, and the id follows the same rule: 101
 * gives 1011. `identity` is put straight before the vendor fields, so it must be empty or end with
 * a space.
 */
function device(code: Code, name: string, eligibility: number, services: string[], identity = ''): BankType {
  const fields = `ServiceName* NameOfItem* ClaimDate* BillNo* Model ${identity}${vendor} HSNCode! BillAmount* ${taxed} Remarks FilePath*`
  // `services` must use names from the service list, since `describe` matches on them to offer
  // devices. Having it at all also makes `describe` send the products.
  return type(code, name, eligibility, fields, {
    category: code === 'MobileReimbursementWorkman' ? 2 : 1,
    services,
    notes: 'Enter the device first, then its accessories. GST is paid on top of your eligibility.',
    subModuleData: {
      ...rates,
      hsnsacCode: '85171300/84713010',
      recurrenceCount: 1,
      frequencySpan: 2,
      yearDifference: 3,
      frequencyType: 'Yearly',
    },
    subTypes: [
      { id: codeIds[code] * 10 + 1, name, fields, labels: { ...rateLabels, BillAmount: 'Cost before GST' } },
    ],
  })
}

/**
 * Builds a type for a device that was lost and settled. With `services` the form asks which device
 * it was; without them the field is left out, and `describe` sends no services and null for the
 * products. The eligibility is 60,000 whichever device it is, with 48,000 for last year by the 0.8
 * in `type`.
 */
function restoration(code: Code, name: string, services?: string[]): BankType {
  const fields =
    `${services ? 'ServiceName* ' : ''}ProductLossDate* SettlementDate* ` +
    `ClaimDate* BillNo InsuranceAmount OtherAmount ExcessAmount ${amounts} Remarks FilePath*`
  // Utility has these two fields as well, but without these labels, so they are given here and not
  // with the shared fragments.
  const labels = {
    OtherAmount: 'Amount recovered from the officer',
    ExcessAmount: 'Amt Credit to P&L Account',
  }
  // 'secondService' makes `describe` set `isA012andA002ApproverList` to true on the sub-type.
  return type(code, name, 60_000, fields, {
    category: 1,
    services,
    needsHr: true,
    approverList: 'secondService',
    notes: 'Attach the bill and the police report as one file.',
    subTypes: [{ id: codeIds[code] * 10 + 1, name, fields, labels }],
  })
}

/**
 * The space at the end is needed, because `device` joins this directly to `VendorName*`.
 */
const handset = 'MobileNumber ImeiNumber* '
const doctor = 'DoctorName DoctorDegree'

/**
 * What is given in `more` overrides what `type` has set. That is why types with several sub-types
 * pass an empty field list: their own `subTypes` replace the default one whole. Ids such as 1241
 * and 1252 keep to the rule of code id times 10 plus a number, but 39 and 40 of Spectacles do not,
 * so a sub-type id cannot be turned back into its type by division.
 */
const types: BankType[] = [
  device('MobileReimbursement', 'Mobile Handset', 30_000, ['Mobile'], handset),
  device('MobileReimbursementWorkman', 'Mobile Handset (Workmen)', 10_000, ['Mobile'], handset),
  device('IpadReimbursement', 'Combined Mobile and Tablet', 70_000, ['Mobile', 'Tablet'], 'ImeiNumber* '),
  device('TabletReimbursement', 'Tablet', 35_000, ['Tablet']),
  device('LaptopReimbursement', 'Laptop', 80_000, ['Laptop']),
  restoration('MobileRestoration', 'Mobile Restoration'),
  restoration('IpadRestoration', 'Tablet Restoration', ['Mobile', 'Tablet']),
  restoration('LaptopRestoration', 'Laptop Restoration'),
  type('SpectacleReimbursement', 'Spectacles', 6000, '', {
    subModuleData: { cgst: 6, sgst: 6, igst: 0 },
    subTypes: [
      {
        id: 39,
        name: 'With GST',
        fields: `ClaimDate* BillNo* ${vendor} TotalSpecsCost* BillAmount! ${taxed} ${end}`,
        labels: rateLabels,
      },
      {
        id: 40,
        name: 'No GST',
        fields: `ClaimDate* BillNo* VendorName* TotalSpecsCost* BillAmount! ClaimAmount! ${end}`,
        labels: { TotalSpecsCost: 'Cost' },
      },
    ],
  }),
  type('BriefcaseForOfficers', 'Briefcase (Officers)', 9000, bill, {
    category: 1,
    approverList: 'position',
    subModuleData: { recurrenceCount: 1, frequencySpan: 6, frequencyType: 'Monthly' },
  }),
  type('BriefcaseForAwardStaff', 'Briefcase (Award Staff)', 2500),
  type(
    'MobileBillReimb',
    'Mobile Bill',
    12_000,
    `BillMonth* FromDate! ToDate! MobileNumber* ServiceProvider BillNo* BillAmount* CGST SGST IGST TotalGSTBillAmount! ClaimAmount* ${end}`,
    {
      isMonthly: true,
      subModuleData: { billCycleStartdate: 26, billCycleEnddate: 25 },
    },
  ),
  type('Apron', 'Apron', 1500, bill, {
    disclaimers: [
      'I have bought the apron for my work at the bank.',
      'I have not been given an apron in this year.',
      'Was the apron stitched to measure?',
      'The cloth is of the colour that the bank prescribes.',
      "The tailor's bill is in my name.",
    ],
  }),
  type('Glucometer', 'Glucometer', 2000, `ClaimDate* BillNo* ${doctor} Model ${amounts} ${end}`),
  type('GlucometerStrip', 'Glucometer Strips', 3600, bill, {
    subModuleData: { isBillDateApplicable: true, isCurrentMonthApplicable: 'True' },
  }),
  type(
    'CrecheAllowance',
    'Creche Allowance',
    24_000,
    `BillMonth* ClaimDate* RelationType* ChildNameEducation* DateOfBirth! BillNo Address ${amounts} ${end}`,
    { isMonthly: true },
  ),
  type('WinterAllowance', 'Winter Allowance', 5000, bill, {
    notes: 'Paid once in two years. What you leave unclaimed cannot be claimed later.',
  }),
  type('Water Scar', 'Water Scarcity', 4000, `ClaimDate* BillNo Address* ${amounts} ${end}`),
  type(
    'Utility',
    'Utility Bills',
    18_000,
    `ClaimDate* BillNo* Address ${amounts} OtherAmount ExcessAmount ${end}`,
    { isOlderForm: true },
  ),
  type('PestControl', 'Pest Control', 3000, bill, { isOlderForm: true }),
  type('Nutrition', 'Nutrition', 7500, bill, { isAutoApproved: true }),
  type('AutismTreatment', 'Autism Treatment', 50_000, `ClaimDate* BillNo* ${doctor} ${amounts} ${end}`, {
    needsHr: true,
  }),
  type('Annual Medical Aid', 'Annual Medical Aid', 10_300, `ClaimDate* ${amounts} ${end}`, {
    isSmallerAtFirst: true,
    approverList: 'position',
  }),
  type('OfficialTravel', 'Official Travel', 150_000, '', {
    needsHr: true,
    subTypes: [
      {
        id: 1241,
        name: 'By road',
        fields: `ClaimDate* FromPlace ToPlace TravelMode* TravelClass Distance* FuelRate! ${amounts} ${end}`,
        dailyLimit: 3000,
        hasFuelConversion: true,
      },
      {
        id: 1242,
        name: 'Abroad',
        fields: `ClaimDate* BillNo ForeignCountry* CurrencyID! ExchangeRate! InvoiceDate ConfigDate ${amounts} AgentCharges OtherTax* ${end}`,
      },
    ],
  }),
  type('TourExpenses', 'Tour Expenses', 40_000, '', {
    subModule: 'TRF',
    allowsViolation: true,
    subTypes: [
      {
        id: 1251,
        name: 'Tickets',
        fields: `ClaimDate* BillNo FromPlace ToPlace ${amounts} ${end}`,
        dailyLimit: 11_000,
      },
      {
        id: 1252,
        name: 'Telephone',
        fields: `ClaimDate* BillNo BillIssuePersonName! TelephoneNo! ${amounts} ${end}`,
      },
    ],
  }),
  type('LTC', 'Leave Travel Concession', 90_000, bill, { category: 1 }),
  type('HTC', 'Home Travel Concession', 45_000, bill, { category: 1 }),
]

/**
 * `bankTypes` copies a record one level deep, so inner objects such as `subTypes` are shared
 * between calls and must not be changed by whoever receives them.
 */
export const claimTypes: Answers['claimTypes'] = company => bankTypes(company, types)
