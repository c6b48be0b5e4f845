import type { AnyView } from '#frame/view'
import { isAborted } from '#server/errors'
import type { Choice } from '#ui/choices'
import { getChildData } from '../core/children.server'
import type { ClaimInHand } from '../core/claimInHand'
import type { ClaimLists } from '../core/fieldControls'
import { type ClaimField, isShown } from '../core/fields'
import { claimMasters } from '../core/masters'
import { GetTravelClass, getLists } from '../core/masters.server'
import { askOnce } from '../core/remembered'
import { type Voucher, voucherValue } from '../core/vouchers'
import { schoolingLists } from './childEducation'
import { combinationOf } from './dailyLimit'
import type { DraftVariant, FormVariant } from './variants'

/** The fields of a voucher's sub-type. */
export function fieldsOf(claim: ClaimInHand, variant: FormVariant, { ClaimSubTypeID = '' }: Voucher) {
  const question = { ClaimTypeID: claim.typeId, ClaimSubTypeID }
  return askOnce(claim, ['fields', question], () => variant.getFields(question, claim.year))
}

/** The choices of one voucher's lists, each shown as it comes. */
export class FieldChoices {
  choices: ClaimLists = {}
  /** The fields whose lists did not come. */
  #missing: string[] = []
  #failure?: unknown
  readonly #host: AnyView
  readonly #claim: ClaimInHand
  readonly #variant: DraftVariant
  readonly #fields: ClaimField[]
  readonly #voucher: () => Voucher

  /** `voucher` gives the values as they are now, with the sub-type. */
  constructor(
    host: AnyView,
    of: { claim: ClaimInHand; variant: DraftVariant; fields: ClaimField[]; voucher: () => Voucher },
  ) {
    this.#host = host
    this.#claim = of.claim
    this.#variant = of.variant
    this.#fields = of.fields
    this.#voucher = of.voucher
  }

  get #question() {
    return { ClaimTypeID: this.#claim.typeId, ClaimSubTypeID: this.#voucher().ClaimSubTypeID ?? '' }
  }

  travelRules = () => combinationOf(this.#claim, this.#question, this.#variant.travelRules)

  /** A list is missing that `load` may bring. */
  get error() {
    return this.#missing.length ? this.#failure : undefined
  }

  /** What is missing is told in the place of its first field, so that no other one moves. */
  get firstMissing() {
    return this.#fields.find(({ key }) => this.#missing.includes(key))?.key
  }

  set(lists: ClaimLists) {
    this.choices = { ...this.choices, ...lists }
    this.#host.requestUpdate()
  }

  /** Fetches the lists that are still missing. */
  load = async () => {
    const { masters, alwaysListed = [] } = this.#variant
    const keys = [...this.#fields.map(({ key }) => key), ...alwaysListed].filter(key => !this.choices[key])
    this.#missing = []
    this.#host.requestUpdate()
    const question = this.#question
    let lists: ReturnType<typeof getLists> | undefined
    // The claim's other vouchers and their cards have the same ones.
    const listOf = (key: string) =>
      askOnce(this.#claim, ['list', question, key], () => {
        lists ??= getLists(keys, { ...question, travelRules: this.travelRules }, masters)
        return lists[key]!
      })
    await Promise.all([
      ...keys
        .filter(key => claimMasters[key])
        .map(key =>
          this.#take(
            [key],
            listOf(key).then(choices => ({ [key]: choices })),
          ),
        ),
      this.loadClasses(),
      this.#loadSchooling(),
    ])
  }

  /** The classes of the travel mode that is chosen now. */
  async loadClasses() {
    if (!isShown(this.#fields, 'TravelClass') || this.#variant.skipsTravelClass) return
    const chosenMode = () => voucherValue(this.#voucher(), 'TravelMode')
    const mode = chosenMode()
    this.set({ TravelClass: undefined })
    if (!mode) return
    const unlessLate = (TravelClass: Choice[]) => (mode === chosenMode() ? { TravelClass } : {})
    const classes = askOnce(this.#claim, ['classes', mode], () => GetTravelClass(mode))
    await this.#take(['TravelClass'], classes.then(unlessLate))
  }

  async #loadSchooling() {
    const { FamilyID, RelationType: FamilyRelationID = '' } = this.#voucher()
    if (!FamilyID || this.choices.School) return
    const question = { ...this.#question, Year: this.#claim.year, FamilyRelationID, FamilyID }
    await this.#take(Object.keys(schoolingLists()), getChildData(question).then(schoolingLists))
  }

  async #take(keys: string[], lists: Promise<ClaimLists>) {
    this.#missing = this.#missing.filter(key => !keys.includes(key))
    try {
      this.set(await lists)
    } catch (error) {
      if (!isAborted(error)) {
        this.#missing.push(...keys)
        this.#failure = error
      }
      this.#host.requestUpdate()
    }
  }
}
