import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { sessionVars } from '#base/vars'
import { isPageLeft } from '#frame/loader'
import { navigate } from '#frame/pages'
import { tell } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { somethingWrong } from '#server/errors'
import { typesOf } from '../declaration/draft'
import { type InvestmentType, sectionIds, voucherCode } from '../records'
import { storedDeclaration } from '../store'
import { getInvestmentConfiguration, getRentInvestmentTypes } from './proofs.server'
import { type Shape, shapeOf } from './shape'

declare global {
  interface SessionVars {
    /** The form that the proof page opens with; without one it shows the saved entries. */
    SelectedInvestmentType: Shape
  }
}

const { messages } = textMessages

const notEligible =
  'You are not eligible for Special Cash Voucher LTA scheme exemption because either \n You have availed exemption twice in the current LTA block i.e. Jan-18 to Dec-21.\n OR \n You have availed exemption in the current financial year.'

/** The section's entry that takes the bills, where there is one. */
const voucherBeside = (section: number) =>
  typesOf(storedDeclaration()).find(
    type => type.SectionId === section && type.Invest_Type_Code === voucherCode,
  )?.InvestmentDesc

/** Whether a document can be attached for the type; tells why not. */
export function takesProof({ FieldType, Formula, SectionId }: InvestmentType) {
  if (FieldType !== 'Z') return true
  if (Formula === '1') toastAlert(t(notEligible), 8000)
  else {
    const name = voucherBeside(SectionId)
    const notRequired = t('Attaching any document here, is not required.')
    if (name) toastAlert(`${notRequired} ${t('Enter the bill under “{name}”.', { name })}`, 8000)
    else toastAlert(notRequired, 3000)
  }
  return false
}

export function showNewTaxRegimeProofDialog() {
  const message = storedDeclaration().proofSubmissionMessage || messages.newTaxRegimeAddProofMsg
  tell(message)
}

/** Under the new tax regime only the previous employer's income is proved. */
export const isProvable = (sectionId: number | undefined) =>
  !storedDeclaration().isNewTaxRegime || sectionId === sectionIds.previousEmployer

/** The same, and a refusal is told. */
export function regimeAllows(sectionId: number | undefined) {
  const isAllowed = isProvable(sectionId)
  if (!isAllowed) showNewTaxRegimeProofDialog()
  return isAllowed
}

/** Asks what the type's form holds; nothing where the service doesn't say, which the user is told. */
export async function loadShape(type: InvestmentType) {
  const configuration = await getInvestmentConfiguration(type.sentId)
  const fieldsAndQuestions = configuration && (await getRentInvestmentTypes())
  if (fieldsAndQuestions) return shapeOf(type, configuration, fieldsAndQuestions)
  tell(somethingWrong)
}

export async function showAddProof(type: InvestmentType) {
  if (!takesProof(type) || !regimeAllows(type.SectionId)) return
  sessionVars.SelectedInvestmentType = await loadShape(type)
  if (sessionVars.SelectedInvestmentType && !isPageLeft()) navigate('addProof')
}

export function showProofs() {
  sessionVars.SelectedInvestmentType = undefined
  navigate('addProof')
}
