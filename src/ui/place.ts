import { type AnyView, type TemplateResult, t } from '#frame/view'
import { Following } from './following'
import { type Master, masterField } from './masterList'

export type Place = Record<'country' | 'state' | 'city', Master | undefined>

/** The requests for the three lists, sent quietly. A form without a city gives none for the cities. */
interface PlaceLists {
  countries: () => Promise<Master[]>
  states: (countryId: string) => Promise<Master[]>
  cities?: (countryId: string, stateId: string) => Promise<Master[]>
}

/** A place with its PIN code, under the name that it has in the form. */
type Located<PinCode extends string> = Place & Record<PinCode, string>

/** A `Form` that has a place among its values. */
interface PlaceForm<PinCode extends string> {
  readonly values: Readonly<Located<PinCode>>
  set(values: Partial<Located<PinCode>>): void
  bind(name: keyof Place | PinCode): {
    id: string
    error?: string
    isRequired?: boolean
    isGiven: boolean
  }
}

const below: Record<keyof Place, Partial<Place>> = {
  country: { state: undefined, city: undefined },
  state: { city: undefined },
  city: {},
}

/** A place down to one of its levels. */
const keyOf = (place: Place, name: keyof Place) => {
  const { country, state, city } = { ...place, ...below[name] }
  return [country, state, city].map(entry => entry?.value).join('/')
}

/**
 * A form's country, state and city, each searched by typing. A list belongs to the place above it, and another place
 * empties the fields below, until the one before is chosen again. It also empties the PIN code, unless that was typed.
 * `${this.place.field('state', t('State'))}`
 */
export class PlaceFields<PinCode extends string> {
  readonly #form: PlaceForm<PinCode>
  readonly #pinCode: PinCode
  readonly #lists
  /** What stood there when another place was chosen. */
  readonly #left = new Map<string, Located<PinCode>>()

  constructor(
    host: AnyView,
    form: PlaceForm<NoInfer<PinCode>>,
    pinCode: PinCode,
    { countries, states, cities }: PlaceLists,
  ) {
    this.#form = form
    this.#pinCode = pinCode
    const stateIds = () => {
      const { country, state } = form.values
      return !!country?.value && !!state?.value && ([country.value, state.value] as const)
    }
    this.#lists = {
      country: new Following(host, () => true, countries),
      state: new Following(host, () => form.values.country?.value, states),
      city: new Following(host, stateIds, async ids => (await cities?.(...ids)) ?? []),
    }
  }

  #choose(name: keyof Place, entry: Master | undefined) {
    const { country, state, city, [this.#pinCode]: pinCode } = this.#form.values
    const before = { country, state, city, [this.#pinCode]: pinCode } as Located<PinCode>
    if (entry && entry.value === before[name]?.value) return
    this.#left.set(keyOf(before, name), before)
    const isTyped = !!pinCode && !this.#form.bind(this.#pinCode).isGiven
    const isOld = before[name] && !isTyped
    const now = { ...before, [name]: entry, ...below[name], ...(isOld && { [this.#pinCode]: '' }) }
    const next = this.#left.get(keyOf(now, name)) ?? now
    this.#form.set(isTyped ? { ...next, [this.#pinCode]: pinCode } : next)
  }

  /** Says which field has to be filled before this one offers anything. */
  #missing(name: keyof Place) {
    const { country, state } = this.#form.values
    if (name !== 'country' && !country?.value) return t('Choose the country first')
    if (name === 'city' && !state?.value) return t('Choose the state first')
  }

  field(name: keyof Place, label: string): TemplateResult {
    const { id, error, isRequired } = this.#form.bind(name)
    return masterField(this.#lists[name], {
      id,
      label,
      error,
      isRequired,
      value: this.#form.values[name],
      noMatch: this.#missing(name),
      onChange: entry => this.#choose(name, entry),
    })
  }
}
