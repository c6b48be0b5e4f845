/*
 * Draws the first step, where the user describes the journeys, their ticket and stay vouchers, the
 * purpose and the sponsor. Entries live in the request; sections are derived from it at each
 * drawing, and changes are written through set. A change that would make vouchers pointless asks
 * first, then clears them together with the places that no longer fit. Vouchers and further
 * journeys open only after the leg is complete; what it lacks is remembered in missed and marked
 * on the screen until it is filled.
 */
import { keyed } from 'lit/directives/keyed.js'
import { confirm } from '#frame/popups'
import { html, nothing, t } from '#frame/view'
import { aborted } from '#server/errors'
import { radios, select } from '#ui/choices'
import { faultText, tick } from '#ui/field'
import { warn } from '../notice'
import { idOf, missingIn, pleaseFill, requestFaults } from './checks'
import type { TravelField } from './configuration'
import { getRoomTypeOptions } from './form.server'
import {
  legSection,
  newLeg,
  sponsoredServices,
  sponsorWarnings,
  staySection,
  type TravelLeg,
  type TravelRequest,
  type TravelSection,
  type TravelValues,
  ticketSections,
  tripSection,
} from './request'
import { inIndia, placesWithin, TravelStep } from './step'

/** Air and Rail take only places that were suggested for them, and for this kind of trip. */
const hasOwnPlaces = (mode?: string) => mode === 'Air' || mode === 'Rail'

/** "Nashik", also of "Nashik, India" and "Nashik (ISK)". */
const townIn = (place: string) => place.split(/[,(]/)[0]!.trim()

/** "Pune (PNQ)" is also found by who types no more than "Pune". */
function placeEntry(value: string, typed: string) {
  // For “Pune” typed, “Pune (PNQ)” gets the label “Pune” and the detail “(PNQ)”. Once the typed
  // text has a bracket, the whole value is the label and there is no detail. The value is the full
  // name in both cases.
  const [, label = value, detail] = (!typed.includes('(') && /^(.+) (\([A-Z]{3}\))$/.exec(value)) || []
  return { value, label, detail }
}

const beforeServices = 'Please enter ticket details first.'

/**
 * Empty texts rather than missing keys, so that spreading this over older values really clears
 * them.
 */
const noPlaces = { Source: '', Destination: '' }

/**
 * A function, so that each leg gets arrays of its own. The stay type is kept, unlike in
 * withoutStay.
 */
const withoutServices = (): Partial<TravelLeg> => ({ tickets: [], stay: undefined, roomTypes: [] })

const withoutStay = (): Partial<TravelLeg> => ({ stay: undefined, stayType: '', roomTypes: [] })

const askToRemove = (title: string) =>
  confirm({ title: t(title), btnText: t('Yes'), cancelText: t('No'), isDanger: true })

/**
 * The mode of a ticket is filled in by switchTicket and doesn't count as an entry. A missing stay
 * counts as empty, so an untouched voucher goes without a question.
 */
const isFilled = ({ TicketTravelMode: _, ...entered }: TravelValues = {}) =>
  Object.values(entered).some(Boolean)

/** Asks where something that was entered in the vouchers would go with them. */
const mayRemoveVouchers = async (legs: TravelLeg[]) =>
  !legs.some(({ tickets, stay }) => [...tickets, stay].some(isFilled)) ||
  !!(await askToRemove('Remove the vouchers?'))

/** The trip itself: its legs with their tickets and stays, its purpose and its sponsor. */
export default class RequestStep extends TravelStep {
  protected faults = requestFaults
  /** The fields of a leg that its tickets, or the next leg, could not do without. */
  private missed: string[] = []
  /** "Stay" was ticked there before its type was chosen. */
  private lacksStayType?: TravelLeg

  /** Vouchers and suggestions belong to the kind of trip that they were made for. */
  private async changeTrip(changes: Pick<TravelRequest, 'travelType' | 'tripType'>) {
    const { request } = this
    const { tripType = request.tripType } = changes
    // The legs that the new trip type would drop; for several cities none is.
    const others = tripType === 'multicity' ? [] : request.legs.slice(1)
    // One question is enough: if journeys with entries would go, it covers the vouchers as well.
    const mayGoOn = others.some(({ values }) => isFilled(values))
      ? await askToRemove('Remove the other journeys and all vouchers?')
      : await mayRemoveVouchers(request.legs)
    // The request is unchanged, so drawing again puts the radio back on the old choice.
    if (!mayGoOn) return this.requestUpdate()
    this.set(request, changes)
    // Reads the trip type after set has written it, so these two can't change places.
    if (request.tripType !== 'multicity') request.legs = request.legs.slice(0, 1)
    for (const leg of request.legs) {
      // Places at stations fit one kind of travel, domestic or international. A change of the trip
      // type alone leaves them, and so does travel by road.
      const isOutdated = changes.travelType && hasOwnPlaces(leg.values.TravelMode)
      this.set(leg, { ...withoutServices(), values: { ...leg.values, ...(isOutdated && noPlaces) } })
    }
    // Suggestions fetched for the former kind of trip would otherwise turn up again.
    this.suggestions.clear()
  }

  /**
   * Air and Rail start with empty places, while Road keeps those that were entered. Vouchers go in
   * any case, as they were made for the old mode.
   */
  private async handleChangeOfModeOfTravel(leg: TravelLeg, TravelMode: string) {
    if (!(await mayRemoveVouchers([leg]))) return this.requestUpdate()
    const places = hasOwnPlaces(TravelMode) ? noPlaces : {}
    const values: TravelValues = { ...leg.values, ...places, TravelMode }
    const { legs } = this.request
    // For the first leg the index is -1, which gives undefined, and nothing is taken over.
    const before = legs[legs.indexOf(leg) - 1]?.values
    // A journey starts where the last one has led, if the new mode knows that place.
    if (before && (before.TravelMode === TravelMode || !hasOwnPlaces(TravelMode)))
      values.Source ||= before.Destination
    // The leg gets this very object as its values; startIn writes into it later.
    this.set(leg, { ...withoutServices(), values })
    this.suggestions.clear()
    // From a flight to “Pune (PNQ)” on to Rail the airport is of no use, so a station is looked
    // for under “Pune”. For Road the source has been filled above if there was a destination.
    if (before?.Destination && !values.Source) await this.startIn(townIn(before.Destination), values)
  }

  /**
   * Anything but Air asks for rail stations, so this is called for these two modes alone.
   */
  private stations = (mode?: string) =>
    this.suggested({
      RequestFor: 'TravelMode',
      RequestId: mode === 'Air' ? '1' : '2',
      isAbroad: this.request.travelType !== 'domestic',
    })

  /** Fills in where the journey starts if the town has one station alone; else the user chooses. */
  private async startIn(town: string, values: TravelValues) {
    // A failed search counts as nothing found: the source stays empty and the user chooses it.
    const found = await this.stations(values.TravelMode)(town).catch(() => [])
    // The blank at both ends makes it a match of whole words: “Pune” finds “Pune (PNQ)” and
    // “pune”, but not “Punewadi”.
    const [station, other] = found.filter(({ label }) =>
      `${label} `.toLowerCase().startsWith(`${town} `.toLowerCase()),
    )
    // Two matches leave the choice open. The source is looked at again because the user may have
    // filled it during the search.
    if (station && !other && !values.Source) this.set(values, { Source: station.label })
  }

  private addLeg = () => {
    const { request, configuration } = this
    const last = legSection(request, configuration, request.legs.length - 1)
    // How long it lasts follows from the next one.
    const fields = last.fields.filter(({ key }) => key !== 'ReturndateDate')
    // The new leg is appended in a new array. If something is missing, the user is warned and no
    // leg is added.
    if (this.isComplete({ ...last, fields }, 'Fill the current ticket details.'))
      this.set(request, { legs: [...request.legs, newLeg()] })
  }

  /** Otherwise it marks what is missing. */
  private isComplete(section: TravelSection, warning: string) {
    // The ids must be stored before the drawing that marks them. An empty list also takes away the
    // marks of an earlier attempt.
    this.missed = missingIn(section)
    this.requestUpdate()
    if (this.missed.length) warn(warning)
    return !this.missed.length
  }

  /**
   * Adds the marks of missed to those of the form; a fault that the form already shows keeps its
   * own words.
   */
  protected override mark(id: string) {
    const mark = super.mark(id)
    return this.missed.includes(id) ? { ...mark, error: mark.error ?? t(pleaseFill) } : mark
  }

  /**
   * Unticking asks first, and a “No” changes nothing. Ticking needs a complete leg, and gives a
   * round trip two tickets, the second for the way back. Each call of ticket makes a separate
   * object, so entries in one don't appear in the other.
   */
  private async switchTicket(leg: TravelLeg, section: TravelSection) {
    const ticket = () => ({ TicketTravelMode: leg.values.TravelMode })
    if (leg.tickets.length)
      this.set(leg, (await askToRemove('Remove the ticket voucher?')) ? { tickets: [] } : {})
    else if (this.isComplete(section, beforeServices))
      this.set(leg, { tickets: this.request.tripType === 'roundtrip' ? [ticket(), ticket()] : [ticket()] })
  }

  /**
   * A stay needs both a complete leg and a stay type. If only the type is missing, the leg is
   * remembered, and chooseStayType opens the voucher later.
   */
  private async switchStay(leg: TravelLeg, section: TravelSection) {
    if (leg.stay) this.set(leg, (await askToRemove('Remove the stay voucher?')) ? withoutStay() : {})
    else if (!this.isComplete(section, beforeServices)) return
    else if (leg.stayType) this.set(leg, { stay: {} })
    else {
      this.lacksStayType = leg
      warn('Select stay type.')
    }
  }

  /** Who has ticked "Stay" before needn't do so again, unless the journey has lost something meanwhile. */
  private chooseStayType(leg: TravelLeg, section: TravelSection, stayType: string) {
    // The leg is checked again, since the user may have emptied a field between the tick and the
    // choice. Choosing the empty type opens nothing.
    const isTicked = stayType && this.lacksStayType === leg && !missingIn(section).length
    this.set(leg, isTicked ? { stayType, stay: {} } : { stayType })
    // Forgotten after any choice, so an old tick can't open a voucher much later.
    this.lacksStayType = undefined
  }

  private async chooseHotel(leg: TravelLeg, hotel: string) {
    // The room and the room types belong to the former hotel and go before the new ones are asked
    // for; with no hotel it ends there.
    this.set(leg, { roomTypes: [], stay: { ...leg.stay, StayRoomtype: '' } })
    if (!hotel) return
    // Who picks hotel A and then B may get the answer for A last. It is dropped, as the leg
    // already holds B; the same holds once the stay is removed.
    const isCurrent = () => leg.stay?.StayHotelGuestHouse === hotel
    const roomTypes = await getRoomTypeOptions(hotel).catch(error => {
      // Its rooms did not load: the user can choose it again.
      if (isCurrent()) this.set(leg, { stay: { ...leg.stay, StayHotelGuestHouse: '' } })
      // Thrown on, so that the failure isn't swallowed after the hotel has been cleared.
      throw error
    })
    if (isCurrent()) this.set(leg, { roomTypes })
  }

  /**
   * The sponsor is forgotten when switching on as well as off. The warnings come after set,
   * because they are worked out from the changed request.
   */
  private switchSponsor = (isSponsored: boolean) => {
    this.set(this.request, { isSponsored, sponsor: undefined })
    for (const warning of sponsorWarnings(sponsoredServices(this.request, this.configuration))) warn(warning)
  }

  /**
   * Gives a search that first needs the travel type and the trip type, as the first decides which
   * cities fit. If one is missing, it borrows the message of requestFaults, empties the field and
   * ends as an aborted search.
   */
  private cities = (section: TravelSection, field: TravelField) => async (text: string) => {
    const { travelType, tripType } = requestFaults(this.request, this.configuration)
    const missing = travelType || tripType
    if (missing) {
      warn(missing)
      this.set(section.entered, { [field.key]: '' })
      throw aborted()
    }
    const limits = this.request.travelType === 'domestic' ? inIndia : {}
    return placesWithin({ ...limits, isCitiesOnly: true })(text)
  }

  /**
   * Road searches cities, Air and Rail their stations. Before a mode is chosen it returns nothing,
   * like the other special controls for a field that isn't theirs.
   */
  private place(section: TravelSection, field: TravelField) {
    const mode = section.values.TravelMode
    if (mode === 'Road')
      return this.placeControl(section, field, { choices: this.cities(section, field) }, true)
    if (!hasOwnPlaces(mode)) return
    const find = this.stations(mode)
    const choices = async (text: string) => (await find(text)).map(({ label }) => placeEntry(label, text))
    return this.placeControl(section, field, { choices, delay: 1000 }, false)
  }

  private modes(
    leg: TravelLeg,
    section: TravelSection,
    { key, label, choices, isLocked, isRequired }: TravelField,
  ) {
    // The value is the untranslated name, so the mode in the request doesn't depend on the
    // language of the screen.
    return radios({
      ...this.mark(idOf(section, key)),
      label: t(label),
      value: leg.values.TravelMode,
      choices: choices.map(({ label }) => ({ value: label, label: t(label) })),
      isInline: true,
      isRequired,
      isDisabled: isLocked,
      // Goes through the handler instead of plain set, because vouchers may have to be given up
      // first.
      onChange: mode => this.handleChangeOfModeOfTravel(leg, mode),
    })
  }

  /**
   * The stay type is locked while a stay exists, since the two types have different fields. To
   * change it the user has to untick “Stay”, which also clears the type.
   */
  private services(leg: TravelLeg, section: TravelSection) {
    return html`
      ${select({
        ...this.mark(idOf(section, 'stayType')),
        label: t('Stay type'),
        value: leg.stayType,
        empty: t('Select'),
        choices: [
          { value: '1', label: t('Hotel or guest house') },
          { value: '2', label: t('Own arrangement') },
        ],
        isDisabled: !!leg.stay,
        note: leg.stayType === '2' && !leg.stay ? t('To say where, tick “Stay” below.') : undefined,
        onChange: stayType => this.chooseStayType(leg, section, stayType),
      })}
      <div class="d-flex gap-4">
        ${tick({ label: t('Ticket'), isOn: leg.tickets.length > 0, onChange: () => this.switchTicket(leg, section) })}
        ${tick({ label: t('Stay'), isOn: !!leg.stay, onChange: () => this.switchStay(leg, section) })}
      </div>
      <small>${t('Tick “Ticket” only if you know its price.')}</small>`
  }

  private vouchers(leg: TravelLeg, index: number, suffix: string) {
    const stay = staySection(this.request, this.configuration, index)
    // Choosing a hotel has to load its rooms too, so this one field gets a handler of its own.
    const hotels = (field: TravelField) =>
      field.key === 'StayHotelGuestHouse'
        ? this.control(stay!, field, hotel => this.chooseHotel(leg, hotel))
        : undefined
    // The index of a ticket tells its way: 0 is the way out and 1 the return.
    return html`
      ${ticketSections(this.request, this.configuration, index).map((ticket, way) =>
        this.card(
          t(way ? 'Return ticket voucher' : 'Ticket voucher') + suffix,
          html`${this.sponsoredNote('ticket')} ${this.fields(ticket)}`,
        ),
      )}
      ${stay ? this.card(t('Stay voucher') + suffix, html`${this.sponsoredNote('stay')} ${this.fields(stay, hotels)}`) : nothing}`
  }

  private leg(leg: TravelLeg, index: number) {
    const { request } = this
    const section = legSection(request, this.configuration, index)
    const suffix = request.tripType === 'multicity' ? ` ${index + 1}` : ''
    // Takes over the fields that need more than an ordinary control; undefined leaves a field to
    // the usual drawing.
    const special = (field: TravelField) => {
      if (field.key === 'TravelMode') return this.modes(leg, section, field)
      return field.kind === 'place' ? this.place(section, field) : undefined
    }
    // Finds the leg by identity, so it removes the right one even if the indexes have shifted.
    const remove = () => this.set(request, { legs: request.legs.filter(other => other !== leg) })
    const content = html`${this.fields(section, special)} ${this.services(leg, section)}`
    // Keyed by the leg, so that its controls go with it when it is removed, instead of passing to
    // the journey that moves up.
    return keyed(
      leg,
      html`${this.card(t('Journey') + suffix, content, index ? remove : undefined)} ${this.vouchers(leg, index, suffix)}`,
    )
  }

  private otherLegs() {
    // Takes the mark straight from the form: “legs” is an entry of requestFaults for the whole
    // block, and missed holds ids of fields.
    const { id, error } = this.form.mark('legs')
    return html`<div class="d-grid" id=${id}>
      ${this.addButton(t('Add a journey'), this.addLeg)} ${faultText(error)}
    </div>`
  }

  private sponsor() {
    const { request } = this
    return html`
      ${tick({ label: t('Sponsored trip'), isOn: request.isSponsored, onChange: this.switchSponsor })}
      ${
        request.isSponsored
          ? this.search('sponsor', {
              label: t('Sponsor'),
              value: request.sponsor,
              isRequired: true,
              choices: this.suggested({ RequestFor: 'SPONSOR' }),
              onChange: sponsor => this.set(request, { sponsor }),
            })
          : nothing
      }`
  }

  protected content() {
    const { request, configuration } = this
    // Worked out at each drawing, so a mark disappears as soon as its field is filled. The filter
    // can only shorten the list: a field that is emptied again isn't marked before the next
    // attempt.
    const open = request.legs.flatMap((_, index) => missingIn(legSection(request, configuration, index)))
    this.missed = this.missed.filter(id => open.includes(id))
    return html`
      ${radios({
        ...this.mark('travelType'),
        label: t('Travel type'),
        value: request.travelType,
        isInline: true,
        isRequired: true,
        choices: [
          { value: 'domestic', label: t('Domestic') },
          { value: 'international', label: t('International') },
        ],
        onChange: travelType => this.changeTrip({ travelType }),
      })}
      ${radios({
        ...this.mark('tripType'),
        label: t('Trip type'),
        value: request.tripType,
        isInline: true,
        isRequired: true,
        choices: [
          { value: 'oneway', label: t('One way') },
          { value: 'roundtrip', label: t('Round trip') },
          { value: 'multicity', label: t('Multi-city') },
        ],
        onChange: tripType => this.changeTrip({ tripType }),
      })}
      ${configuration.sponsor.showFlag ? this.sponsor() : nothing}
      ${this.fields(tripSection(request, configuration))}
      ${request.legs.map((leg, index) => this.leg(leg, index))}
      ${request.tripType === 'multicity' ? this.otherLegs() : nothing}`
  }
}
