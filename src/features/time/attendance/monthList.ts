/*
 * Draws a month as a list of buttons, newest day first, taking the same options as the calendar so
 * that a page can swap one for the other. Days up to today are listed even when nothing is known
 * of them, while later ones need words to tell. Choosing is left to the caller through onTap.
 */
import { html, nothing, type TemplateResult } from 'lit'
import { formatDate, readDate } from '#base/dates'
import { today } from '#base/days'
import { dotted } from '#base/lines'
import { t } from '#base/translate'
import { datesOf, type MonthCalendar, monthHead } from '#ui/monthCalendar'

/** A month's days as a list that says their state in words; of those to come only holidays, leave and requests stand here. */
export function monthList({ month, days, chosen = [], onTap, onMonth }: MonthCalendar): TemplateResult {
  // Dates compare as text in the YYYY-MM-DD form. With 17 March as today, the 16th stays without
  // any data, a leave on the 20th stays for its words, and a weekly off on the 22nd drops out.
  const dates = datesOf(month).filter(date => {
    const { status, text } = days?.get(date) ?? {}
    return date <= today() || (text && status !== 'off')
  })
  return html`
    ${monthHead({ month, onMonth })}
    ${days && !dates.length ? html`<p class="text-center">${t('No holidays, leave or requests yet')}</p>` : nothing}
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
            ><small>${dotted(date === today() && t('Today'), days?.get(date)?.text)}</small></span
          >
        </button>`
      })}
    </div>`
}
