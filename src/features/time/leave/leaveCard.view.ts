/*
 * Draws a leave card for a date: a row per leave type with its balance, and below them the leaves
 * taken of the type that was tapped. Two pieces of state drive it. `card` follows the date and
 * `history` follows the chosen entry, so the methods only set state and leave the loading to these
 * two. A new date drops the chosen entry, because it came from the card of the old one.
 */
import { type Day, isDay, today } from '#base/days'
import { inOneLine } from '#base/lines'
import { leaveTypes } from '#features/time/attendance/store'
import { html, nothing, state, t, View } from '#frame/view'
import { isSameId } from '#server/read'
import { daySpan } from '#ui/dayName'
import { field } from '#ui/field'
import { Following } from '#ui/following'
import { daysText, movesText } from './days'
import { getOasleavecard, getOasleavecardDetails, type LeaveCardEntry } from './records.server'

/** Privilege leave gives PL. */
const initialsOf = (description: string) =>
  description
    .split(/\s+/)
    .map(word => word.charAt(0).toUpperCase())
    .join('')

/** The names stand also in the list of the leave types that one may apply for. */
async function withNames(entries: LeaveCardEntry[]) {
  // An empty card also returns here, as `every` holds for an empty list, so the leave types are
  // asked for only when a name is missing.
  if (entries.every(({ leaveTypeDescription }) => leaveTypeDescription)) return entries
  // A failure here costs only the names: the entries still show, as "Leave" where nothing better
  // is known.
  const types = await leaveTypes().catch(() => [])
  return entries.map(entry => ({
    ...entry,
    leaveTypeDescription:
      entry.leaveTypeDescription ||
      types.find(({ applyFor }) => isSameId(applyFor, entry.leaveSubTypeId))?.leaveType ||
      t('Leave'),
  }))
}

interface Options {
  /** The user's own card unless given. */
  employeeCode?: string
  /** Today unless given. */
  date?: Day
}

/** The balance of every leave type on a day, and what was taken of one. */
export default class LeaveCard extends View<Options> {
  @state() private chosenDate?: Day
  @state() private chosen?: LeaveCardEntry

  private card = new Following(
    this,
    () => this.date,
    async date => withNames(await getOasleavecard(date, this.options.employeeCode)),
  )

  /**
   * It follows the entry alone and reads the date when it loads. All initials are sent, while a
   * row shows three at most: "Leave Without Pay Special" sends LWPS and shows LWP.
   */
  private history = new Following(
    this,
    () => this.chosen,
    ({ leaveSubTypeId, leaveTypeId, leaveTypeDescription }) =>
      getOasleavecardDetails(
        { leaveSubTypeId, leaveTypeId, initials: initialsOf(leaveTypeDescription), asOnDate: this.date },
        this.options.employeeCode,
      ),
  )

  /**
   * A picked date wins over the one from the options, and today comes last, worked out anew at
   * each read.
   */
  private get date() {
    return this.chosenDate ?? this.options.date ?? today()
  }

  private showDate(date: string) {
    if (!isDay(date)) return
    this.chosenDate = date
    // Kept, the old entry would leave its history on show with no row marked, since rows are
    // compared by identity.
    this.chosen = undefined
  }

  private choose(entry: LeaveCardEntry) {
    this.chosen = entry
  }

  override render() {
    return html`
      <div class="form">
        ${field({
          id: 'search_input',
          label: t('As on'),
          type: 'date',
          value: this.date,
          onChange: date => this.showDate(date),
        })}
        ${this.card.show(
          entries => html`<div class="list-group">${entries.map(entry => this.row(entry))}</div>`,
          {
            empty: { title: t('No leave on this day') },
          },
        )}
        ${this.chosen ? this.taken(this.chosen) : nothing}
      </div>`
  }

  private row(entry: LeaveCardEntry) {
    // The same object, not the same id: this works because `choose` stores the very entry that the
    // row was drawn from.
    const isChosen = entry === this.chosen
    // More letters don't fit.
    const initials = initialsOf(entry.leaveTypeDescription).slice(0, 3)
    return html`
      <button
        class="list-group-item list-group-item-action ${isChosen ? 'bg-primary-subtle' : ''}"
        aria-pressed=${isChosen}
        @click=${() => this.choose(entry)}
      >
        <span class="icon ${initials.length > 2 ? 'fs-6' : ''}">${initials}</span>
        <span
          ><b>${entry.leaveTypeDescription}</b
          ><small>${movesText(entry.entitled, entry.taken)}</small></span
        >
        <b>${daysText(entry.balance)}</b>
      </button>`
  }

  /**
   * Where a leave has no `toDate`, the default makes it end on its first day. It applies to
   * undefined only, not to an empty string.
   */
  private taken({ leaveTypeDescription }: LeaveCardEntry) {
    return html`
      <div class="head"><h2>${leaveTypeDescription}</h2></div>
      ${this.history.show(
        taken => html`
          <ul class="list-group">
            ${taken.map(
              ({ fromDate, toDate = fromDate, noOfDays, remark, status }) => html`
                <li class="list-group-item">
                  <span
                    ><b>${daySpan(fromDate, toDate)}</b
                    ><small>${inOneLine(daysText(noOfDays), remark)}</small></span
                  >
                  <small>${t(status)}</small>
                </li>`,
            )}
          </ul>`,
        { empty: { title: t('None taken yet') } },
      )}`
  }
}
