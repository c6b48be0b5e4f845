import { tell } from '#frame/popups'
import { stays } from '#frame/unsent'
import { type AnyView, html, nothing, type TemplateResult, t } from '#frame/view'
import { select } from '#ui/choices'
import { Following } from '#ui/following'
import { amount, zero } from '#ui/money'
import { section } from '#ui/section'
import { emptyState, failedState, loadingRows, soon } from '#ui/states'
import { Disclaimers } from '../../bank/disclaimers'
import { noVehicle } from '../../bank/vehicle.server'
import { decimals } from '../../core/money'
import type { AddressedClaim } from '../selection'
import { readStep } from '../steps'
import { Amounts } from './amounts'
import { aboutMonth, type Entitlement, getEligibility } from './eligibility.server'
import {
  calculateTotal,
  claimedOf,
  claimRows,
  hasMobile,
  linesOf,
  type MonthlyEntered,
  type MonthlyLine,
  nothingEntered,
} from './lines'
import { conveyanceId, isByLitres, isWhollyOnLeave, lacksFuelRate, type MonthFigures } from './month'
import { getMonthFigures } from './month.server'
import { askAboutPapers, mayChangeMonth, tellNoFuelRate } from './notices'
import { type BillMonth, claimSubMaster, getBindClaimCheckApiConfig, getClaimMonths } from './setUp.server'

/** A month whose figures have come. */
export interface OpenMonth {
  month: BillMonth
  figures: MonthFigures
}

const nameOf = ({ Date: date, Month: name }: BillMonth) => name || date

const waitHere = (event: KeyboardEvent) => {
  if (event.key === 'Tab' && !event.shiftKey) event.preventDefault()
}

/** Tab waits here for the fields of the month: past them it would lead out of the form, where a blank presses "Back". */
const fieldsToCome = () => html`<div tabindex="0" @keydown=${waitHere}>${loadingRows(4)}</div>`

/** What differs between the two monthly forms. */
interface Variant {
  eligibilityKey: (isOld: boolean) => string
  /** What else the eligibility depends on: it is asked anew whenever this changes. */
  inputs: (open: OpenMonth) => object
  /** Goes along with the lookup, and starts none. */
  alongside?: (lines: MonthlyLine[]) => object
  /** The form's own entries, which end with the month. */
  parts: () => { isChanged: boolean; reset(): void }[]
  isAtHigherScale?: () => boolean
  countsWholeLitres?: boolean
  /** When a missing fuel rate is told: as the month comes, or as conveyance is ticked. */
  tellsFuelRate: 'withMonth' | 'withTick'
  /** The master's flags may bar the employee. */
  mayBar?: boolean
}

/** The claim of one month, from the choice of the month to the rows that are sent. */
export class MonthlyClaim {
  readonly disclaimers: Disclaimers
  readonly subTypes
  readonly #host: AnyView
  readonly #variant: Variant
  readonly #configuration
  readonly #months
  readonly #figures
  readonly #eligibility
  readonly #amounts: Amounts
  #month?: BillMonth
  /** They stay on show while the eligibility is worked out anew. */
  #rows?: Entitlement[]

  constructor(host: AnyView, selection: AddressedClaim, variant: Variant) {
    this.#host = host
    this.#variant = variant
    this.#configuration = new Following(host, () => selection.typeToFile, getBindClaimCheckApiConfig)
    this.#months = new Following(host, () => selection.typeToFile, getClaimMonths)
    this.subTypes = new Following(
      host,
      () => this.#configuration.value,
      (type, signal) => readStep('ClaimSubMaster', signal, () => claimSubMaster(type)),
    )
    this.#figures = new Following(
      host,
      () =>
        this.#configuration.value && this.#month && { ...this.#configuration.value, date: this.#month.Date },
      async (question, signal) => this.#admit(await getMonthFigures(question, signal), signal),
      { isOnce: true },
    )
    this.#eligibility = new Following(
      host,
      () => this.#question,
      (question, signal) => this.#lookUp(question, signal),
    )
    this.#amounts = new Amounts(
      host,
      () => this.#lines,
      ({ fuel }) => fuel && !fuel.hasRate && variant.tellsFuelRate === 'withTick' && tellNoFuelRate(),
    )
    this.disclaimers = new Disclaimers(host, () => this.subTypes.value?.disclaimers)
    stays(host, 'month', {
      get: () => this.#month,
      set: month => {
        this.#month = month
      },
    })
  }

  get open(): OpenMonth | undefined {
    const figures = this.#figures.value
    return this.#month && figures && { month: this.#month, figures }
  }

  /** The month is chosen, and its figures are on their way. */
  get isOpening() {
    return !!this.#month && this.#figures.isLoading
  }

  get #question(): object | undefined {
    return this.open && this.#questionOf(this.open)
  }

  #questionOf(open: OpenMonth) {
    const { claimTypeId } = this.#configuration.value!
    return { ...aboutMonth(claimTypeId, open.month, open.figures), ...this.#variant.inputs(open) }
  }

  get #lines(): MonthlyLine[] {
    const { open } = this
    return open && this.#rows ? this.#linesOf(open, this.#rows, this.#amounts.form.values) : []
  }

  #linesOf(open: OpenMonth, rows: Entitlement[], entered: MonthlyEntered) {
    return linesOf(rows, entered, {
      fuelRate: isByLitres(open.figures) ? (open.figures.fuelRate ?? zero) : undefined,
      isWhollyOnLeave: isWhollyOnLeave(open.month, open.figures),
      isAtHigherScale: !!this.#variant.isAtHigherScale?.(),
      countsWholeLitres: !!this.#variant.countsWholeLitres,
    })
  }

  get total() {
    return calculateTotal(this.#lines)
  }

  /** All but the disclaimers. */
  get isReady() {
    const lacksRate = claimedOf(this.#lines).some(({ fuel }) => fuel && !fuel.hasRate)
    return !!this.#eligibility.value && !lacksRate
  }

  check() {
    return this.#amounts.form.check()
  }

  /** The claim as it stands on the screen. */
  get request() {
    const lines = this.#lines
    const fuel = claimedOf(lines).find(line => line.fuel)?.fuel
    return {
      ...this.#question,
      XMLVariable1: claimRows(lines, this.#month!.Date),
      TotalAppliedAmount: this.total.toFixed(decimals()),
      Litre: fuel?.litres,
      RatePerLitre: fuel?.rate,
      ObjDisclaimerList: this.subTypes.value?.disclaimers.map((_, id) => ({
        id,
        isCheck: this.disclaimers.isTicked(id),
      })),
    }
  }

  get #parts() {
    return [this.#amounts.form, ...this.#variant.parts()]
  }

  get isChanged() {
    return this.#parts.some(({ isChanged }) => isChanged)
  }

  #start(month?: BillMonth) {
    this.#month = month
    this.#rows = undefined
    this.disclaimers.clear()
    for (const part of this.#parts) part.reset()
  }

  #choose = async (date: string) => {
    const bar = date && this.#variant.mayBar && this.subTypes.value?.bar
    if (bar) await tell(bar)
    else if (!this.isChanged || (await mayChangeMonth()))
      this.#start(this.#months.value?.find(month => month.Date === date))
    this.#host.requestUpdate()
  }

  /** Tells what stands against the month, and gives the figures with which the claim goes on. */
  async #admit(given: MonthFigures, signal: AbortSignal): Promise<MonthFigures | undefined> {
    signal.throwIfAborted()
    const outcome = given.havePapersRunOut && (await this.#askAboutPapers(given, signal))
    if (outcome === 'anotherMonth') this.#months.load()
    if (outcome && outcome !== 'withoutVehicle') return void this.#start()
    if (given.suspension) await tell(given.suspension)
    signal.throwIfAborted()
    if (outcome || given.suspension) this.subTypes.load()
    const figures = outcome ? { ...given, vehicle: noVehicle } : given
    if (this.#variant.tellsFuelRate === 'withMonth' && lacksFuelRate(figures)) await tellNoFuelRate()
    return figures
  }

  async #askAboutPapers(given: MonthFigures, signal: AbortSignal) {
    const both = [given, { ...given, vehicle: noVehicle }].map(figures => this.#conveyanceOf(figures))
    const [full, reduced] = (await soon(Promise.all(both))) ?? []
    signal.throwIfAborted()
    return askAboutPapers(nameOf(this.#month!), full, reduced)
  }

  /** The most that conveyance pays. */
  async #conveyanceOf(figures: MonthFigures) {
    const open = { month: this.#month!, figures }
    const lines = this.#linesOf(open, await this.#entitlements(this.#questionOf(open)), nothingEntered)
    return amount(lines.find(({ id }) => id === conveyanceId)?.amount)
  }

  #entitlements(question: object) {
    const key = this.#variant.eligibilityKey(this.#configuration.value!.isOld)
    return getEligibility(key, { ...question, ...this.#variant.alongside?.(this.#lines) })
  }

  async #lookUp(question: object, signal: AbortSignal): Promise<Entitlement[]> {
    const rows = await readStep('getEligibility', signal, () => this.#entitlements(question))
    signal.throwIfAborted()
    this.#rows = rows
    return rows
  }

  /** The sub-types with their amounts. */
  amounts() {
    const { error, load } = this.#eligibility
    const lines = this.#lines
    const content = () => {
      if (error) return failedState(error, load)
      if (!this.#rows) return fieldsToCome()
      return lines.length
        ? this.#amounts.show(lines)
        : emptyState({ title: t('Nothing can be claimed for this month') })
    }
    const losesMobile = this.#variant.isAtHigherScale?.() && hasMobile(this.#rows ?? [])
    return section(
      { title: t('Claim Details') },
      html`${content()}
      ${losesMobile ? html`<p class="small mt-2 mb-0">${t('The mobile expense cannot be claimed at a higher scale.')}</p>` : nothing}`,
    )
  }

  /** The chosen month stays in the list, also where a claim that may have arrived has taken it out. */
  #listed(months: BillMonth[]) {
    const chosen = this.#month
    return !chosen || months.some(({ Date: date }) => date === chosen.Date) ? months : [...months, chosen]
  }

  /** The choice of the month, and under it the form's own content once the month's figures have come. */
  show(content: (open: OpenMonth) => TemplateResult) {
    const choice = (months: BillMonth[]) => html`
      ${select({
        id: 'billMonth',
        label: t('Claim for the month of'),
        value: this.#month?.Date,
        empty: t('Select Month'),
        choices: this.#listed(months).map(month => ({ value: month.Date, label: nameOf(month) })),
        onChange: this.#choose,
      })}
      <small>${t('A month can be claimed once, with all its expenses. Those that have been claimed are not listed.')}</small>
      ${this.#month ? this.#figures.show(figures => content({ month: this.#month!, figures }), { loading: fieldsToCome }) : nothing}`
    const empty = { title: t('No month is open for a claim') }
    return this.#configuration.show(() => this.subTypes.show(() => this.#months.show(choice, { empty })))
  }
}
