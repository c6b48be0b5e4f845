import { financialYear } from '#base/days'
import { showPopup } from '#frame/popups'
import { toastrMessage } from '#frame/toast'
import { type AnyView, html, nothing, type TemplateResult, t } from '#frame/view'
import { elementDataSet } from '#server/dataSet'
import { radios } from '#ui/choices'
import { dayText } from '#ui/dayName'
import { facts } from '#ui/facts'
import { field } from '#ui/field'
import { Form, submitting } from '#ui/form'
import { money } from '#ui/money'
import { numeric } from '#ui/numeric'
import { section } from '#ui/section'
import { checkReadable } from '#ui/sending'
import { Fetched } from '#ui/states'
import { getTaxSimulator, type Regime, type Simulation, submitTaxRegime } from './simulator.server'

interface Choice {
  /** The present one until the user chooses. */
  regime?: Regime
  isAccepted: boolean
}

interface Parts {
  /** The employee's details, as labels and values. */
  details: [label: string, value: string][]
  onCalculate: () => unknown
  /** Stands between the figures and the choice of a regime. */
  between: unknown
}

/** The figures and the choice of a regime, for both simulator pages. */
export class Simulator {
  readonly simulation: Fetched<Simulation>
  readonly #host: AnyView
  /** By the field's place: two fields may have one control id. */
  readonly #typed: Form<Record<string, string>>
  readonly #choice: Form<Choice>

  /** Where the result has a page of its own, `keepAs` names what waits here meanwhile. */
  constructor(host: AnyView, keepAs?: () => string) {
    this.#host = host
    this.simulation = new Fetched(host, getTaxSimulator)
    this.#typed = new Form<Record<string, string>>(host, {})
    this.#choice = new Form<Choice>(
      host,
      { isAccepted: false },
      () => ({ regime: !this.#regime && 'Please choose a tax regime.' }),
      { keepAs },
    )
    let { year } = financialYear()
    const hostUpdate = () => {
      if (year === financialYear().year) return
      year = financialYear().year
      // What was entered was for the year that is over.
      this.#typed.reset()
      this.#choice.reset()
      this.simulation.loadAnew()
    }
    host.addController({ hostUpdate })
  }

  /** Figures that have been calculated with have done their work. */
  letGo() {
    this.#typed.letGo()
  }

  get #regime(): Regime | undefined {
    return this.#choice.values.regime ?? this.simulation.value?.presentRegime
  }

  get #fields() {
    return (this.simulation.value?.fields ?? []).map((one, at) => ({
      ...one,
      value: this.#typed.values[at] ?? one.value,
    }))
  }

  /** One of the employee's details, by the server's name for it. */
  attribute(name: string) {
    return this.simulation.value?.attributes.find(one => one.name === name)?.value ?? ''
  }

  /** The figures as the server takes them. Those that are only shown go empty, unless `withShown`. */
  dataSet({ withShown = false } = {}) {
    return elementDataSet(
      'TaxSimulator',
      this.#fields.map(({ controlId, value, isEditable }) => [
        controlId,
        isEditable || withShown ? value : '',
      ]),
    )
  }

  #showSelfDeclaration = async () => {
    const points = this.simulation.value?.selfDeclarationContent ?? []
    if (await showPopup('taxRegimeHistoryPopup', { mode: 'selfDeclaration', points }))
      this.#choice.set({ isAccepted: true })
  }

  #submit = async () => {
    const regime = this.#regime
    if (!this.#choice.check() || !regime) return
    await this.#choice.send(() => submitTaxRegime(regime))
    toastrMessage({ type: 'success', message: t('Your tax regime was submitted.') })
    this.#choice.reset({ regime })
    this.simulation.load()
  }

  /** The whole page; `last` stands at its end, whatever has come. */
  show(partsOf: (simulation: Simulation) => Parts, last: unknown = nothing): TemplateResult {
    const { simulation } = this
    return html`
      <main class="app-main stack">${simulation.show(value => this.#content(partsOf(value)))} ${last}</main>
      ${
        simulation.value && !simulation.error
          ? html`<section class="app-actions">
              <button class="btn btn-primary w-100" ?disabled=${!this.#choice.values.isAccepted} @click=${this.#submit}>
                ${t('Submit regime')}
              </button>
            </section>`
          : nothing
      }`
  }

  #content({ details, onCalculate, between }: Parts) {
    return html`
      ${
        details.length
          ? html`<section class="card" aria-label=${t('Employee')}>
              <div class="card-body">${facts(details, { missing: t('No Data'), isInPairs: true })}</div>
            </section>`
          : nothing
      }
      ${section(
        { title: t('Your figures for the year') },
        html`<form class="form" novalidate @submit=${submitting(() => checkReadable(this.#host) && onCalculate())}>
          ${this.#inputs()}
          <button class="btn btn-light"><i class="bi bi-calculator"></i>${t('Calculate tax')}</button>
        </form>`,
      )}
      ${between} ${this.#regimeChoice()}`
  }

  #inputs() {
    return this.#fields.map(({ controlId, label, value, isEditable }, at) =>
      field({
        label: label || controlId,
        isDisabled: !isEditable,
        inputMode: 'decimal',
        typing: isEditable ? numeric({ whole: 10 }) : undefined,
        ...this.#typed.bind(String(at), { shown: isEditable ? value : money(value) || value }),
      }),
    )
  }

  /** With its day, where the newest entry of the history is the one that holds. */
  get #presentInWords() {
    const { presentRegime, historyData = [] } = this.simulation.value ?? {}
    const day = historyData
      .map(({ submittedOn = '' }) => submittedOn)
      .sort()
      .at(-1)
    const isNewest = historyData.some(one => one.submittedOn === day && one.regime === presentRegime)
    return day && isNewest
      ? t('Your present regime, submitted on {day}', { day: dayText(day) })
      : t('Your present regime')
  }

  #regimeChoice() {
    const present = this.simulation.value?.presentRegime
    const choice = (value: Regime, label: string) => ({
      value,
      label,
      detail: value === present ? this.#presentInWords : undefined,
    })
    const { isAccepted } = this.#choice.values
    return html`<section class="card">
      <div class="card-body form">
        ${radios({
          label: t('Your tax regime'),
          choices: [choice('Old', t('Old regime')), choice('New', t('New regime'))],
          ...this.#choice.bind('regime', { shown: this.#regime }),
        })}
        <button class="box item w-100 border-0 text-start" @click=${this.#showSelfDeclaration}>
          <span>
            <b>${t('Self-declaration')}</b>
            <small>${isAccepted ? t('Accepted by {name}', { name: this.attribute('Employee Name') }) : t('Read and accept it to submit')}</small>
          </span>
          ${isAccepted ? html`<i class="bi bi-check-circle-fill text-success-emphasis"></i>` : html`<i class="bi bi-chevron-right"></i>`}
        </button>
      </div>
    </section>`
  }
}
