/*
 * Builds the input fields of a proof entry from the shape of its investment type. Every field
 * reads its value from the form and writes back to it, so nothing is kept here and a change shows
 * with the next render. The kind of the shape picks the amount fields: voucher, previous employer,
 * house property, or a single amount. Options, questions and answers meet in that single amount,
 * since an option can fill it and unmet conditions disable it.
 */
import { textMessages } from '#base/texts'
import { alert } from '#frame/popups'
import { html, nothing, t } from '#frame/view'
import { radios, select } from '#ui/choices'
import { facts } from '#ui/facts'
import { faultText, field } from '#ui/field'
import type { Form } from '#ui/form'
import { money } from '#ui/money'
import { numeric } from '#ui/numeric'
import { wholeAmountInput } from '../amountInput'
import { maximumNote } from '../declaration/draft'
import { houseProperty } from './houseProperty'
import type { ProofQuestion } from './proofs.server'
import { answerValues, isEligible, type Shape } from './shape'
import type { ProofValues } from './values'
import { voucherInputs } from './voucherInputs'

type ProofForm = Form<ProofValues>

const amountInput = { inputMode: 'decimal', typing: numeric({ whole: 10 }) } as const

function questionInput(form: ProofForm, { DQ_ID, QuestionType, Question: label, PopUpMsg }: ProofQuestion) {
  const id = `question_${DQ_ID}`
  const value = form.values.answers[DQ_ID]
  // The other answers are copied into the new object, so a reply to one question leaves the rest
  // in place.
  const answer = (given: string) => form.set({ answers: { ...form.values.answers, [DQ_ID]: given } })
  if (QuestionType === 'date') return field({ id, label, value, type: 'date', onInput: answer })
  const choices = [
    { value: answerValues.yes, label: t('YES') },
    { value: answerValues.no, label: t('NO') },
  ]
  const onChange = (given: string) => {
    answer(given)
    // The NO is already in the form when the message opens; the message explains the answer and
    // doesn't take it back.
    if (given === answerValues.no && PopUpMsg)
      alert({ title: t(textMessages.messageTitle.ohSnapTitle), message: PopUpMsg })
  }
  return radios({ id, label, value, choices, isInline: true, onChange })
}

function previousEmployerInputs(form: ProofForm, { previousEmployerFields: fields }: Shape) {
  // The form's list may be shorter than the fields, so each gap is filled with an empty text. With
  // three fields and a stored list of "500", this gives "500", "", "".
  const typed = fields.map((_, at) => form.values.previousEmployer[at] ?? '')
  // The form has one fault for the whole list, and it concerns the first figure. So the first
  // field alone carries the plain id, the error and the required mark, and the later ones get
  // their position added to the id.
  const { id, error } = form.mark('previousEmployer')
  return fields.map(({ Question: label }, at) =>
    field({
      id: at ? `${id}_${at}` : id,
      label,
      value: typed[at],
      isRequired: !at,
      error: at ? undefined : error,
      ...wholeAmountInput,
      // Array.with copies the list and throws a RangeError for a position past its end, so it has
      // to work on the filled-up list and not on the form's own.
      onInput: value => form.set({ previousEmployer: typed.with(at, value) }),
    }),
  )
}

function housePropertyInputs(form: ProofForm) {
  // Worked out again at each render from the typed texts. A rent of 100000 and a tax of 10000 give
  // a gross value of 90000, repairs of 27000 and an annual value of 63000; with interest of 50000
  // and 20000 the net is a loss of 7000.
  const { grossAnnualValue, repairs, annualValue, net } = houseProperty(form.values)
  return html`
    ${field({ label: t('Annual rent'), ...amountInput, ...form.bind('AnnualRent') })}
    ${field({ label: t('Municipal tax'), ...amountInput, ...form.bind('MunicipalTax') })}
    ${field({ label: t('Interest paid to the first lender'), ...amountInput, ...form.bind('FirstLenderInterest') })}
    ${field({ label: t('Interest paid to the second lender'), ...amountInput, ...form.bind('SecondLenderInterest') })}
    <div class="box d-grid gap-2 py-2">
      ${facts({ 'Gross annual value': money(grossAnnualValue), Repairs: money(repairs) })}
      ${facts({ 'Annual value': money(annualValue), 'Net income or loss': money(net) })}
    </div>`
}

function amountInputs(form: ProofForm, shape: Shape) {
  if (shape.kind === 'voucher') return voucherInputs(form)
  if (shape.kind === 'previousEmployer') return previousEmployerInputs(form, shape)
  if (shape.kind === 'houseProperty') return housePropertyInputs(form)
  // The amount and option of the form are laid over those of the type, so the note about the
  // maximum goes by what is being entered, not by what was declared.
  const { DeclaredAmount, OptionNo } = form.values
  return field({
    label: t('Amount'),
    note: maximumNote({ ...shape.type, DeclaredAmount, OptionNo }),
    isReadonly: shape.isAmountReadOnly,
    isDisabled: !isEligible(shape, form.values.answers),
    ...amountInput,
    ...form.bind('DeclaredAmount'),
  })
}

function optionInput(form: ProofForm, { kind, options, optionSetsAmount }: Shape) {
  const onInvestmentTypeOptionChanges = (number: string) => {
    const chosen = options.find(option => option.OptionNo === number)
    // The option's value overwrites the amount that was there. A number that matches no option
    // leaves the amount untouched.
    if (chosen && optionSetsAmount) form.set({ DeclaredAmount: chosen.OptionValue })
  }
  return select({
    label: kind === 'rent' ? t('Metro/Non Metro') : t('Select Any'),
    empty: t('Select'),
    choices: options.map(option => ({ value: option.OptionNo, label: option.OptionText })),
    ...form.bind('OptionNo', onInvestmentTypeOptionChanges),
  })
}

const diseaseInput = (form: ProofForm, { diseases }: Shape) =>
  select({
    label: t('Disease'),
    empty: t('Select'),
    choices: diseases.map(disease => ({ value: disease.ID, label: disease.DiseaseName })),
    ...form.bind('DiseaseID'),
  })

/** The fields that a type's configuration asks for. */
export const proofInputs = (form: ProofForm, shape: Shape) => html`
  ${shape.questions.map(question => questionInput(form, question))} ${faultText(form.error('answers'))}
  ${shape.diseases.length ? diseaseInput(form, shape) : nothing}
  ${shape.options.length ? optionInput(form, shape) : nothing}
  ${amountInputs(form, shape)}
  ${shape.hasPolicyNumber ? field({ label: t('Policy number'), ...form.bind('PolicyNumber') }) : nothing}
  ${shape.hasPossessionDate ? field({ label: t('Possession date'), type: 'date', ...form.bind('PossesionDate') }) : nothing}
  ${shape.hasShare ? field({ label: t('Share %'), inputMode: 'decimal', typing: numeric({ whole: 3, decimals: 15, min: -Infinity }), ...form.bind('SharePercentage') }) : nothing}
  ${shape.hasLoanSanctionDate ? field({ label: t('Loan sanction date'), type: 'date', ...form.bind('LoanSanctionDate') }) : nothing}`
