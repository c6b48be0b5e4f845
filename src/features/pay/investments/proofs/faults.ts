/*
 * Checks the values and documents of a proof entry against the shape of its type and returns
 * messages by field name. A falsy value under a name means that the field is in order, which is
 * why the conditions can stand in the result as they are. The parts are merged by spreading, so a
 * later key replaces an earlier one of the same name.
 */
import { isDay } from '#base/days'
import { t } from '#base/translate'
import type { Fault } from '#ui/form'
import { houseFields, positive } from './houseProperty'
import { isEligible, type Shape } from './shape'
import type { ProofDocuments, ProofValues } from './values'
import { voucherFaults } from './voucher'

type Faults = Record<string, Fault>

/** Those of the voucher and of the rented address. */
function blockFaults(shape: Shape, values: ProofValues, documents: ProofDocuments): Faults {
  // The voucher has rules of its own, and only rent needs a landlord and an address proof.
  if (shape.kind === 'voucher') return voucherFaults(values, shape.needsPaymentDate)
  if (shape.kind !== 'rent') return {}
  return {
    LandlordName: !values.LandlordName.trim() && 'Landlord name is mandatory',
    LandlordAddress: !values.LandlordAddress.trim() && 'Landlord address is mandatory',
    addressProof: !documents.address && 'Address proof attachment is mandatory',
  }
}

function shareFault(typed: string) {
  const share = Number.parseFloat(typed)
  // Zero and text that isn't a number are both falsy here, so "0" and "abc" get the message for an
  // empty share. After that "120" fails the upper limit, "-5" the lower one, and "100" passes.
  if (!share) return 'Share % value cannot be empty!'
  if (share > 100) return 'Share % value can not be greater 100!'
  return share < 0 && 'Share % value can not be a negative value.'
}

function amountFaults(shape: Shape, values: ProofValues): Faults {
  const isMissing = (typed: string) => positive(typed).eq(0)
  if (shape.kind === 'voucher' || shape.kind === 'previousEmployer') return {}
  // One figure above 0 among the four is enough; the message appears only when all of them count
  // as 0.
  if (shape.kind === 'houseProperty')
    return {
      AnnualRent:
        houseFields.every(name => isMissing(values[name])) && 'Please enter the rent or the interest.',
    }
  // The amount field is disabled until the conditions are met, so the answers are reported alone,
  // without a complaint about the amount.
  if (!isEligible(shape, values.answers))
    return { answers: 'This deduction needs a YES to each condition, and all other questions answered.' }
  // The user can't type such an amount: the missing option is what has to be told.
  if (shape.isAmountReadOnly && shape.options.length && !values.OptionNo) return {}
  return { DeclaredAmount: isMissing(values.DeclaredAmount) && 'Please enter an amount.' }
}

/** What is wrong with an entry. */
export function proofFaults(shape: Shape, values: ProofValues, documents: ProofDocuments): Faults {
  const [first] = shape.previousEmployerFields
  // The ID is looked up in the list, so a stored disease that is no longer offered counts as not
  // chosen.
  const isDiseaseChosen = shape.diseases.some(disease => disease.ID === values.DiseaseID)
  return {
    ...blockFaults(shape, values, documents),
    previousEmployer:
      first &&
      !Number(values.previousEmployer[0]) &&
      t('Please fill {question} as it cannot be blank or zero.', { question: first.Question }),
    SharePercentage: shape.hasShare && shareFault(values.SharePercentage),
    ...amountFaults(shape, values),
    OptionNo: shape.options.length && !values.OptionNo && 'Please select an option.',
    DiseaseID: shape.diseases.length && !isDiseaseChosen && 'Please select the disease.',
    PossesionDate:
      shape.hasPossessionDate && !isDay(values.PossesionDate) && 'Please enter the possession date.',
    LoanSanctionDate:
      shape.hasLoanSanctionDate && !isDay(values.LoanSanctionDate) && 'Please enter the loan sanction date.',
    proof: !documents.proof && !values.IsFlagged && 'Please attach the proof, or flag the entry.',
  }
}
