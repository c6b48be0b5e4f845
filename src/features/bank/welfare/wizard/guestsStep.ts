import { getAge } from '#base/dates'
import { today } from '#base/days'
import { leadTo } from '#frame/focus'
import { askToLose, tell } from '#frame/popups'
import { stays } from '#frame/unsent'
import type { AnyView } from '#frame/view'
import { readEmployeeProfile } from '#session/employee'
import { Form } from '#ui/form'
import { Fetched } from '#ui/states'
import type { ShownGuest } from '../bookingBody'
import { isOfficial } from '../houseTypes'
import type { StaySearch } from '../search/search'
import {
  type Guest,
  type GuestValues,
  guestFaults,
  hasRoom,
  isForFamily,
  noGuest,
  relations,
  relationsOf,
  replacedBy,
  withGuest,
} from './guests'
import type { NamedPlace } from './roomsStep'
import { getFamilyMembers, getFoodPreferences } from './wizard.server'

/** The guests of a stay, and the form of one of them. An official stay has the user alone, whose form is always open. */
export class GuestsStep {
  /** While a guest is added, or edited. */
  editing?: { guest?: Guest }
  readonly form: Form<GuestValues>
  readonly #list: Form<{ guests: Guest[] }>
  readonly self
  readonly family
  readonly foods
  readonly #host: AnyView
  readonly #search: () => StaySearch
  readonly #held: () => NamedPlace[]
  readonly #showList: () => unknown

  constructor(host: AnyView, search: () => StaySearch, held: () => NamedPlace[], showList: () => unknown) {
    this.#host = host
    this.#search = search
    this.#held = held
    this.#showList = showList
    this.form = new Form(
      host,
      noGuest,
      () => guestFaults(this.guest, today(), this.foods.value?.length !== 0),
      {
        title: 'Warning',
      },
    )
    this.#list = new Form<{ guests: Guest[] }>(host, { guests: [] })
    this.self = new Fetched(host, readEmployeeProfile)
    this.family = new Fetched(host, getFamilyMembers)
    this.foods = new Fetched(host, getFoodPreferences)
  }

  get selectedGuests() {
    return this.#list.values.guests
  }

  set selectedGuests(guests) {
    this.#list.set({ guests })
  }

  get isOfficial() {
    return isOfficial(this.#search())
  }

  get relations() {
    return relationsOf(this.self.value, this.family.value ?? [], this.#search().reasonName)
  }

  /** The reason that keeps others out, where it does. */
  get familyReason() {
    const { reasonName } = this.#search()
    return isForFamily(reasonName) ? reasonName : undefined
  }

  get relation() {
    const code = this.isOfficial ? relations.self : this.form.values.relationShipId
    return this.relations.find(({ value }) => value === code)
  }

  /** The guest in the form keeps the own room, also where it is full. */
  get roomsOffered() {
    const replaced = replacedBy(this.selectedGuests, this.relation?.value ?? '', this.editing?.guest)
    const isOwn = (roomId: number) => String(roomId) === replaced?.roomId
    return this.#held().filter(({ roomId }) => isOwn(roomId) || hasRoom(roomId, this.selectedGuests, today()))
  }

  /** What the form holds, with what the records know. */
  get guest(): Guest {
    const { form, relation } = this
    const isOnly = this.#held().length === 1
    const room = this.roomsOffered.find(({ roomId }) => isOnly || String(roomId) === form.values.roomId)
    return {
      ...form.values,
      ...relation?.known,
      relationShipId: relation?.value ?? '',
      relationshipText: relation?.relationshipText ?? '',
      roomId: String(room?.roomId ?? ''),
    }
  }

  /** Nothing where the guest's room was let go. */
  placeOf = (guest: Guest) => this.#held().find(({ roomId }) => String(roomId) === guest.roomId)

  shown = (guest: Guest): ShownGuest => ({
    ...guest,
    ageText: `( ${getAge(guest.dateOfBirth)} )`,
    relationShip: guest.relationshipText,
    foodPreference:
      this.foods.value?.find(food => food.foodPreferenceId === guest.foodPreferenceId)?.foodType ?? '',
  })

  /** What was entered for one guest comes back to that one. */
  stay() {
    stays<number>(this.#host, 'guest', {
      get: () => this.editing && this.selectedGuests.indexOf(this.editing.guest!),
      set: index => this.open(this.selectedGuests[index]),
    })
  }

  open(guest?: Guest) {
    this.editing = { guest }
    this.form.reset(guest ?? noGuest)
    leadTo(this.#host, '#guest')
  }

  /** Family without a number or an address of their own is reached through the user. */
  get #newGuest(): GuestValues {
    const self = this.selectedGuests.find(({ relationShipId }) => relationShipId === relations.self)
    const { email = '', mobileNumber = '' } = self ?? this.relations[0]?.known ?? {}
    return { ...noGuest, email, mobileNumber }
  }

  /** Whether more than the relation was entered. */
  get isBegun() {
    const known = Object.values(this.#newGuest)
    const { values } = this.form
    // A guest who was corrected before has left more there than the fields.
    const names = Object.keys(noGuest) as (keyof GuestValues)[]
    return names.some(name => name !== 'relationShipId' && values[name] && !known.includes(values[name]))
  }

  /** What was entered was about somebody else. */
  chooseRelation = (relationShipId: string) => {
    this.form.letGo()
    this.form.reset(relationShipId === relations.others ? noGuest : this.#newGuest)
    this.form.set({ relationShipId })
  }

  #closeForm() {
    if (!this.editing) return
    this.form.reset()
    this.editing = undefined
    this.#showList()
  }

  /** The other guests stay, so only the form is asked about. */
  cancel = async () => {
    if (!this.form.isUnsent || (await askToLose())) this.#closeForm()
  }

  save = () => {
    if (!this.form.check()) return false
    this.selectedGuests = withGuest(this.selectedGuests, this.guest, this.editing?.guest)
    this.#closeForm()
    return true
  }

  remove(guest: Guest) {
    this.selectedGuests = this.selectedGuests.filter(other => other !== guest)
  }

  /** True where the guests can be booked; otherwise it tells what is missing. */
  async check() {
    if (this.isOfficial) return this.save()
    const fault = this.selectedGuests.length
      ? !this.selectedGuests.every(this.placeOf) && 'Please select a room for each guest'
      : 'Please add a guest'
    if (fault) await tell(fault, 'Warning')
    return !fault
  }
}
