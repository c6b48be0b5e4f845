import { amount, sum } from '#ui/money'
import {
  type InvestmentDeclaration,
  type InvestmentSection,
  type InvestmentType,
  type Landlord,
  type Lender,
  sectionIds,
} from '../records'
import { isComputed, withFormulas } from './formula'

/** What the user has changed and not sent yet; amounts, options and lenders by the id of their type. */
export interface DeclarationDraft {
  amounts?: Record<string, string>
  options?: Record<string, string>
  lenders?: Record<string, Lender[]>
  landlordDetails?: Landlord
}

export const hasChanges = (draft: DeclarationDraft) => Object.keys(draft).length > 0

/** A section with formulas comes to its last one's result. */
function totalOf(types: InvestmentType[]) {
  const result = types.findLast(isComputed)
  return sum((result ? [result] : types).map(type => type.DeclaredAmount))
}

function appliedTo(
  section: InvestmentSection,
  { amounts = {}, options = {} }: DeclarationDraft,
): InvestmentSection {
  const types = section.investmentTypes
  const values = withFormulas(
    types,
    types.map(type => amounts[type.InvestmentTypeId] ?? type.DeclaredAmount),
  )
  const investmentTypes = types.map((type, index) => ({
    ...type,
    DeclaredAmount: values[index]!,
    OptionNo: options[type.InvestmentTypeId] ?? type.OptionNo,
  }))
  const isChanged = types.some(type => type.InvestmentTypeId in amounts)
  const totalDeclaredValue = isChanged ? totalOf(investmentTypes) : section.totalDeclaredValue
  return { ...section, investmentTypes, totalDeclaredValue }
}

/** The declaration as it will be once the draft is sent. */
export function applied(stored: InvestmentDeclaration, draft: DeclarationDraft): InvestmentDeclaration {
  const { lenders = {}, landlordDetails = stored.form12B } = draft
  const untouched = stored.Lenders.filter(lender => !(lender.InvestmentTypeId in lenders))
  return {
    ...stored,
    collectionData: stored.collectionData.map(section => appliedTo(section, draft)),
    Lenders: [...untouched, ...Object.values(lenders).flat()],
    form12B: landlordDetails,
  }
}

export const typesOf = ({ collectionData }: InvestmentDeclaration) =>
  collectionData.flatMap(section => section.investmentTypes)

export const lendersOf = ({ Lenders }: InvestmentDeclaration, typeId: string) =>
  Lenders.filter(lender => lender.InvestmentTypeId === typeId)

/** The chosen option sets the maximum; not for rent, whose options are kinds of cities. */
export function maximumOf({ SectionId, OptionsList, OptionNo, MaxLimit }: InvestmentType) {
  const chosen = OptionsList.find(option => option.OptionNo === OptionNo)
  return (SectionId !== sectionIds.rent && amount(chosen?.OptionValue)) || MaxLimit
}

/** Whom the user names for a section. Its last row decides. */
export function payeeOf({ investmentTypes }: InvestmentSection) {
  const last = investmentTypes.at(-1)
  const form = last?.LimitPanCompulsory ? last.LenderForm : undefined
  if (form === '0') return 'landlord'
  if (form === '1' || last?.SectionId === sectionIds.houseProperty) return 'housingLenders'
}
