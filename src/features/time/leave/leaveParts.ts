/*
 * Small pieces of the leave form that turn leave data into templates and keep no state of their
 * own. Two of them show a leave type's balance, and the third lets the user tick worked days. The
 * ticked ids belong to the caller: they come in as a list, and each change goes out through the
 * callback as a new list.
 */
import { inOneLine } from '#base/lines'
import { shortDays } from '#features/approvals/card'
import type { LeaveType } from '#features/time/attendance/store'
import { html, nothing, type TemplateResult, t } from '#frame/view'
import type { Id } from '#server/read'
import { tick } from '#ui/field'
import { daysText } from './days'
import type { CompOffDate } from './leave.server'

// What the leave form shows of a leave type and its rules.

/** "6 days left on 4 Jan, 1 waiting for approval"; what waits only where the company shows it. */
export function balanceLine(
  { baLance, appliedBalance = 0, cancellationRaised }: LeaveType,
  isSplit: boolean,
  date: string,
) {
  const days = daysText(baLance)
  // Adding fractions in floating point leaves a tail, so the sum is rounded to two places and made
  // a number again: 1.1 + 2.2 gives 3.3000000000000003, which becomes 3.3.
  const waiting = isSplit ? Number((appliedBalance + cancellationRaised).toFixed(2)) : 0
  // The test is against `undefined`, so a balance of 0 still gets its words. Zero waiting days
  // give 0 instead of a text.
  const line = inOneLine(
    baLance !== undefined && (date ? t('{days} left on {date}', { days, date }) : `${days} ${t('left')}`),
    waiting && t('{waiting} waiting for approval', { waiting }),
  )
  return line ? html`<p class="mb-0" role="status">${line}</p>` : nothing
}

export const toUseUpFirst = ({ leaveType, baLance }: LeaveType): TemplateResult => html`
  <p class="box">
    <span><small>${t('To be used up first')}</small><b>${leaveType}: ${daysText(baLance)}</b></span>
  </p>`

/** The days that a compensatory off is taken against, chosen by their `trackid`. */
export function workedDayChoice(
  dates: CompOffDate[],
  chosen: Id[],
  onChange: (chosen: Id[]) => void,
): TemplateResult {
  if (!dates.length) return html`<p class="box">${t('No Dates Available')}</p>`
  // The caller's list is never changed in place. With a and b chosen, unticking a hands over [b],
  // and ticking it again hands over [b, a]. Taking the id out first keeps it from being listed
  // twice.
  return html`
    <fieldset>
      <legend class="small">${t('Tick one day that you worked for each day off.')}</legend>
      ${dates.map(({ trackid, compOffDates, compOffLimitDate, conversionCount }) =>
        tick({
          label: t('Starts on {compOffDates} expires on {compOffLimitDate} Days: {conversionCount}', {
            compOffDates: shortDays(compOffDates),
            compOffLimitDate: shortDays(compOffLimitDate),
            conversionCount,
          }),
          isOn: chosen.includes(trackid),
          onChange: isOn => {
            const others = chosen.filter(id => id !== trackid)
            onChange(isOn ? [...others, trackid] : others)
          },
        }),
      )}
    </fieldset>`
}
