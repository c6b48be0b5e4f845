import { t } from '#base/translate'
import { amount, money, sum, zero } from '#ui/money'
import {
  figureNames,
  housingLoan,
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

/** The amounts of the housing loan's section that follow its lenders: those that nobody has declared otherwise, and emptied ones. */
function broughtByLenders(
  { investmentTypes, totalDeclaredValue }: InvestmentSection,
  before: Lender[],
  { lenders = {}, amounts = {} }: DeclarationDraft,
): Record<string, string> {
  if (!investmentTypes.some(type => type.InvestmentTypeId === housingLoan)) return {}
  const loans = lenders[housingLoan]
  const brought = investmentTypes.flatMap((type, index) => {
    const name = figureNames[index]
    const typed = amounts[type.InvestmentTypeId]
    if (!name || isComputed(type) || typed) return []
    const isKnown = type.isAmountTold || totalDeclaredValue.eq(0)
    if (typed === undefined && !(loans && isKnown)) return []
    const declared = amount(typed ?? type.DeclaredAmount) ?? zero
    const total = sum((loans ?? before).map(loan => loan[name]))
    const follows = declared.eq(0) || declared.eq(sum(before.map(loan => loan[name])))
    return follows && !total.eq(declared) ? [[type.InvestmentTypeId, total.eq(0) ? '' : total.toFixed()]] : []
  })
  return Object.fromEntries(brought)
}

function appliedTo(section: InvestmentSection, before: Lender[], draft: DeclarationDraft): InvestmentSection {
  const { options = {} } = draft
  const amounts = { ...draft.amounts, ...broughtByLenders(section, before, draft) }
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
  const loans = lendersOf(stored, housingLoan)
  return {
    ...stored,
    collectionData: stored.collectionData.map(section => appliedTo(section, loans, draft)),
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

/** Under an amount of which not all lowers the tax. */
export function maximumNote(type: InvestmentType) {
  // A form that waited on the phone has it as a text.
  const maximum = amount(maximumOf(type))
  return maximum?.gt(0) && amount(type.DeclaredAmount)?.gt(maximum)
    ? t('At most {amount} of it counts.', { amount: money(maximum) })
    : ''
}

/** Under an amount whose landlord or lender isn't named yet, and interest that differs from the lenders' own. */
export function payeeNote(type: InvestmentType, declaration: InvestmentDeclaration) {
  const { InvestmentTypeId: id, LimitPanCompulsory, LenderForm } = type
  const declared = amount(type.DeclaredAmount) ?? zero
  const isHousingLoan = id === housingLoan
  const lenders = lendersOf(declaration, id)
  const interest = sum(isHousingLoan ? lenders.map(lender => lender.F) : [])
  if (interest.gt(0) && !interest.eq(declared))
    return t('Interest given with your lenders: {amount}', { amount: money(interest) })
  if (!declared.gt(0)) return ''
  if (LimitPanCompulsory && LenderForm === '0')
    return declaration.form12B?.LandlordName ? '' : t("Form 12BB asks for your landlord's details.")
  return !lenders.length && (isHousingLoan || LimitPanCompulsory)
    ? t("Form 12BB asks for your lender's details.")
    : ''
}

/** Whom the user names for a section. Its last row decides. */
export function payeeOf({ investmentTypes }: InvestmentSection) {
  const last = investmentTypes.at(-1)
  const form = last?.LimitPanCompulsory ? last.LenderForm : undefined
  if (form === '0') return 'landlord'
  if (form === '1' || last?.SectionId === sectionIds.houseProperty) return 'housingLenders'
}

/** More is declared in the section than its limit lets count: of a house property it is the loss that counts. */
export function isBeyondLimit({
  SectionId,
  SectionTentativeLimit: limit,
  investmentTypes,
  totalDeclaredValue,
}: InvestmentSection) {
  if (!limit?.gt(0)) return false
  if (SectionId === sectionIds.houseProperty) return totalDeclaredValue.neg().gt(limit)
  const counting = investmentTypes.map(type => {
    const declared = amount(type.DeclaredAmount) ?? zero
    const maximum = maximumOf(type)
    return maximum?.gt(0) && declared.gt(maximum) ? maximum : declared
  })
  return sum(counting).gt(limit)
}
