import { html, nothing, state, t, View } from '#frame/view'
import { now } from '#server/clock'
import { field } from '#ui/field'
import { dayText } from '#ui/monthCalendar'
import { Fetched } from '#ui/states'
import { dayInWords, daysText } from './days'
import {
  getOasleavecard,
  getOasleavecardDetails,
  type LeaveCardEntry,
  type TakenLeave,
} from './records.server'

declare global {
  interface Views {
    leaveCard: LeaveCard
  }
}

/** Privilege leave gives PL. */
export const initialsOf = (description: string) =>
  description
    .split(/\s+/)
    .map(word => word.charAt(0).toUpperCase())
    .join('')

interface Options {
  /** The user's own card unless given. */
  employeeCode?: string
  /** YYYY-MM-DD; today unless given. */
  date?: string
}

/** The balance of every leave type on a day, and what was taken of one. */
export default class LeaveCard extends View<Options> {
  @state() private date = ''
  @state() private chosen?: LeaveCardEntry

  private card = new Fetched(this, async () => {
    this.date ||= this.options.date ?? dayText(now())
    return (await getOasleavecard(this.date, this.options.employeeCode)).data
  })

  private history = new Fetched<TakenLeave[] | undefined>(this, async () => {
    if (!this.chosen) return
    const { leaveSubTypeId, leaveTypeId, leaveTypeDescription } = this.chosen
    const initials = initialsOf(leaveTypeDescription)
    return (
      await getOasleavecardDetails({ leaveSubTypeId, leaveTypeId, initials }, this.options.employeeCode)
    ).data
  })

  private showDate(date: string) {
    if (date < '1900') return
    this.date = date
    this.chosen = undefined
    this.card.load()
  }

  private choose(entry: LeaveCardEntry) {
    this.chosen = entry
    this.history.value = undefined
    this.history.load()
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
    const isChosen = entry === this.chosen
    return html`
      <button
        class="list-group-item list-group-item-action ${isChosen ? 'bg-primary-subtle' : ''}"
        aria-pressed=${isChosen}
        @click=${() => this.choose(entry)}
      >
        <span class="icon">${initialsOf(entry.leaveTypeDescription)}</span>
        <span
          ><b>${entry.leaveTypeDescription}</b
          ><small>${entry.entitled} ${t('credited')}, ${entry.taken} ${t('taken')}</small></span
        >
        <b>${daysText(entry.balance)}</b>
      </button>`
  }

  private taken({ leaveTypeDescription }: LeaveCardEntry) {
    return html`
      <div class="head"><h2>${leaveTypeDescription}</h2></div>
      ${this.history.show(
        taken => html`
          <ul class="list-group">
            ${taken?.map(
              ({ fromDate, toDate, noOfDays, remark, status }) => html`
                <li class="list-group-item">
                  <span
                    ><b>${dayInWords(fromDate)}${toDate === fromDate ? nothing : ` – ${dayInWords(toDate)}`}</b
                    ><small>${daysText(noOfDays)}, ${remark}</small></span
                  >
                  <small>${t(status)}</small>
                </li>`,
            )}
          </ul>`,
        { empty: { title: t('None taken yet') } },
      )}`
  }
}
