import { isDay } from '#base/days'
import { type InvestmentType, sectionIds, voucherCode } from '../records'
import type { ProofConfiguration, ProofQuestion } from './proofs.server'

/** What the proof form of an investment type holds. */
export function shapeOf(
  type: InvestmentType,
  configuration: ProofConfiguration,
  fieldsAndQuestions: ProofQuestion[],
) {
  const { Configuration: switches, OptionsList, DiseaseList, RentLandLordDetails } = configuration
  const code = switches.Invest_Type_Code || type.Invest_Type_Code
  const isOneOf = (...codes: string[]) => codes.includes(code.toLowerCase())
  const section = switches.SectionId || type.SectionId
  const rows = (...kinds: string[]) =>
    fieldsAndQuestions.filter(
      row => row.InvestmentTypeId === type.InvestmentTypeId && kinds.includes(row.QuestionType),
    )
  const kind = kindOf(section, code)
  return {
    type,
    code,
    section,
    kind,
    hasPolicyNumber: switches.PolicyNumber,
    hasPossessionDate: switches.PossesionDate,
    hasShare: switches.SharePercentage,
    hasLoanSanctionDate: isOneOf('80eeb', 'add80eea'),
    needsPaymentDate: switches.paymentdate,
    isAmountReadOnly: code === 'MedHandDep' || code === 'PerPhyDis',
    optionSetsAmount: isOneOf('medhanddep', 'perphydis', 'medspedeis'),
    options: OptionsList,
    diseases: isOneOf('medspedeis') ? DiseaseList : [],
    questions: rows('radio', 'date'),
    previousEmployerFields: kind === 'previousEmployer' ? rows('amount') : [],
    knownRent: kind === 'rent' ? RentLandLordDetails : undefined,
  }
}

export type Shape = ReturnType<typeof shapeOf>

function kindOf(section: number, code: string) {
  if (section === sectionIds.rent) return 'rent'
  if (section === sectionIds.previousEmployer) return 'previousEmployer'
  if (section === sectionIds.houseProperty) return 'houseProperty'
  return code === voucherCode ? 'voucher' : 'plain'
}

export const answerValues = { yes: '1', no: '0' }

/** The one question whose NO is as good as its YES: it names the city, and has no message for a NO. */
function cityQuestionOf(questions: ProofQuestion[]) {
  const choices = questions.filter(({ QuestionType }) => QuestionType === 'radio')
  const unwarned = choices.filter(({ PopUpMsg }) => !PopUpMsg)
  const isAboutCity = ({ Question }: ProofQuestion) => /metro|\bcit(y|ies)\b/i.test(Question)
  const only = choices.length > 1 && unwarned.length === 1 ? unwarned[0] : undefined
  return unwarned.find(isAboutCity) ?? only ?? choices.find(isAboutCity)
}

/** The questions that must be answered with YES before a proof of the type counts. */
export function conditionsOf({ InvestmentTypeId, Invest_Type_Code }: InvestmentType, all: ProofQuestion[]) {
  const questions = all.filter(row => row.InvestmentTypeId === InvestmentTypeId)
  const ofCity = Invest_Type_Code === 'ADD80EEA' ? cityQuestionOf(questions) : undefined
  return questions.flatMap(row => (row.QuestionType === 'radio' && row !== ofCity ? row.Question : []))
}

/** A type with questions takes an amount once all are answered with YES and dated. Any answer will do for the city. */
export function isEligible(
  { code, questions }: Pick<Shape, 'code' | 'questions'>,
  answers: Record<string, string>,
) {
  if (!questions.length) return true
  if (code !== 'ADD80EE' && code !== 'ADD80EEA') return false
  const ofCity = code === 'ADD80EEA' ? cityQuestionOf(questions) : undefined
  return questions.every(question => {
    const answer = answers[question.DQ_ID]
    if (question.QuestionType === 'date') return isDay(answer)
    return question === ofCity ? !!answer : answer === answerValues.yes
  })
}
