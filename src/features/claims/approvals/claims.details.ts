import { settings } from '#base/settings'
import type { RequestDetails } from '#features/approvals/details'
import { type ApprovalRecord, isOneOf } from '#features/approvals/record'
import { showPopup } from '#frame/popups'

/** The bank's claim codes that have a dialog of their own. */
const byClaimCode = {
  Honorarium: 'honorariumApprovalDetails',
  HonorariumRequest: 'honorariumRequestApprovalDetails',
  Entertainment: 'claimsEntertainment',
  OutOfPocket: 'claimsOutOfPocket',
  MedicalReimbursement: 'claimsMedicalReimbursementClerical',
  MedicalReimbursementClerical: 'claimsMedicalReimbursementClerical',
  FiveInOne: 'claims5in1SummaryDetails',
  ThreeInOne: 'claims5in1SummaryDetails',
} as const

function popupOf({ claimCode, subModuleCode }: ApprovalRecord) {
  if (!settings.isAmbraApp) return 'claimsSummaryDetails'
  const own = Object.entries(byClaimCode).find(([code]) => isOneOf(claimCode, code.toLowerCase()))?.[1]
  const isSummary = isOneOf(subModuleCode, 'trf', 'houseloan') || isOneOf(claimCode, 'houseloan')
  return own ?? (isSummary ? 'claimsSummaryDetails' : 'claimApproveMode')
}

const rows: RequestDetails[] = [
  { module: 'claim', open: selectedModel => showPopup(popupOf(selectedModel), { selectedModel }) },
]

export default rows
