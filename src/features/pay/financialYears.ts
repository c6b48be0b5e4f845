import { type AnyView, t } from '#frame/view'
import { select } from '#ui/choices'
import { Fetched } from '#ui/states'
import type { Year } from './financialYears.server'

/** The financial years that a server offers, of which one is chosen: at first the one that is `preferred`, or the first. */
export class FinancialYears extends Fetched<Year[]> {
  #chosen?: string
  readonly #host: AnyView
  readonly #isPreferred?: (year: Year) => boolean

  constructor(host: AnyView, fetch: () => Promise<Year[]>, isPreferred?: (year: Year) => boolean) {
    super(host, fetch)
    this.#host = host
    this.#isPreferred = isPreferred
  }

  get chosen(): Year | undefined {
    const years = this.value ?? []
    return (
      years.find(({ value }) => value === this.#chosen) ??
      years.find(year => this.#isPreferred?.(year)) ??
      years[0]
    )
  }

  /** Empty until the years have come. */
  get year() {
    return this.chosen?.value ?? ''
  }

  select() {
    return select({
      id: 'financialYear',
      label: t('Financial Year'),
      value: this.year,
      choices: this.value ?? [],
      onChange: year => {
        this.#chosen = year
        this.#host.requestUpdate()
      },
    })
  }
}
