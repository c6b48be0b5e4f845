import { inOneLine } from '#base/lines'
import { shortDay } from '#features/approvals/card'
import { html, t } from '#frame/view'
import type { StoredLeg } from './travel.server'

/** The journeys of a trip, in their order. */
export const itineraryList = (legs: StoredLeg[]) =>
  html`<ul class="list-group">
    ${legs.map(
      ({ from, to, date, mode }) => html`<li class="list-group-item px-0">
        <span class="icon"><i class="bi bi-geo-alt"></i></span>
        <span><b>${from} ${t('to')} ${to}</b><small>${inOneLine(shortDay(date), mode)}</small></span>
      </li>`,
    )}
  </ul>`
