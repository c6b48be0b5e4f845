/*
 * Holds what the steps of the travel form have in common: drawing configured fields, looking up
 * places, showing faults and going on. A subclass supplies its content and its faults; the request
 * itself is shared between the steps and changed in place, so entries outlast the step that took
 * them. An entry travels from a control through set into the section's entered values, which also
 * asks for a redraw. Submitting runs goOn, which checks the form and calls onValid if nothing is
 * wrong.
 */
import { type PlaceLimits, searchPlaces } from '#device/places'
import { html, nothing, type TemplateResult, t, View } from '#frame/view'
import { select } from '#ui/choices'
import { type Field as Control, field } from '#ui/field'
import { Form, submitting } from '#ui/form'
import { commaPartsThousands, companyCurrency } from '#ui/money'
import { numeric } from '#ui/numeric'
import { type Search, searchField } from '#ui/searchList'
import { warn } from '../notice'
import { entryFault, idOf, startOfStay, type TravelFaults } from './checks'
import type { TravelConfiguration, TravelField, TravelKind } from './configuration'
import { getAutoCompleteSpecificData, type Suggestion, type Wanted } from './form.server'
import { currencyOf, sponsoredNotes, sponsorPays, type TravelRequest, type TravelSection } from './request'

interface Options {
  request: TravelRequest
  configuration: TravelConfiguration
  /** The user wants to go on, and nothing is wrong. */
  onValid: () => unknown
}

/**
 * Kinds that are missing here, such as plain text, get the field's default control. Amounts are
 * left out because their decimals depend on the section's currency.
 */
const inputs: Partial<Record<TravelKind, Partial<Control>>> = {
  phone: { type: 'tel' },
  email: { inputMode: 'email', autocapitalize: 'none' },
  number: { inputMode: 'decimal', typing: numeric({ hasThousands: commaPartsThousands }) },
  date: { type: 'date' },
  time: { type: 'time' },
}

/**
 * The decimals are given as a function, so that a currency chosen later in the same section is
 * taken into account.
 */
const amountInput = (section: TravelSection): Partial<Control> => ({
  inputMode: 'decimal',
  typing: numeric({ decimals: () => currencyOf(section).decimals }),
})

/**
 * Both conditions must hold: a date labelled “Start date” (10 characters) may share a line, while
 * one with a label of 13 characters takes the full width.
 */
const isShort = ({ kind, label }: TravelField) =>
  ['amount', 'number', 'date', 'time', 'result'].includes(kind) && label.length <= 12

export const inIndia: PlaceLimits = {
  country: 'in',
  bias: [
    { latitude: 28.5929, longitude: 77.0346 },
    { latitude: 25.5736, longitude: 93.2473 },
  ],
}

/**
 * The address serves as value and as label, so what the user sees is exactly what is stored.
 */
export const placesWithin = (limits: PlaceLimits) => async (text: string) =>
  (await searchPlaces(text, limits)).map(({ address }) => ({ value: address, label: address }))

export const stepNote = (text: string) =>
  html`<p class="box bg-warning-subtle text-warning-emphasis py-2">${t(text)}</p>`

type Suggesting = Pick<Search<Suggestion>, 'choices' | 'delay'>

/** One step of the travel form. It draws the request, and changes it in place. */
export abstract class TravelStep extends View<Options> {
  /**
   * The faults are worked out at the time of a check, from the request as it is then, and not when
   * the step is created.
   */
  protected form = new Form(this, {}, () => this.faults(this.request, this.configuration))
  /** The travel service's answers, by question. One without a match isn't kept. */
  protected readonly suggestions = new Map<string, Suggestion[]>()

  protected abstract faults(request: TravelRequest, configuration: TravelConfiguration): TravelFaults
  protected abstract content(): unknown

  protected get request() {
    return this.options.request
  }

  protected get configuration() {
    return this.options.configuration
  }

  protected mark(id: string) {
    return this.form.mark(id)
  }

  /**
   * The part is changed in place, which the view can't notice by itself; without the explicit
   * request the page would keep showing the old value.
   */
  protected set<T extends object>(part: T, changes: Partial<T>) {
    Object.assign(part, changes)
    this.requestUpdate()
  }

  protected suggested = (wanted: Wanted) => async (text: string) => {
    // What is wanted belongs to the key as well as the text: “pun” for one mode must not be
    // answered with the places of another.
    const question = JSON.stringify([wanted, text])
    const found = this.suggestions.get(question) ?? (await getAutoCompleteSpecificData(text, wanted))
    // An empty answer is left out, so typing the same text again asks the service anew. A failed
    // call throws before this line and isn't kept either.
    if (found.length) this.suggestions.set(question, found)
    return found
  }

  /** A field that asks the travel service, or the maps, from the third character on. */
  protected search(
    name: string,
    options: Omit<Parameters<typeof searchField<Suggestion>>[0], 'id' | 'error'>,
  ) {
    // The caller's options come last and so win over the defaults here, for instance over the
    // least length of three.
    return searchField({
      leastLength: 3,
      noMatch: options.ofText ? t('Not found. It stays as you have typed it.') : t('No matches found'),
      ...this.mark(name),
      ...options,
    })
  }

  /** Tells at once what the next button would hold up. */
  private warnOfEntry(section: TravelSection, configured: TravelField) {
    const fault = entryFault(this.request, section, configured)
    if (fault) warn(fault)
  }

  /** With `takesAnyText` a place may also be one that the search doesn't find. */
  protected placeControl(
    section: TravelSection,
    configured: TravelField,
    suggesting: Suggesting,
    takesAnyText: boolean,
  ) {
    const { key, label, isLocked, isRequired } = configured
    // A control shows what is in values but writes to entered, here and in control.
    const place = section.values[key]
    const ofText = (text: string) => {
      // Text accepted without a match is noted on the request, which tells it apart from a place
      // picked in the list.
      this.request.typedPlaces.add(text)
      return { value: text, label: text }
    }
    // Unlike blur, focusout bubbles, so the wrapper hears it when the input inside is left.
    return html`<div @focusout=${() => this.warnOfEntry(section, configured)}>
      ${this.search(idOf(section, key), {
        ...suggesting,
        label: t(label),
        value: place ? { value: place, label: place } : undefined,
        isDisabled: isLocked,
        isRequired,
        ofText: takesAnyText ? ofText : undefined,
        onChange: chosen => this.set(section.entered, { [key]: chosen?.value }),
      })}
    </div>`
  }

  /** Abroad an amount that names no currency is taken for one in the traveller's. */
  private noteOf({ fields }: TravelSection, { key, kind }: TravelField) {
    if (key === 'StayAmount') return t('For all nights')
    // A section with any field whose key ends in CurrencyType names its own currency, and needs no
    // note.
    const isUnclear = kind === 'amount' && !fields.some(field => field.key.endsWith('CurrencyType'))
    return isUnclear && this.request.travelType === 'international'
      ? t('In {currency}', { currency: companyCurrency().sign })
      : undefined
  }

  protected control(
    section: TravelSection,
    configured: TravelField,
    changed?: (value: string) => unknown,
  ): TemplateResult {
    const { key, kind, label, choices, isLocked, isRequired } = configured
    const common = {
      ...this.mark(idOf(section, key)),
      label: t(label),
      value: section.values[key],
      isRequired,
      isDisabled: isLocked,
    }
    const enter = (value: string) => {
      // A place that is drawn as a plain field has no list to pick from, so its text counts as
      // typed.
      if (kind === 'place') this.request.typedPlaces.add(value)
      this.set(section.entered, { [key]: value })
      return changed?.(value)
    }
    // A list returns early: it gets no note, no earliest date and no warning on change.
    if (kind === 'list') return select({ ...common, choices, empty: t('Select'), onChange: enter })
    const onChange = () => this.warnOfEntry(section, configured)
    const input = kind === 'amount' ? amountInput(section) : inputs[kind]
    const note = this.noteOf(section, configured)
    // Each input is stored at once through enter, while the warning waits for the change event, so
    // a half-typed entry isn't complained about.
    return field({ ...common, ...input, note, min: startOfStay(section, key), onInput: enter, onChange })
  }

  /** A section's fields; short ones share a line. `special` draws those that need more than their usual control. */
  protected fields(section: TravelSection, special?: (field: TravelField) => TemplateResult | undefined) {
    return html`<div class="row g-2">
      ${section.fields.map(
        one =>
          html`<div class=${isShort(one) ? 'col-6 flex-fill' : 'col-12'}>${special?.(one) ?? this.control(section, one)}</div>`,
      )}
    </div>`
  }

  protected card(title: string, content: unknown, onRemove?: () => void) {
    return html`<section class="card card-body form" aria-label=${title}>
      <div class="head my-0">
        <h2>${title}</h2>
        ${onRemove ? html`<button class="btn btn-link btn-sm px-0" type="button" @click=${onRemove}>${t('Remove')}</button>` : nothing}
      </div>
      ${content}
    </section>`
  }

  /** Says so before anybody fills in what won't be sent. */
  protected sponsoredNote(service: keyof typeof sponsoredNotes) {
    return sponsorPays(this.request, this.configuration)[service]
      ? stepNote(sponsoredNotes[service])
      : nothing
  }

  protected addButton(label: string, add: () => void) {
    return html`<button class="btn btn-light" type="button" @click=${add}><i class="bi bi-plus-lg"></i>${label}</button>`
  }

  private goOn = () => {
    // Leaving the field checks its entry.
    if (document.activeElement instanceof HTMLInputElement) document.activeElement.blur()
    // With a fault the result is false and onValid isn't called.
    return this.form.check() && this.options.onValid()
  }

  override render() {
    // The browser's own validation is off, so that the form's check alone decides and words the
    // faults.
    return html`<form class="form" id="travelStep" novalidate @submit=${submitting(this.goOn)}>${this.content()}</form>`
  }
}
