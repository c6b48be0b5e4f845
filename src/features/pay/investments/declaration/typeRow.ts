/*
 * Builds the card of one investment type: its amount to read, or the inputs to change it, with the
 * buttons for proofs and lenders. The values shown come from the type that is passed in, and input
 * goes to the open draft through `changeDraft`. Faults are looked for only where the draft has an
 * amount for the type, so a record that the user left alone never holds up the form. The page
 * focuses a faulty input by the id from `faultyIdOf`, which therefore has to be the id the input
 * is drawn with.
 */
import { dotted } from '#base/lines'
import { showPopup } from '#frame/popups'
import { view } from '#frame/slot'
import { html, nothing, t } from '#frame/view'
import { select } from '#ui/choices'
import { field } from '#ui/field'
import { amount, money } from '#ui/money'
import { wholeAmountInput } from '../amountInput'
import { getStatus, submittedProof } from '../proofs/batches'
import { showAddProof } from '../proofs/openProof'
import type { ProofQuestion } from '../proofs/proofs.server'
import { conditionsOf } from '../proofs/shape'
import { type InvestmentType, sectionIds } from '../records'
import { changeDraft, currentDeclaration, isClosed, openDraft } from '../store'
import { maximumNote, maximumOf, payeeNote } from './draft'
import { isComputed } from './formula'

/** What is wrong with an amount that the user has typed. What stands on record isn't judged. */
function amountFault({ InvestmentTypeId: id }: InvestmentType) {
  // An emptied amount is no fault, and neither is one that the draft doesn't have.
  const typed = openDraft().amounts?.[id]
  return (typed && wholeAmountInput.typing.fault?.(typed)) || undefined
}

/**
 * The page looks for this id as `#amount_72`. A selector can't begin an id with a bare digit, so
 * the prefix has to stay.
 */
const amountIdOf = ({ InvestmentTypeId }: InvestmentType) => `amount_${InvestmentTypeId}`

const optionIdOf = ({ InvestmentTypeId }: InvestmentType) => `option_${InvestmentTypeId}`

/** An amount that was typed lacks the choice that goes with it. */
const lacksOption = ({ InvestmentTypeId, OptionsList, OptionNo }: InvestmentType) =>
  !!OptionsList.length &&
  !OptionsList.some(option => option.OptionNo === OptionNo) &&
  !!amount(openDraft().amounts?.[InvestmentTypeId])?.gt(0)

/** Where what is typed for a type has to be put right. */
export const faultyIdOf = (type: InvestmentType) =>
  amountFault(type) ? amountIdOf(type) : lacksOption(type) ? optionIdOf(type) : undefined

/** The declaration takes the previous employer's income alone: what was deducted stands in its proof. */
const employerProof = (type: InvestmentType) =>
  type.SectionId === sectionIds.previousEmployer ? submittedProof(type) : undefined

/**
 * Shown until there is a submitted proof; from then on the row shows the proof's own amounts
 * instead.
 */
const taxNote = (type: InvestmentType) =>
  type.SectionId === sectionIds.previousEmployer &&
  !employerProof(type) &&
  t('The tax that was deducted goes under “Add proof”.')

/** Rent is known by the month. */
const rentNote = ({ SectionId }: InvestmentType) =>
  SectionId === sectionIds.rent && t('For the whole year, from April to March.')

/** Its proof asks for them, months after the amount has lowered the tax. */
function conditionNote(type: InvestmentType, questions: ProofQuestion[]) {
  // Without conditions the joined text is empty, and `inputs` drops the note.
  const conditions = conditionsOf(type, questions).join(' ')
  return conditions && t('Only if you can say YES to this: {questions}', { questions: conditions })
}

/**
 * Each change copies the draft's other options or amounts and replaces the entry of this id alone;
 * without the copy, input in one row would discard that of the others.
 */
function inputs(type: InvestmentType, isChecked: boolean, questions: ProofQuestion[]) {
  const { InvestmentTypeId: id, SectionId, DeclaredAmount, OptionNo, OptionsList } = type
  // The option becomes required as soon as an amount above 0 is typed, but its error waits for
  // `isChecked`; a fault in the amount shows at once. An input equal to the amount shown is not
  // stored: as a typed amount it would no longer follow the lenders in `applied`.
  return html`<div class="form px-3 pb-1">
    ${
      OptionsList.length
        ? select({
            id: optionIdOf(type),
            label: SectionId === sectionIds.rent ? t('Metro/Non Metro') : t('Select Any'),
            empty: t('Select'),
            value: OptionNo,
            isRequired: lacksOption(type),
            error: isChecked && lacksOption(type) ? t('Please select an option.') : undefined,
            choices: OptionsList.map(option => ({ value: option.OptionNo, label: option.OptionText })),
            onChange: chosen => changeDraft(({ options }) => ({ options: { ...options, [id]: chosen } })),
          })
        : nothing
    }
    ${field({
      id: amountIdOf(type),
      label: t('Amount'),
      value: DeclaredAmount,
      error: amountFault(type),
      note: [
        conditionNote(type, questions),
        maximumNote(type),
        payeeNote(type, currentDeclaration()),
        taxNote(type),
        rentNote(type),
      ]
        .filter(Boolean)
        .join(' '),
      ...wholeAmountInput,
      onInput: typed => {
        if (typed !== DeclaredAmount) changeDraft(({ amounts }) => ({ amounts: { ...amounts, [id]: typed } }))
      },
    })}
  </div>`
}

/**
 * "Add proof" goes when the window is closed, while the status can still be looked up.
 */
function actions(type: InvestmentType) {
  const action = (label: string, run: () => unknown) =>
    html`<button class="btn btn-link btn-sm px-0" @click=${run}>${label}</button>`
  // In the house property section the lenders are named for the section as a whole, by the page's
  // own button.
  const hasLenders = type.LenderForm === '1' && type.SectionId !== sectionIds.houseProperty
  // No figures go along here, as only the housing loan's lenders have them.
  const showLenderDetails = () => showPopup('addLenderPopupView', { investmentTypeId: type.InvestmentTypeId })
  return html`<div class="d-flex flex-wrap gap-4 px-3 pb-1">
    ${isClosed() ? nothing : action(t('Add proof'), () => showAddProof(type))}
    ${action(t('Status'), () => getStatus(type))}
    ${hasLenders ? action(t('Lenders'), showLenderDetails) : nothing}
  </div>`
}

/** One investment type of a section, to read or to declare. `isChecked`: what is missing is marked. */
export function typeRow(
  type: InvestmentType,
  isEditable: boolean,
  isChecked: boolean,
  questions: ProofQuestion[],
) {
  // A computed amount can't be typed, since its formula would overwrite it. A type without an id
  // has no key in the draft and is left out of what is sent, so it is only read.
  const takesAmount = isEditable && !isComputed(type) && !!type.InvestmentTypeId
  const maximum = maximumOf(type)
  const chosen = type.OptionsList.find(option => option.OptionNo === type.OptionNo)
  const proof = employerProof(type)
  // The chosen option is named here only while reading; in the form the select shows it.
  const details = [
    isComputed(type) && t('Computed'),
    !takesAmount && chosen?.OptionText,
    maximum?.gt(0) && `${t('Maximum')} ${money(maximum)}`,
  ]
  // The amount appears once: beside the name while reading, otherwise in its input. Computed types
  // have no buttons, as they take neither proofs nor lenders.
  return html`<div class="card" role="group" aria-label=${type.InvestmentDesc}>
    <div class="item">
      <span><b>${type.InvestmentDesc}</b><small>${dotted(...details)}</small></span>
      ${takesAmount ? nothing : html`<b class="text-nowrap">${money(type.DeclaredAmount) || '–'}</b>`}
    </div>
    ${takesAmount ? inputs(type, isChecked, questions) : nothing}
    ${proof ? html`<div class="px-3 pb-1">${view('employerAmounts', { entry: proof })}</div>` : nothing}
    ${isComputed(type) ? nothing : actions(type)}
  </div>`
}
