/** The parts of the form that a refusal can take away. */
export type BankSection = 'disclaimers' | 'notes' | 'entry' | 'save' | 'submit' | 'approvers'

export const buttons: BankSection[] = ['save', 'submit']
export const wholeForm: BankSection[] = ['disclaimers', 'notes', 'entry', ...buttons]

/** All that a claim code switches in the form. */
export interface CodeRules {
  /** Its texts may hold commas, hyphens and slashes, and its bill number 16 characters. */
  hasBillNumberRule?: boolean
  /** The first voucher is the device, the others are its accessories: none of them is older. */
  isDevice?: boolean
  /** Only the first voucher needs an IMEI number, and an old handset has no accessories. */
  isHandset?: boolean
  /** Mobile and tablet share one eligibility. It is claimed once, and may be claimed with nothing. */
  isCombined?: boolean
  /** The amounts follow from the cost, the tax rates and the eligibility. */
  isPriced?: boolean
  /** A lost device is made good; `byService` where the user says which. */
  restores?: 'device' | 'byService'
  isWinter?: boolean
  hasQuota?: boolean
  /** The third disclaimer is a question. */
  hasQuestion?: boolean
  skipsTravelClass?: boolean
  skipsDayBalanceOnceSaved?: boolean
  /** What goes for an employee on sabbatical. Of a device only the date goes, where one was picked. */
  hiddenOnSabbatical?: BankSection[]
}

const billed = { hasBillNumberRule: true, skipsDayBalanceOnceSaved: true }
const closed = { hiddenOnSabbatical: wholeForm }
const device = { ...closed, hasBillNumberRule: true, isDevice: true, isPriced: true }
const household = { skipsTravelClass: true, skipsDayBalanceOnceSaved: true }

const rows: Record<string, CodeRules> = {
  IpadReimbursement: { ...device, isCombined: true },
  LaptopReimbursement: device,
  TabletReimbursement: { ...device, ...billed },
  MobileReimbursement: { ...device, ...billed, isHandset: true },
  MobileReimbursementWorkman: { ...device, ...billed, isHandset: true },
  IpadRestoration: { ...billed, restores: 'byService' },
  LaptopRestoration: { ...billed, restores: 'device' },
  MobileRestoration: { ...billed, restores: 'device' },
  SpectacleReimbursement: { ...billed, isPriced: true, hiddenOnSabbatical: [...wholeForm, 'approvers'] },
  BriefcaseForAwardStaff: { ...billed, ...closed },
  BriefcaseForOfficers: closed,
  MobileBillReimb: { ...billed, ...closed },
  Apron: { ...closed, hasBillNumberRule: true, hasQuestion: true },
  Glucometer: { ...billed, ...household, ...closed },
  GlucometerStrip: { ...billed, ...household, ...closed },
  CrecheAllowance: billed,
  WinterAllowance: { ...billed, ...closed, isWinter: true },
  'Water Scar': { ...household, hiddenOnSabbatical: buttons },
  Utility: { ...household, ...closed },
  PestControl: { ...household, ...closed },
  Nutrition: closed,
  AutismTreatment: closed,
  'Annual Medical Aid': { ...closed, hasQuota: true },
}

/** Codes are compared exactly; any other one has no rules of its own. */
export const codeRules = (claimCode = ''): CodeRules => rows[claimCode] ?? {}
