import { html, type TemplateResult } from 'lit'
import { formatDate, readDate } from '#base/dates'
import { today } from '#base/days'
import { datesOf, type MonthCalendar, monthHead } from '#ui/monthCalendar'

/** A month's days as a list that says their state in words; the days to come are left out. */
export function monthList({ month, days, chosen = [], onTap, onMonth }: MonthCalendar): TemplateResult {
  const dates = datesOf(month).filter(date => date <= today() || days?.get(date)?.text)
  return html`
    ${monthHead({ month, onMonth })}
    <div class="list-group">
      ${dates.reverse().map(date => {
        const isChosen = chosen.includes(date)
        return html`<button
          class="list-group-item list-group-item-action px-2"
          type="button"
          aria-pressed=${isChosen}
          @click=${() => onTap(date)}
        >
          <span class="icon ${isChosen ? 'text-bg-primary' : ''}">${Number(date.slice(8))}</span>
          <span
            ><b>${formatDate(readDate(date), { weekday: 'long' })}</b
            ><small>${days?.get(date)?.text}</small></span
          >
        </button>`
      })}
    </div>`
}
