import { inOneLine } from '#frame/lines'
import './timecard.css'
import { getTime } from '#features/time/attendance/times'
import { formatDate, getMonthName, readDate } from '#frame/dates'
import { html, nothing, t } from '#frame/view'
import { badge, type Tone } from '#ui/badge'
import { facts } from '#ui/facts'
import { section } from '#ui/section'
import { byMonth } from './card'
import type { CardDay } from './timecard.server'

const tones: [RegExp, Tone][] = [
  [/^present/i, 'success'],
  [/^absent/i, 'danger'],
  [/leave/i, 'info'],
  [/half|holiday/i, 'warning'],
]

const toneOf = (status: string) => tones.find(([words]) => words.test(status))?.[1] ?? 'secondary'

function hoursOf({ date, firstIn, lastOut }: CardDay) {
  if (!firstIn && !lastOut) return t('No punches')
  return [firstIn, lastOut].map(clock => (clock ? getTime(`${date}T${clock}`) : '…')).join(' – ')
}

const row = (day: CardDay) => html`<details class="timecard-day">
  <summary class="item">
    <span class="icon">
      ${Number(day.date.slice(8))}
      <small>${t(formatDate(readDate(day.date), { weekday: 'short' }))}</small>
    </span>
    <span><b>${hoursOf(day)}</b><small>${day.shift}</small></span>
    ${day.status ? badge(toneOf(day.status), day.status) : nothing}
    <i class="bi bi-chevron-down"></i>
  </summary>
  <div class="px-3 pb-3">
    ${facts(
      {
        Deficit: day.deficit,
        'Extra hours': day.extraHours,
        Overtime: inOneLine(day.OverTimeDuration, day.OverTimeStatus),
        Reason: day.reason,
        Swipes: day.swipes,
      },
      { missing: '–' },
    )}
  </div>
</details>`

/** A time card's days, month by month; each unfolds to its details. */
export const cardMonths = (days: CardDay[]) =>
  html`${byMonth(days).map(({ month, list }) =>
    section(
      { title: `${t(getMonthName(Number(month.slice(5))))} ${month.slice(0, 4)}` },
      html`<div class="card">${list.map(row)}</div>`,
    ),
  )}`
