import { today } from '#base/days'
import { html, nothing, t } from '#frame/view'
import { daySpan, dayText } from '#ui/dayName'
import { hasChanges } from './declaration/draft'
import type { InvestmentPeriod } from './investments.server'
import { investments, isDeclarationOpen, isTooLate, openDraft, storedDeclaration } from './store'

/** A closed window that names its days reads like an open one. */
function whenOpen({ FromDate, ToDate }: InvestmentPeriod) {
  if (isDeclarationOpen()) return daySpan(FromDate, ToDate)
  const isYetToCome = FromDate && today() < FromDate
  return isYetToCome
    ? t('It opens on {day}', { day: dayText(FromDate) })
    : t('It was open until {day}', { day: dayText(ToDate) })
}

/** Says whether the declaration can be changed, and between which days. */
export function windowNotice() {
  const { period } = investments().value
  const isNow = isDeclarationOpen()
  if (!period || isNow === undefined) return nothing
  return html`<p class="box" role="note">
    ${isNow ? html`<i class="bi bi-calendar-check"></i>` : html`<i class="bi bi-lock"></i>`}
    <span>
      <b>${isNow ? t('The declaration window is open') : t('The declaration window is closed')}</b>
      <small>${whenOpen(period)}</small>
    </span>
  </p>`
}

const changeNotice = (text: string) =>
  html`<p class="box bg-warning-subtle text-warning-emphasis" role="note"><i class="bi bi-pencil"></i>${text}</p>`

/** Whoever has chosen the new tax regime would else declare in vain. */
export const regimeNotice = () =>
  storedDeclaration().isNewTaxRegime
    ? html`<p class="box" role="note">
        <i class="bi bi-info-circle"></i>${t("You have chosen the new tax regime: most of what you declare here doesn't lower your tax.")}
      </p>`
    : nothing

export const tooLateNotice = () => changeNotice(t('Your changes were not submitted in time.'))

/** Says what has become of changes that were not sent. */
export function draftNotice() {
  if (isTooLate()) return tooLateNotice()
  return hasChanges(openDraft()) ? changeNotice(t('Your changes are not submitted yet.')) : nothing
}
