import { today } from '#base/days'
import { html, nothing, t, View } from '#frame/view'
import { select } from '#ui/choices'
import { Following } from '#ui/following'
import { Form, submitting } from '#ui/form'
import { failedLine } from '#ui/states'
import { dateFaults, dateFields } from '../dateFields'
import { getMaxDays, houseTypeOf, isOfficial, stayLimits } from '../houseTypes'
import type { StaySearch } from './search'
import { getCities, getLocations, getPurposes, getReasons, getStates, type StayEntry } from './search.server'

interface Options extends Pick<StaySearch, 'houseTypeId' | 'houseTypeName'> {
  /** The search to start from. It stays as it is. */
  earlier?: StaySearch
  onSearch: (search: StaySearch) => void
}

type ListName = 'state' | 'city' | 'location' | 'purpose' | 'reason'

const labels: Record<ListName, string> = {
  state: 'State',
  city: 'City',
  location: 'Location',
  purpose: 'Purpose',
  reason: 'Reason',
}

const valuesOf = (search?: StaySearch) => ({
  state: String(search?.stateId ?? ''),
  city: String(search?.cityId ?? ''),
  location: String(search?.locationId ?? ''),
  purpose: String(search?.purposeId ?? ''),
  reason: String(search?.reasonId ?? ''),
  checkinDate: search?.checkinDate ?? '',
  checkoutDate: search?.checkoutDate ?? '',
})
type Values = ReturnType<typeof valuesOf>

/** What another choice empties. The limits of the dates depend on the purpose. */
const emptiedBy: Partial<Record<ListName, (value: string) => Partial<Values>>> = {
  state: () => ({ city: '', location: '' }),
  city: () => ({ location: '' }),
  purpose: value => (value ? { checkinDate: '', checkoutDate: '' } : { reason: '' }),
}

/** Where, why and when the user wants to stay in one type of house. */
export default class SearchStay extends View<Options> {
  private form: Form<Values> = new Form(
    this,
    valuesOf(),
    values => ({
      state: !this.chosen('state') && 'Please select a state',
      city: !!this.chosen('state') && this.isOpen('city') && 'Please select a city',
      location: !!this.chosen('city') && this.isOpen('location') && 'Please select a location',
      purpose: this.hasPurpose && this.isOpen('purpose') && 'Please select a purpose',
      reason: !!this.chosen('purpose') && this.isOpen('reason') && 'Please select a reason',
      ...dateFaults(values, this.limits),
    }),
    { isSearch: true },
  )

  private lists: Record<
    ListName,
    Pick<Following<never, StayEntry[]>, 'value' | 'error' | 'isLoading' | 'load'>
  > = {
    state: new Following(this, () => this.options.houseTypeId, getStates, this.onlyOne('state')),
    city: new Following(
      this,
      () => Number(this.form.values.state),
      state => getCities(this.options.houseTypeId, state),
      this.onlyOne('city'),
    ),
    location: new Following(
      this,
      () => Number(this.form.values.city),
      city => getLocations(this.options.houseTypeId, Number(this.form.values.state), city),
      this.onlyOne('location'),
    ),
    purpose: new Following(this, () => this.hasPurpose, getPurposes, this.onlyOne('purpose')),
    reason: new Following(this, () => Number(this.form.values.purpose), getReasons, this.onlyOne('reason')),
  }

  /** Nobody has to choose where there is no choice. */
  private onlyOne(name: ListName) {
    return {
      onAnswer: (entries?: StayEntry[]) => {
        if (entries?.length === 1) this.form.preset({ [name]: String(entries[0]!.value) })
      },
    }
  }

  override init() {
    this.form.reset(valuesOf(this.options.earlier))
  }

  private get hasPurpose() {
    return houseTypeOf(this.options.houseTypeName).hasPurpose
  }

  /** Only an entry of the list as it stands counts as chosen. */
  private chosen(name: ListName) {
    return this.lists[name].value?.find(({ value }) => String(value) === this.form.values[name])
  }

  /** Nothing is chosen, though the list has entries or may have some. */
  private isOpen(name: ListName) {
    return !this.chosen(name) && this.lists[name].value?.length !== 0
  }

  private get stay() {
    return { houseTypeName: this.options.houseTypeName, purposeName: this.chosen('purpose')?.label ?? '' }
  }

  private get limits() {
    return stayLimits(this.form.values, today(), getMaxDays(this.stay), getMaxDays(this.stay, 'nights'))
  }

  private searchGuestHouses = () => {
    if (!this.form.check()) return
    const { checkinDate, checkoutDate } = this.form.values
    const [state, city, location] = [this.chosen('state')!, this.chosen('city'), this.chosen('location')]
    this.options.onSearch({
      ...this.stay,
      houseTypeId: this.options.houseTypeId,
      stateId: state.value,
      cityId: city?.value,
      locationId: location?.value,
      locationName: (location ?? city ?? state).label,
      purposeId: this.chosen('purpose')?.value,
      reasonId: this.chosen('reason')?.value,
      reasonName: this.chosen('reason')?.label ?? '',
      checkinDate,
      checkoutDate,
    })
  }

  private list(name: ListName) {
    const list = this.lists[name]
    const label = t(labels[name])
    return html`
      ${select({
        label,
        empty: t('Select'),
        choices: list.value ?? [],
        // What is pressed while the list is on its way is for no other field.
        isDisabled: !list.value?.length && !list.isLoading,
        ...this.form.bind(name, value => this.form.set(emptiedBy[name]?.(value) ?? {})),
      })}
      ${failedLine(list, `${label}: ${t('The list did not load')}`)}`
  }

  /** Another purpose has another price, and nobody would notice. */
  private get officialNote() {
    return this.lists.purpose.value?.some(({ label }) => isOfficial({ purposeName: label }))
      ? html`<small>${t('“Official” is also for what the bank invites you to, such as a pensioners’ meeting.')}</small>`
      : nothing
  }

  override render() {
    // How far ahead they may lie depends on the purpose.
    const isDisabled = this.hasPurpose && this.isOpen('purpose')
    return html`<form class="form" novalidate @submit=${submitting(this.searchGuestHouses)}>
      ${this.list('state')} ${this.list('city')} ${this.list('location')}
      ${this.hasPurpose ? html`${this.list('purpose')}${this.officialNote}` : nothing} ${this.form.values.purpose ? this.list('reason') : nothing}
      ${dateFields(name => ({ ...this.form.bind(name), isDisabled }), this.limits)}
      <button class="btn btn-primary">${t('Search')}</button>
    </form>`
  }
}
