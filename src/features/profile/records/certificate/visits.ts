/*
 * Keeps and draws the visits of a certificate's form: one planned visit and a changeable list of
 * past ones. The values of all visits lie in one flat form, while the list of past ids decides
 * which of them count. From these two the visits are put together anew whenever they are checked,
 * sent or searched for blanks. Visits on record come in later through setEarlier(), which must not
 * undo what the user has entered or removed by then.
 */
import { repeat } from 'lit/directives/repeat.js'
import { writeDay } from '#base/days'
import { Strings, textMessages } from '#base/texts'
import { tell } from '#frame/popups'
import { stays } from '#frame/unsent'
import { type AnyView, html, nothing, t } from '#frame/view'
import { asGiven, isSameId } from '#server/read'
import { select } from '#ui/choices'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { icon } from '#ui/icon'
import { numeric } from '#ui/numeric'
import { Fetched, failedLine } from '#ui/states'
import { dropDownMaster, type MasterItem } from '../../form/masters'
import type { PastVisit } from './certificate.server'
import { faultsOfVisit, firstOverlap, isBlank, type Visit } from './visitRules'

/**
 * The planned visit has this fixed id and never stands among the past ids. That alone tells the
 * two kinds apart.
 */
const plannedId = 'planned'

/**
 * The form's key for one part of one visit, such as `startDate planned`.
 */
const nameOf = (customId: string, part: string) => `${part} ${customId}`

/** By what it says: another one may get on record while what was entered waits. */
const idOf = ({ countryId, startDate, endDate }: PastVisit) => [startDate, endDate, countryId].join('/')

/** The visits abroad of a certificate's form: the planned one, and any number of past ones. */
export class Visits {
  readonly #host: AnyView
  readonly #form: Form<Record<string, string>>
  readonly #countries: Fetched<MasterItem[]>
  #pastIds: string[] = []
  /** Of those on record when the user began. */
  #earlierIds: string[] = []
  /** What the earlier visits have cost, by the visit's id: it isn't asked again. */
  readonly #spent = new Map<string, unknown>()
  #hasEarlier = false

  constructor(host: AnyView) {
    this.#host = host
    // All faults are worked out together, because an overlap depends on two visits: a change to
    // one may put the other right.
    this.#form = new Form<Record<string, string>>(host, {}, () => this.#faults(), { isEager: true })
    this.#countries = new Fetched(host, () => dropDownMaster('Country', { namesEmployee: true }).fetch(''))
    // The user begins with one blank past visit. It is added before `stays` is called, so a list
    // given to `set` replaces it rather than being followed by it.
    this.#addPast()
    stays(host, 'visits', {
      get: () => ({ past: this.#pastIds, earlier: this.#earlierIds }),
      set: ({ past, earlier }) => {
        this.#pastIds = past
        this.#earlierIds = earlier
      },
    })
  }

  /** The visits on record take the place of what was left blank. They may come after the user has begun. */
  setEarlier(earlier?: PastVisit[]) {
    // Only the first list counts. A call without a list leaves the mark unset, so the visits may
    // still come with a later call. An empty list sets it, and the blank card stays.
    if (!earlier || this.#hasEarlier) return
    this.#hasEarlier = true
    if (!earlier.length) return
    for (const visit of earlier) {
      // The expenditure of an earlier visit goes to #spent instead of the form, since a past card
      // has no field for it.
      const { expenditure, ...shown } = visit
      const id = idOf(visit)
      this.#spent.set(id, expenditure)
      this.#form.preset(
        Object.fromEntries(Object.entries(shown).map(([part, value]) => [nameOf(id, part), value])),
      )
    }
    // Read after the values were preset, so that an earlier visit whose values have just arrived
    // isn't dropped as blank.
    const blank = this.#blankIds
    // Ids that were known before are not added again, or a visit that the user removed would
    // return. If a and b were known and only a is left among the past ids, nothing is added and b
    // stays away.
    const added = earlier.map(idOf).filter(id => !this.#earlierIds.includes(id))
    // Two visits on record with the same days and country have the same id. The set makes one card
    // of them, as `repeat` needs distinct keys.
    this.#pastIds = [...new Set([...this.#pastIds.filter(id => !blank.includes(id)), ...added])]
    this.#earlierIds = [...this.#earlierIds, ...added]
  }

  /** Those that are sent. */
  get filled() {
    return this.#all.filter(visit => !isBlank(visit))
  }

  /** True where nothing is wrong; otherwise it tells the user. */
  check() {
    const isValid = this.#form.check()
    // The search for an overlap comes first in the expression, so its message is shown even when
    // the form has other faults.
    return !this.#isDateAlreadySelected() && isValid
  }

  show() {
    // After a new start of the app, earlier visits that weren't changed are blank until the record has come.
    const awaited = this.#hasEarlier ? [] : this.#blankIds.filter(id => this.#earlierIds.includes(id))
    return html`
      ${failedLine(this.#countries, `${t('This list did not load:')} ${t('Country')}`)}
      ${this.#card(plannedId, t('Planned visit'))}
      ${repeat(
        this.#pastIds.filter(id => !awaited.includes(id)),
        id => id,
        (id, index) => this.#card(id, `${t('Past visit')} ${index + 1}`),
      )}
      <button class="btn btn-light" type="button" @click=${this.#addPast}>
        <i class="bi bi-plus-lg"></i>${t('Add a past visit')}
      </button>`
  }

  get #all() {
    // An entry without a `sentId` counts with its own id. Until the countries have loaded the list
    // is empty.
    const countryIds = (this.#countries.value ?? []).map(({ id, sentId = id }) => sentId)
    return [plannedId, ...this.#pastIds].map((customId): Visit => {
      const value = (part: string) => this.#form.values[nameOf(customId, part)] ?? ''
      return {
        customId,
        isPastVisit: customId !== plannedId,
        countryId: asGiven(value('countryId'), countryIds),
        startDate: value('startDate'),
        endDate: value('endDate'),
        expenditure: this.#spent.get(customId) ?? value('expenditure'),
      }
    })
  }

  get #blankIds() {
    return this.#all.filter(isBlank).map(({ customId }) => customId)
  }

  #faults() {
    const all = this.#all
    const faults = all.flatMap(visit =>
      Object.entries(faultsOfVisit(visit, all)).map(([part, fault]) => [nameOf(visit.customId, part), fault]),
    )
    return Object.fromEntries(faults)
  }

  #isDateAlreadySelected() {
    // Without an overlap the empty list leaves both names undefined, and the method returns false
    // without a message.
    const [past, planned] = firstOverlap(this.#all)?.map(visit => this.#inWords(visit)) ?? []
    if (past && planned)
      tell(t('The travel {past} overlaps with the travel {planned}.', { past, planned }), 'Warning')
    return !!past
  }

  #inWords({ startDate, endDate, countryId }: Visit) {
    // A dash stands for the country when the list hasn't loaded or doesn't hold the id.
    const country = this.#countries.value?.find(({ id }) => isSameId(id, countryId))?.description ?? '-'
    return `from ${writeDay(startDate, 'DD/MM/YYYY')} to ${writeDay(endDate, 'DD/MM/YYYY')} for Travel in ${country}`
  }

  /**
   * An arrow function, because it is handed over bare as a click listener and must keep its
   * `this`. As a field it also exists before the constructor's body calls it.
   */
  #addPast = () => {
    this.#pastIds = [...this.#pastIds, crypto.randomUUID()]
    this.#host.requestUpdate()
  }

  #remove(id: string) {
    // Only the id goes. The values stay in the form, but nothing reads them any more, as #all
    // starts from the ids. The id also stays in #earlierIds, which keeps a removed visit from
    // being added again.
    this.#pastIds = this.#pastIds.filter(other => other !== id)
    this.#host.requestUpdate()
  }

  #card(id: string, title: string) {
    const bind = (part: string) => this.#form.bind(nameOf(id, part))
    const isPlanned = id === plannedId
    const choices = (this.#countries.value ?? []).map(({ id, description }) => ({
      value: id,
      label: description,
    }))
    return html`<section class="card card-body form" aria-label=${title}>
      <div class="d-flex align-items-center justify-content-between">
        <h2>${title}</h2>
        ${
          isPlanned
            ? nothing
            : html`<button class="btn btn-icon" type="button" aria-label="${t('Remove')} ${title}" @click=${() => this.#remove(id)}>
                <i class="bi bi-x-lg"></i>
              </button>`
        }
      </div>
      ${select({ label: t('Country'), choices, empty: t('Select {name}', { name: t('Country') }), ...bind('countryId') })}
      ${field({ label: t('Start date'), type: 'date', ...bind('startDate') })}
      ${field({ label: t('End date'), type: 'date', ...bind('endDate') })}
      ${
        isPlanned
          ? field({
              label: t('Estimated expenditure'),
              inputMode: 'decimal',
              typing: numeric({ whole: 9 }),
              button: {
                label: `${t('About')} ${t('the expenditure')}`,
                icon: icon('info-circle'),
                onClick: () => tell(Strings.expenditureInfoMsg, textMessages.messageTitle.info),
              },
              ...bind('expenditure'),
            })
          : nothing
      }
    </section>`
  }
}
