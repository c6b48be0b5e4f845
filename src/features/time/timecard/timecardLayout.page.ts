/*
 * Shows one person's attendance for a range of days, with a form for the range and, for those who
 * may look up others, a search for the person. `shown` holds the person and range that the card is
 * fetched for, while `chosen` and the form hold what the next fetch will use. Picking a person or
 * pressing "Show" passes through `show`, which copies the one into the other and loads the card
 * anew. A link can preset both through the options, before the first load.
 */
import { addDays, type Day, isDay, today } from '#base/days'
import { getEmployeeCode, getEmployeeName, isOwnCode } from '#base/identity'
import { lookAgain } from '#base/lookAgain'
import { textMessages } from '#base/texts'
import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import { trackView } from '#device/analytics'
import { attendanceNavigationView } from '#features/time/attendance/navigation'
import { showSecondPopup } from '#frame/popups'
import { toastrMessage } from '#frame/toast'
import { html, nothing, state, t, View } from '#frame/view'
import { ajaxErrorCall, isAborted, isRefusal, RequestError } from '#server/errors'
import { insist } from '#server/insist'
import { day } from '#server/readDates'
import { chosenPerson } from '#ui/chosenPerson'
import { daySpan } from '#ui/dayName'
import { findColleague } from '#ui/directory.server'
import { field } from '#ui/field'
import { Form, submitting } from '#ui/form'
import { type FoundPerson, PersonSearch } from '#ui/personSearch'
import { Fetched } from '#ui/states'
import { defaultRange } from './card'
import { cardMonths } from './cardMonths'
import { dropDownStatus, findCardHolders, getTimeCard } from './timecard.server'

const { messageTitle, soc_messages } = textMessages

/**
 * A function, so that the identity is read when it is needed. Only the displayed name has the code
 * in capitals; requests get it as it is stored.
 */
const me = (): FoundPerson => ({
  code: getEmployeeCode(),
  name: `${getEmployeeName()} (${getEmployeeCode().toUpperCase()})`,
})

/** One person's attendance day by day: the user's own, or that of somebody in their team. */
export default class Timecard extends View<{ code?: string; day?: Day }> {
  /** Missing until the server has said. */
  @state() private maySearch?: boolean
  /** Whose card the next range is for, where it isn't the user's. */
  @state() private chosen?: FoundPerson
  /**
   * The default range as last worked out. `goOn` compares `shown` with it to tell whether the user
   * still has the default. It must be declared before `shown`, which copies it.
   */
  private usual = defaultRange(today())
  @state() private shown = { person: me(), ...this.usual }

  /** The tabs forget where the user came from as soon as they show. */
  private readonly hasTabs = sessionVars.fromPage?.toLowerCase() === 'myswipes'
  private card = new Fetched(this, () => this.fetchTimecardData())
  /**
   * Asks the directory only where a link gave a code; otherwise there is nothing to look up.
   */
  private colleague = new Fetched(this, async () =>
    this.options.code ? findColleague(this.options.code) : undefined,
  )
  private search = new PersonSearch(this, findCardHolders, person => this.searchEmpName(person))
  private form: Form<{ from: Day; to: Day }> = new Form(
    this,
    defaultRange(today()),
    ({ from, to }) => ({
      from: this.faultOf(from),
      to: this.faultOf(to),
    }),
    { isSearch: true },
  )

  /**
   * The options are applied before `super.connectedCallback()`, so whatever that starts already
   * finds the right person and range. The empty name makes `named` use the directory's name, or
   * the bare code until that is known.
   */
  override connectedCallback() {
    const { code, day } = this.options
    if (code) {
      this.chosen = { code, name: '' }
      this.shown = { ...this.shown, person: this.chosen }
    }
    // Who comes from a day finds it at the top.
    if (day && isDay(day)) {
      // For 2 January this is the default range as seen from 3 January: 3 December to 2 January.
      // The form gets the same dates, so it doesn't count as changed.
      const range = defaultRange(addDays(day, 1))
      this.shown = { ...this.shown, ...range }
      this.form.reset(range)
    }
    super.connectedCallback()
  }

  override async init() {
    trackView('TimeCard')
    lookAgain.listen(() => this.goOn(), this.signal)
    try {
      // Without a network the question isn't sent and the answer counts as no. Until there is an
      // answer, the field stays undefined and `render` goes by the user's team count instead.
      this.maySearch = navigator.onLine && (await dropDownStatus())
    } catch (error) {
      // A failed question takes the search away, along with the place kept for it. An aborted or
      // refused request, or a page already closed, brings no message.
      this.maySearch = false
      if (!isAborted(error) && !isRefusal(error) && !this.signal.aborted) ajaxErrorCall(error)
    }
  }

  /** The usual range ends yesterday, whatever day it has become. */
  private goOn() {
    // Takes the old default before the next line replaces it: the comparison has to be with the
    // range that was usual when it was shown.
    const { usual, shown } = this
    this.usual = defaultRange(today())
    // A range the user picked, or dates being typed, stay as they are. A page that showed 25
    // November to 25 December moves on to 26 November to 26 December after midnight.
    if (shown.from !== usual.from || shown.to !== usual.to || this.form.isChanged) return
    this.shown = { ...shown, ...this.usual }
    this.form.reset(this.usual)
  }

  override onClose() {
    sessionVars.fromPage = ''
  }

  /**
   * Only the user's own joining date is at hand, so there is no lower limit while somebody else is
   * chosen.
   */
  private get earliest() {
    return this.chosen ? undefined : day('DD/MM/YYYY')(user?.DateofJoining)
  }

  /**
   * The check for a real day comes first, as an emptied field holds ''. Days are compared as text,
   * which works because they are written year first.
   */
  private faultOf(date: Day) {
    if (!isDay(date)) return 'Please choose a date.'
    if (date > today()) return 'Please choose today or an earlier day.'
    // A newcomer's first card begins before that day.
    return date !== this.shown.from && date < (this.earliest ?? '') && 'This is before your date of joining.'
  }

  private async fetchTimecardData() {
    // It is told in the card's place, with Retry.
    if (!navigator.onLine) throw new RequestError('')
    const { person, from, to } = this.shown
    const fetch = () => getTimeCard(person.code, from, to, this.signal)
    return insist(fetch, 'Unable to fetch time card data, please try again.', { loader: false })
  }

  /**
   * `shown` must be set before `loadAnew`, because the fetch reads the person and range from it.
   * Resetting the form to the same dates makes it unchanged again, which `goOn` relies on.
   */
  private show(range: { from: Day; to: Day }) {
    this.shown = { person: this.chosen ?? me(), ...range }
    this.form.reset(range)
    this.card.loadAnew()
  }

  private searchEmpName(person: FoundPerson) {
    if (!person.code) return
    this.chosen = person
    this.show(defaultRange(today()))
  }

  /** Whose code alone is known bears the directory's name. */
  private named = (person: FoundPerson) => ({
    ...person,
    name: person.name || this.colleague.value?.name || person.code,
  })

  /**
   * Leaves `shown` alone: the card on the page stays that of the former person, under their name,
   * until the next "Show".
   */
  private goForNewSearch = () => {
    this.chosen = undefined
  }

  private fetchDataAccToDate = () => {
    if (!this.form.check()) return
    const { from, to } = this.form.values
    // The form checks each date by itself, so their order is checked here. The same day twice is a
    // range of one day; a reversed range empties both fields and leaves the card as it was.
    if (from <= to) return this.show({ from, to })
    toastrMessage({
      type: 'warning',
      title: t(messageTitle.errorTitle),
      message: t(soc_messages.date_message),
    })
    this.form.reset({ from: '', to: '' })
  }

  override render() {
    const { person, from, to } = this.shown
    const limits = { type: 'date', min: this.earliest, max: today() } as const
    // Marking needs another person's card and a user with a team. `oas_enable` forbids it only
    // when it is exactly false, so an unset value permits it.
    const mayMark = !isOwnCode(person.code) && !!user?.TeamCount && sessionVars.oas_enable !== false
    return html`<main class="app-main">
      ${this.hasTabs ? attendanceNavigationView() : nothing}
      <section class="card">
        <div class="card-body form">
          ${(this.maySearch ?? user?.TeamCount) ? this.employeeSearch() : nothing}
          <form class="form" novalidate @submit=${submitting(this.fetchDataAccToDate)}>
            <div class="row">
              <div class="col-6">${field({ label: t('From'), ...limits, ...this.form.bind('from') })}</div>
              <div class="col-6">${field({ label: t('To'), ...limits, ...this.form.bind('to') })}</div>
            </div>
            <button class="btn btn-light">${t('Show')}</button>
          </form>
        </div>
      </section>
      <div class="box my-2 py-2">
        <span role="status">
          <b>${this.named(person).name}</b>
          <small>${daySpan(from, to)}</small>
        </span>
        ${
          isOwnCode(person.code)
            ? nothing
            : html`<button
                class="btn btn-link ms-auto"
                @click=${() => showSecondPopup('leaveCard', { person: this.named(person) })}
              >
                ${t('Leave card')}
              </button>`
        }
      </div>
      ${this.card.show(days => cardMonths({ days, toMark: mayMark ? person.code : undefined }), { empty: { title: t('No data found') } })}
    </main>`
  }

  /** Keeps its place free while a manager's search may still come: the fields below must not move. */
  private employeeSearch() {
    return this.chosen
      ? chosenPerson(this.named(this.chosen), this.goForNewSearch)
      : html`<div class=${this.maySearch ? '' : 'invisible'}>
          ${this.search.show(t('Search employee'), { leastLength: 3, delay: 1000 })}
        </div>`
  }
}
