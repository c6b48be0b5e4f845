/*
 * Draws the days of a time card as an element of its own, under a heading for each month with the
 * newest first. Above them it counts the absences and leave of the whole range. To keep the first
 * drawing short, it starts with ten days and adds the rest once the marker below the list comes
 * due, and a day's details are drawn only after a click on it.
 */
import './timecard.css'
import { ref } from 'lit/directives/ref.js'
import { date, getMonthName } from '#base/dates'
import { counted, inOneLine } from '#base/lines'
import { html, nothing, t, View } from '#frame/view'
import { badge, type Tone } from '#ui/badge'
import { Below } from '#ui/below'
import { toldTime } from '#ui/dayName'
import { facts } from '#ui/facts'
import { section } from '#ui/section'
import { byMonth } from './card'
import type { CardDay } from './timecard.server'

/**
 * The first match wins, so the order matters: "Half Day Leave" is 'info' because /leave/ stands
 * before /half/. A status that matches none of them becomes 'secondary'.
 */
const tones: [RegExp, Tone][] = [
  [/^present/i, 'success'],
  [/^absent/i, 'danger'],
  [/leave/i, 'info'],
  [/half|holiday/i, 'warning'],
]

const toneOf = (status: string) => tones.find(([words]) => words.test(status))?.[1] ?? 'secondary'

/**
 * With one punch missing, its side shows an ellipsis, as in "9:00 AM – …"; only when both are
 * missing does it say so in words.
 */
function hoursOf({ firstIn, lastOut }: CardDay) {
  if (!firstIn && !lastOut) return t('No punches')
  return [firstIn, lastOut].map(clock => (clock ? toldTime(clock) : '…')).join(' – ')
}

interface Options {
  days: CardDay[]
  /** The code of the person, where the user can mark their days. */
  toMark?: string
}

function details(day: CardDay, toMark?: string) {
  const known = {
    Deficit: day.deficit,
    'Extra hours': day.extraHours,
    Overtime: inOneLine(day.OverTimeDuration, day.OverTimeStatus),
    Reason: day.reason,
    Swipes: day.swipes,
  }
  return html`<div class="px-3 pb-3">
    ${Object.values(known).some(Boolean) ? facts(known) : html`<small>${t('There is nothing more to show for this day.')}</small>`}
    ${toMark ? html`<a class="btn btn-link px-0" href="#oas/${encodeURIComponent(toMark)}/${day.date}">${t('Mark attendance')}</a>` : nothing}
  </div>`
}

/** More days than a phone shows at first. */
const firstScreen = 10

class CardMonths extends View<Options> {
  /** A day's details are drawn when it first unfolds. */
  private unfolded = new Set<CardDay>()
  /**
   * Watches the empty element at the end of `render`. Until it is due, `byMonth` gets 10 as its
   * limit; after that it gets undefined, which falls back to all the days.
   */
  private below = new Below(this)

  /**
   * The set is changed in place, which the view can't notice, so the redraw is asked for. The
   * click that folds a day runs this too and changes nothing in the set.
   */
  private unfold(day: CardDay) {
    this.unfolded.add(day)
    this.requestUpdate()
  }

  /**
   * An arrow function, because `render` hands it to `map` bare and it still needs `this`.
   */
  private row = (day: CardDay) => html`<details class="timecard-day">
    <summary class="item" @click=${() => this.unfold(day)}>
      <span class="icon">
        ${Number(day.date.slice(8))}
        <small>${t(date.getDayForDateNewFormat(day.date).slice(0, 3))}</small>
      </span>
      <span><b>${hoursOf(day)}</b><small>${day.shift}</small></span>
      ${day.status ? badge(toneOf(day.status), day.status) : nothing}
      <i class="bi bi-chevron-down"></i>
    </summary>
    ${this.unfolded.has(day) ? details(day, this.options.toMark) : nothing}
  </details>`

  /** Who has been away often is seen without counting. */
  private absences() {
    // Matches "absent" only at the start but "leave" anywhere. It goes through all the days,
    // including those not drawn yet.
    const away = this.options.days.map(({ status }) => status).filter(status => /^absent|leave/i.test(status))
    if (!away.length) return nothing
    return html`<div class="d-flex flex-wrap gap-3">
      ${counted(away).map(([status, times]) => html`<span>${badge(toneOf(status), status)} ${times}</span>`)}
    </div>`
  }

  override render() {
    const { isDue, place } = this.below
    const months = byMonth(this.options.days, isDue ? undefined : firstScreen)
    return html`
      ${this.absences()}
      ${months.map(({ month, list }) =>
        section(
          { title: `${t(getMonthName(Number(month.slice(5))))} ${month.slice(0, 4)}` },
          html`<div class="card">${list.map(this.row)}</div>`,
        ),
      )}
      <div ${ref(place)}></div>`
  }
}

customElements.define('hr-card-months', CardMonths)

/** A time card's days, month by month; each unfolds to its details. */
export const cardMonths = (options: Options) =>
  html`<hr-card-months class="d-block" .options=${options}></hr-card-months>`
