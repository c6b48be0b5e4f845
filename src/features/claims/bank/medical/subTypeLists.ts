import { isDay } from '#base/days'
import type { AnyView } from '#frame/view'
import { Following } from '#ui/following'
import { Fetched } from '#ui/states'
import type { ClaimInHand } from '../../core/claimInHand'
import { isShown } from '../../core/fields'
import type { TypeAndSubType } from '../../core/request'
import { fieldConfiguration } from '../fields.server'
import { getFamilyDetails, getMedicalExpenses, getNatureOfIllnessMaster } from './masters.server'
import { type Treatment, treatmentBounds, treatmentRules } from './treatment'

interface Asking {
  claim: ClaimInHand
  question: TypeAndSubType
  treatment: Treatment
}

/** All that the servers say of one medical sub-type, and what follows from it for the treatment as entered. */
export class SubTypeLists {
  readonly #asking: () => Asking
  readonly fields
  readonly master
  readonly expenses
  readonly patients
  /** The circles as they stand for the days of the treatment. */
  readonly datedCircles

  constructor(host: AnyView, asking: () => Asking) {
    this.#asking = asking
    this.fields = new Fetched(host, () => {
      const { claim, question } = asking()
      return fieldConfiguration(question, claim.year, claim.type?.subModuleCode)
    })
    this.master = new Fetched(host, () => getNatureOfIllnessMaster(asking().question))
    this.expenses = new Fetched(host, () => getMedicalExpenses(asking().question))
    this.patients = new Fetched(host, getFamilyDetails)
    this.datedCircles = new Following(
      host,
      () => {
        const { TreatmentFromDate: from, TreatmentToDate: to } = asking().treatment
        return !!this.rules.illness && isDay(from) && isDay(to) && { from, to }
      },
      async treated => (await getNatureOfIllnessMaster(asking().question, treated)).circles,
    )
  }

  get rules() {
    return treatmentRules(this.#asking().question.ClaimSubTypeID)
  }

  /** Only the sub-types with an illness of their own are bound by circles. */
  get #circles() {
    if (!this.rules.illness) return []
    return this.datedCircles.value?.length ? this.datedCircles.value : (this.master.value?.circles ?? [])
  }

  get bounds() {
    return treatmentBounds(this.#circles)
  }

  get circle() {
    return this.#circles.find(({ AwardStaffId }) => AwardStaffId === this.#asking().treatment.AwardStaffId)
  }

  get patient() {
    return this.patients.value?.find(({ familyId }) => familyId === this.#asking().treatment.FamilyID)
  }

  /** The choices whose lists came empty. */
  get unlisted() {
    const { illnesses, circles } = this.master.value ?? {}
    const lists: [keyof Treatment, unknown[] | undefined][] = [
      ['FamilyID', this.patients.value],
      ['NatureOfIllness', illnesses],
      ['AwardStaffId', circles],
    ]
    return lists.filter(([, list]) => list?.length === 0).map(([name]) => name)
  }

  get hasHospital() {
    return isShown(this.fields.value ?? [], 'NameOfHospital')
  }

  /** The chosen circle, or one of the expenses, has been claimed in full. */
  get isUsedUp() {
    const left = [this.circle?.MaxAmount, ...(this.expenses.value ?? []).map(({ maxAmountA }) => maxAmountA)]
    return left.some(amount => amount?.lte(0))
  }
}
